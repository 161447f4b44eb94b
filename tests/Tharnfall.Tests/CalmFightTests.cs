using Engine;
using Tharn.Common;
using Tharnfall.Play;

namespace Tharnfall.Tests;

/// <summary>
/// A fight makes no garbage: the whole client but its window, with a scripted player among nine bots. Alone, since .NET does its own work
/// too.
/// </summary>
[Collection(nameof(PlayersViewTests))]
public sealed class CalmFightTests
{
    private const int WarmUp = 300;
    private const int Frames = 3000;

    /// <summary>
    /// To find what allocates, trace the second game of <c>./play --script fight --measure 3000</c> with the same options.
    /// </summary>
    [Theory]
    [InlineData("Basin", MatchMode.Conquest, 7)]
    [InlineData("Shallows", MatchMode.Elimination, 11)]
    public void NoFrameOfAFightAllocates(string map, MatchMode mode, int seed)
    {
        var options = new PlayOptions
        {
            IsGuest = true, Map = map, Mode = mode, Seed = seed, Players = 10,
            Script = ScriptFile.Load("fight")
        };

        // The first game takes the same course, and with it what .NET makes once in a process. The second shares no object with it.
        var first = Play(options);
        var tally = Play(options);

        Assert.Equal(first.FightFrames, tally.FightFrames);
        Assert.True(tally is { Allocating: 0, FightFrames: > Frames / 2 }, $"Allocations {tally}.");
    }

    private static AllocationTally Play(PlayOptions options)
    {
        using var log = EngineLog.Record();
        using var fight = new ScriptedFight(options);
        var tally = new AllocationTally(() => fight.Client.Battle, () => log.Count);
        for (var frame = 0; frame < WarmUp; frame++) Step();
        for (var frame = 0; frame < Frames; frame++)
        {
            tally.BeginFrame();
            Step();
            tally.EndFrame();
        }

        Assert.Empty(log.Errors);
        return tally;

        void Step() => fight.Runtime.Step(1 / 30.0);
    }
}
