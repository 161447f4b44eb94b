using Tharn.Content;

namespace Client.Creatures;

/// <summary>Picks the files that a creature is shown with, for each place where one is seen.</summary>
public interface ITharnResourcesBuilderFactory
{
    PrefabResourcesBuilder CreateTharnProfileResourceBuilder(
        TharnRenderSettings? tharn, ArmorRenderSettings? armor, TharnWeaponSettings? weapon,
        WeaponDetailRenderSettings? scope, WeaponDetailRenderSettings? ammo, WeaponDetailRenderSettings? barrel);

    PrefabResourcesBuilder CreateTharnOfferResourceBuilder(
        TharnRenderSettings? tharn, ArmorRenderSettings? armor, TharnWeaponSettings? weapon,
        WeaponDetailRenderSettings? scope, WeaponDetailRenderSettings? ammo, WeaponDetailRenderSettings? barrel);

    PrefabResourcesBuilder CreateTharnGameplayResourceBuilder(
        TharnRenderSettings? tharn, ArmorRenderSettings? armor, TharnWeaponSettings? weapon,
        WeaponDetailRenderSettings? scope, WeaponDetailRenderSettings? ammo, WeaponDetailRenderSettings? barrel);
}

public sealed class TharnResourcesBuilderFactory : ITharnResourcesBuilderFactory
{
    public PrefabResourcesBuilder CreateTharnProfileResourceBuilder(
        TharnRenderSettings? tharn, ArmorRenderSettings? armor, TharnWeaponSettings? weapon,
        WeaponDetailRenderSettings? scope, WeaponDetailRenderSettings? ammo, WeaponDetailRenderSettings? barrel) =>
        new(
            tharn?.LobbyRenderPrefabName, armor?.CommonFbx, armor?.LobbyMaterial, weapon?.RenderSettings?.RenderPrefabName, scope?.Prefab,
            ammo?.Prefab, barrel?.Prefab);

    public PrefabResourcesBuilder CreateTharnOfferResourceBuilder(
        TharnRenderSettings? tharn, ArmorRenderSettings? armor, TharnWeaponSettings? weapon,
        WeaponDetailRenderSettings? scope, WeaponDetailRenderSettings? ammo, WeaponDetailRenderSettings? barrel) =>
        new(
            tharn?.OfferRenderPrefabName, armor?.CommonFbx, armor?.LobbyMaterial, weapon?.RenderSettings?.RenderPrefabName, scope?.Prefab,
            ammo?.Prefab, barrel?.Prefab);

    public PrefabResourcesBuilder CreateTharnGameplayResourceBuilder(
        TharnRenderSettings? tharn, ArmorRenderSettings? armor, TharnWeaponSettings? weapon,
        WeaponDetailRenderSettings? scope, WeaponDetailRenderSettings? ammo, WeaponDetailRenderSettings? barrel) =>
        new(
            tharn?.RenderPrefabName, armor?.CommonFbx, armor?.CommonMaterial, weapon?.RenderSettings?.RenderPrefabName, scope?.Prefab,
            ammo?.Prefab, barrel?.Prefab);
}
