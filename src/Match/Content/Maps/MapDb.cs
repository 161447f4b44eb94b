using Engine;

namespace Tharn.Content;

/// <summary>Looks maps up; null where there is none.</summary>
public interface IMapDb
{
    int EntryCount { get; }

    /// <summary>The meta ids of the maps that people can play; those without a scene are for bots alone.</summary>
    string[] ShownMaps =>
    [
        .. from map in Enumerable.Range(0, EntryCount).Select(GetSettingsAt)
           where map.RenderSceneName.Length > 0
           select map.MetaId,
    ];

    MapSettings GetSettingsAt(int entryIndex);

    /// <summary>By the number that the rules know the map by.</summary>
    MapSettings? GetSettings(int ecsId);

    /// <summary>By the id that the catalog knows the map by; letter case does not count.</summary>
    MapSettings? GetSettings(string metaId);
}

public sealed class ScriptableMapDb(MapDb db) : IMapDb
{
    public int EntryCount => db.Maps.Length;

    public MapSettings GetSettingsAt(int entryIndex) => db.Maps[entryIndex];

    public MapSettings? GetSettings(int ecsId) => Array.Find(db.Maps, map => map.EcsId == ecsId);

    public MapSettings? GetSettings(string metaId) =>
        Array.Find(db.Maps, map => map.MetaId.Equals(metaId, StringComparison.OrdinalIgnoreCase));
}

public sealed class MapDb : Asset
{
    public MapSettings[] Maps = [];
}

/// <summary>A map and the files that it is made of.</summary>
public sealed class MapSettings
{
    public int EcsId;
    public string MetaId = "";
    public string PhysicsPrefabName = "";
    public string RenderPrefabName = "";

    /// <summary>The minimap during the battle, as <see cref="ChooseMinimap"/> is the one on which players choose their spawn.</summary>
    public string HudMinimap = "";
    public string ChooseMinimap = "";

    /// <summary>The template with the links between separate parts of the navigation mesh.</summary>
    public string MeshLinkPrefab = "";
    [Names(Named.Scene)] public string RenderSceneName = "";

    /// <summary>The file with the navigation mesh.</summary>
    public string NavMesh = "";
    [Names(Named.Text)] public string MapName = "";
    public Sprite? MapLoadingImage;
    public Vector3 NavMeshOffset;
}
