using Engine;
using Tharn.Content;
using Tharn.Sim.Physics;
using Tharnfall.Commands;
using Workshop;

namespace Tharnfall;

/// <summary>The content files, opened for a process that hosts matches, and perhaps shows them.</summary>
public sealed class HostContent : IDisposable
{
    private readonly PrefabsProvider _templates;
    private readonly PhysicsPrefabProvider _physics;

    public HostContent(ContentHalf halves = ContentHalf.Physics)
    {
        var library = ContentFiles.Open(halves, ContentCommand.Print);
        Game = new GameContent(library);
        Resources = new DirectResourceProvider(library, Runtime.Current);
        _templates = new PrefabsProvider(Resources);
        _physics = new PhysicsPrefabProvider(Game.TharnDb, Game.MapDb, _templates);
        _physics.InitResources();
    }

    public GameContent Game { get; }

    public ITharnPrefabProvider Physics => _physics;

    public IResourceProvider Resources { get; }

    public void Dispose()
    {
        _physics.ReleaseResources();
        _templates.Dispose();
    }
}
