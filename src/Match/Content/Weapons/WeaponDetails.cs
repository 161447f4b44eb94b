using Engine;

namespace Tharn.Content;

/// <summary>A module for a weapon: barrel, ammunition or scope.</summary>
public sealed class TharnWeaponDetailSettings : DetailSettings<WeaponDetailUiSettings>
{
    public WeaponDetailRenderSettings? RenderSettings;
}

public sealed class WeaponDetailRenderSettings : Asset
{
    public string Prefab = "";
}

public sealed class WeaponDetailUiSettings : EquipmentUiSettings;
