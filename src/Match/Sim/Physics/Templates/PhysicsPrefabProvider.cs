/*
 * Supplies the names of physics templates from the content databases, while the base class loads
 * and caches them. A null name, from a missing entry, makes the base class throw.
 */
using Engine;
using Tharn.Content;

namespace Tharn.Sim.Physics;

/// <summary>The templates that physics worlds are made of.</summary>
public sealed class PhysicsPrefabProvider(ITharnDb tharnDb, IMapDb mapDb, IPrefabsProvider prefabsProvider)
    : TharnPrefabProvider(prefabsProvider, "PhysicsPrefabFactory")
{
    protected override string? GetMapName(int mapId) => mapDb.GetSettings(mapId)?.PhysicsPrefabName;

    protected override string? GetTharnName(int tharnId) => tharnDb.GetLogic(tharnId)?.FormPrefabName;

    protected override string? GetFrameName(int tharnId) => tharnDb.GetWeaponSettings(tharnId)?.LogicSettings?.PhysicsPrefabName;

    protected override string? GetSummonName(int summonType) => tharnDb.GetSummonSettings((SummonType)summonType)?.PhysicsPrefabName;

    /// <summary>The map's links join its ways.</summary>
    protected override void CompleteMap(SceneObject map, int mapId)
    {
        // The settings exist here, because the base class completes a map only after GetMapName
        // found a name in them.
        var links = mapDb.GetSettings(mapId)!.MeshLinkPrefab;
        if (links.Length > 0) MapNavigation.GetWorld(map).AddLinks(Load(links, "the links of map", mapId), Vector3.Zero);
    }
}
