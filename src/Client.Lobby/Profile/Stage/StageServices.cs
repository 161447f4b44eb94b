using Client.Creatures;
using Client.Startup;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>What the stage and its photographer work with.</summary>
public sealed record StageServices(IWorld3DView World, ITharnDb TharnDb, IResourceProvider Resources, IVfxProvider Effects)
{
    private readonly TharnResourcesBuilderFactory _builders = new();

    private delegate PrefabResourcesBuilder CreateLook(
        TharnRenderSettings? tharn, ArmorRenderSettings? armor, TharnWeaponSettings? weapon,
        WeaponDetailRenderSettings? scope, WeaponDetailRenderSettings? ammo, WeaponDetailRenderSettings? barrel);

    /// <summary>Puts a creature with all that it wears at a place, as soon as it is loaded.</summary>
    /// <param name="isOffered">It is photographed for whoever may buy or choose it. A creature without such a look has only one.</param>
    public ProxyGameObject Place(
        TharnRenderData tharn, Transform at, Action<SceneObject, TharnResourcesContainer> onInstantiated, bool isOffered = false) =>
        new(GetLook(tharn, isOffered), at, Resources, onInstantiated);

    private PrefabResourcesBuilder GetLook(TharnRenderData tharn, bool isOffered)
    {
        var render = TharnDb.GetRender(tharn.TharnDbId);
        var create = isOffered && !string.IsNullOrEmpty(render?.OfferRenderPrefabName)
            ? _builders.CreateTharnOfferResourceBuilder
            : (CreateLook)_builders.CreateTharnProfileResourceBuilder;
        return create(
            render, TharnDb.FindArmorLook(tharn.ArmorDbId), TharnDb.GetWeaponSettings(tharn.TharnDbId),
            TharnDb.FindDetailLook(tharn.ScopeDbId), TharnDb.FindDetailLook(tharn.AmmoDbId), TharnDb.FindDetailLook(tharn.BarrelDbId))
            .Wearing(TharnDb, tharn.ArmorDbId, tharn.ImplantDbId, tharn.ReactorDbId);
    }
}
