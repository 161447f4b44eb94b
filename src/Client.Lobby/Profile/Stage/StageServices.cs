using Client.Creatures;
using Client.Startup;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>What the stage and its photographer work with.</summary>
public sealed record StageServices(IWorld3DView World, ITharnDb TharnDb, IResourceProvider Resources, IVfxProvider Effects)
{
    private readonly TharnResourcesBuilderFactory _builders = new();

    /// <summary>Puts a creature with all that it wears at a place, as soon as it is loaded.</summary>
    public ProxyGameObject Place(TharnRenderData tharn, Transform at, Action<SceneObject, TharnResourcesContainer> onInstantiated) =>
        new(GetLook(tharn), at, Resources, onInstantiated);

    private PrefabResourcesBuilder GetLook(TharnRenderData tharn) => _builders.CreateTharnProfileResourceBuilder(
        TharnDb.GetRender(tharn.TharnDbId), TharnDb.FindArmorLook(tharn.ArmorDbId), TharnDb.GetWeaponSettings(tharn.TharnDbId),
        TharnDb.FindDetailLook(tharn.ScopeDbId), TharnDb.FindDetailLook(tharn.AmmoDbId), TharnDb.FindDetailLook(tharn.BarrelDbId))
        .Wearing(TharnDb, tharn.ArmorDbId, tharn.ImplantDbId, tharn.ReactorDbId);
}
