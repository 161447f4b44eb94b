using Client.Creatures;
using Engine;
using Session.Preferences;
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
        using var runtime = new Runtime();
        runtime.Screen.Resize(1280, 720);
        using var content = PlayedContent.Open(runtime);
        WeaponInstallers.Register();
        using var backend = new PlayerBackend(options);
        using var client = new PlayedClient(runtime, content, options, backend.Link, PrefsDataProvider.InMemory(), null);
        runtime.InputPhase += new PlayerScript(runtime, options.Script!, client).Play;
        // Within the frame and after the script, or what its mouse does never reaches the camera.
        runtime.InputPhase += client.Update;
        var tally = new AllocationTally(() => client.Battle, () => log.Count);
        for (var frame = 0.0; !client.IsFighting; frame += client.AwaitsBackend ? 0.02 : 1)
        {
            if (client.AwaitsBackend) Thread.Sleep(33);
            Assert.True(frame < Frames, "The fight never began.");
            Step();
        }

        for (var frame = 0; frame < WarmUp; frame++) Step();
        for (var frame = 0; frame < Frames; frame++)
        {
            tally.BeginFrame();
            Step();
            tally.EndFrame();
        }

        Assert.Empty(log.Errors);
        return tally;

        void Step() => runtime.Step(1 / 30.0);
    }
}
