using Engine;

namespace Tharn.Content;

/// <summary>A module for a weapon: barrel, ammunition or scope.</summary>
public sealed class TharnWeaponDetailSettings : EquipmentSettings<WeaponDetailUiSettings>, IDbElement
{
    public int DbId;
    public string DbName = "";
    public WeaponDetailRenderSettings? RenderSettings;

    int IDbElement.DbId
    {
        get => DbId;
        set => DbId = value;
    }

    string IDbElement.DbName
    {
        get => DbName;
        set => DbName = value;
    }
}

public sealed class WeaponDetailRenderSettings : Asset
{
    public string Prefab = "";
}

public sealed class WeaponDetailUiSettings : EquipmentUiSettings;
