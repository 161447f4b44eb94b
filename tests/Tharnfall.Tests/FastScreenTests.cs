using Client.Testing;
using Tharnfall.Play;

namespace Tharnfall.Tests;

[Collection(nameof(PlayersViewTests))]
public sealed class FastScreenTests
{
    private const int Seconds = 10;

    /// <summary>Whatever a frame does by itself, it does four times as often there.</summary>
    [Fact]
    public void AFightSoundsTheSameOnAFastScreen()
    {
        var (usual, fast) = (Listen(60), Listen(240));
        Assert.Contains("event:/Hits/Sizzle", usual);
        Assert.All(usual, sound => Assert.InRange(fast.GetValueOrDefault(sound.Key), 0, (sound.Value * 1.5) + 10));
    }

    /// <summary>To beams that hit, shots and steps.</summary>
    private static Dictionary<string, int> Listen(int rate)
    {
        var options = new PlayOptions
        {
            IsGuest = true, Map = "Basin", Seed = 3, Players = 10, Creature = "sailback", Script = ScriptFile.Load("fight")
        };
        using var fight = new ScriptedFight(options);
        var sound = new Loudspeaker();
        fight.Runtime.Sound = sound;
        for (var frame = 0; frame < Seconds * rate; frame++) fight.Runtime.Step(1.0 / rate);
        return sound.Played.CountBy(static played => played.Name).ToDictionary();
    }
}
