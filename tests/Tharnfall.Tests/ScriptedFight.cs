using Client.Creatures;
using Engine;
using Session.Preferences;
using Tharnfall.Play;

namespace Tharnfall.Tests;

/// <summary>The whole client but its window, with a scripted player who has just entered the fight.</summary>
internal sealed class ScriptedFight : IDisposable
{
    private const int Patience = 3000;

    private readonly PlayedContent _content;
    private readonly PlayerBackend _backend;

    public ScriptedFight(PlayOptions options)
    {
        Runtime.Screen.Resize(1280, 720);
        _content = PlayedContent.Open(Runtime);
        WeaponInstallers.Register();
        _backend = new PlayerBackend(options);
        Client = new PlayedClient(Runtime, _content, options, _backend.Link, PrefsDataProvider.InMemory(), null);
        Runtime.InputPhase += new PlayerScript(Runtime, options.Script!, Client).Play;
        // Within the frame and after the script, or what its mouse does never reaches the camera.
        Runtime.InputPhase += Client.Update;
        for (var frame = 0.0; !Client.IsFighting; frame += Client.AwaitsBackend ? 0.02 : 1)
        {
            if (Client.AwaitsBackend) Thread.Sleep(33);
            Assert.True(frame < Patience, "The fight never began.");
            Runtime.Step(1 / 30.0);
        }
    }

    public Runtime Runtime { get; } = new();

    public PlayedClient Client { get; }

    public void Dispose()
    {
        Client.Dispose();
        _backend.Dispose();
        _content.Dispose();
        Runtime.Dispose();
    }
}
