using Client.Creatures;
using Client.Testing;
using Engine;
using Session.Preferences;
using Tharnfall.Play;

namespace Tharnfall.Tests;

/// <summary>The whole client but its window, among nine bots.</summary>
[Collection(nameof(PlayersViewTests))]
public sealed class FastScreenTests
{
    private const int Seconds = 10;

    /// <summary>Whatever a frame does by itself, it does four times as often there.</summary>
    [Fact]
    public void AFightSoundsTheSameOnAFastScreen()
    {
        var (usual, fast) = (Listen(60), Listen(240));
        Assert.All(usual, sound => Assert.InRange(fast.GetValueOrDefault(sound.Key), 0, (sound.Value * 1.5) + 10));
    }

    private static Dictionary<string, int> Listen(int rate)
    {
        var options = new PlayOptions
        {
            IsGuest = true, Map = "Basin", Seed = 3, Players = 10, Creature = "sailback", Script = ScriptFile.Load("fight")
        };
        var sound = new Loudspeaker();
        using var runtime = new Runtime { Sound = sound };
        runtime.Screen.Resize(1280, 720);
        using var content = PlayedContent.Open(runtime);
        WeaponInstallers.Register();
        using var backend = new PlayerBackend(options);
        using var client = new PlayedClient(runtime, content, options, backend.Link, PrefsDataProvider.InMemory(), null);
        runtime.InputPhase += new PlayerScript(runtime, options.Script, client).Play;
        runtime.InputPhase += client.Update;
        for (var frame = 0; !client.IsFighting; frame++)
        {
            Assert.True(frame < 3000, "The fight never began.");
            if (client.AwaitsBackend) Thread.Sleep(20);
            runtime.Step(0.05);
        }

        sound.Played.Clear();
        for (var frame = 0; frame < Seconds * rate; frame++) runtime.Step(1.0 / rate);
        return sound.Played.CountBy(static played => played.Name).ToDictionary();
    }
}
