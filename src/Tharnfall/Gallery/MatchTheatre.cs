using Client.Battle;
using Client.Creatures;
using Engine;
using Tharn.Common;
using Tharn.Net;
using Tharnfall.Commands;
using Workshop;

namespace Tharnfall.Gallery;

/// <summary>The content and one map, on which real matches are shown one after the other without the game around them.</summary>
internal sealed class MatchTheatre
{
    private readonly string _mapId;

    public MatchTheatre(Runtime runtime, string mapId)
    {
        (Runtime, _mapId) = (runtime, mapId);
        Library = ContentFiles.Open(ContentHalf.Both, ContentCommand.Print);
        Resources = new DirectResourceProvider(Library, runtime);
        Content = new HostContent(Library);
        Time = new FrameTime(runtime.Clock);
        var maps = Content.Game.MapDb.ShownMaps;
        if (!maps.Contains(mapId)) throw UsageException.Unknown("map", mapId, maps);
        Scenery = new MapView(Content.Game.MapDb.GetSettings(mapId)!, Resources);
        WeaponInstallers.Register();
    }

    public Runtime Runtime { get; }

    public ContentLibrary Library { get; }

    public IResourceProvider Resources { get; }

    public HostContent Content { get; }

    public ITime Time { get; }

    public MapView Scenery { get; }

    /// <summary>A match that nobody is in yet.</summary>
    public GameInstance Start(int seed, Func<DebugMatch, DebugMatch>? change = null)
    {
        var match = new DebugMatch(_mapId, MatchMode.Conquest, seed) { Id = "gallery" };
        return new DebugMatchFactory(Content.Game, Content.Physics, Time).Create(change?.Invoke(match) ?? match).Complete();
    }
}
