using Engine;
using Tharn.Common;
using Tharn.Content;
using Tharn.Sim.Physics;

namespace Client.Creatures;

/// <summary>The templates that a match is seen with, for whoever shows one without the views of the battle.</summary>
public sealed class RenderPrefabProvider(
    ITharnDb tharnDb, IMapDb mapDb, IPrefabsProvider prefabsProvider, IResourceProvider resourceProvider)
    : TharnPrefabProvider(prefabsProvider, "RenderPrefabFactory"), ITharnPrefabProvider
{
    private readonly TharnResourcesBuilderFactory _resourcesBuilderFactory = new();

    public IPrefabResources GetGameplayTharnResources(int tharnId, int armorId, int scopeDbId, int ammoDbId, int barrelDbId) =>
        _resourcesBuilderFactory.CreateTharnGameplayResourceBuilder(
            tharnDb.GetRender(tharnId), tharnDb.FindArmorLook(armorId), tharnDb.GetWeaponSettings(tharnId),
            tharnDb.FindDetailLook(scopeDbId), tharnDb.FindDetailLook(ammoDbId), tharnDb.FindDetailLook(barrelDbId))
        .GetResourcesSync(Referrer, resourceProvider);

    protected override string? GetMapName(int mapId) => mapDb.GetSettings(mapId)?.RenderPrefabName;

    protected override string? GetTharnName(int tharnId) => tharnDb.GetRender(tharnId)?.RenderPrefabName;

    protected override string? GetFrameName(int tharnDbId) => tharnDb.GetWeaponSettings(tharnDbId)?.RenderSettings?.RenderPrefabName;

    protected override string? GetSummonName(int summonType) => tharnDb.GetSummonSettings((SummonType)summonType)?.RenderPrefabName;
}
