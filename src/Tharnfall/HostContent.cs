using Engine;
using Tharn.Content;
using Tharn.Sim.Physics;
using Tharnfall.Commands;
using Workshop;

namespace Tharnfall;

/// <summary>The content files, opened for a process that hosts matches.</summary>
public sealed class HostContent : IDisposable
{
    private readonly PhysicsPrefabProvider _physics;

    public HostContent()
        : this(OpenLibrary())
    {
    }

    public HostContent(ContentLibrary library, PrefabsProvider? templates = null)
    {
        Game = new GameContent(library);
        Templates = templates ?? new PrefabsProvider(new DirectResourceProvider(library, Runtime.Current));
        _physics = new PhysicsPrefabProvider(Game.TharnDb, Game.MapDb, Templates);
        _physics.InitResources();
    }

    public GameContent Game { get; }

    public PrefabsProvider Templates { get; }

    public ITharnPrefabProvider Physics => _physics;

    public static ContentLibrary OpenLibrary() => ContentFiles.Open(ContentHalf.Physics, ContentCommand.Print);

    public void Dispose()
    {
        _physics.ReleaseResources();
        Templates.Dispose();
    }
}
