using Engine;

namespace Tharn.Content;

/// <summary>How the interface presents a detail or an armour; the placeholders show until content names texts of its own.</summary>
public abstract class EquipmentUiSettings : Asset, IItemUiDescription
{
    public Sprite? Icon;
    public string DisplayName = "armor.missing.key";
    public string Description = "armor.desc.missing.key";
    public string[] Stats = ["armor.stat1.missing.key", "armor.stat2.missing.key"];

    string IItemUiDescription.DisplayName => DisplayName;

    string IItemUiDescription.Description => Description;

    IReadOnlyList<string> IItemUiDescription.Stats => Stats;
}

/// <summary>A module for a weapon: barrel, ammunition or scope.</summary>
public sealed class TharnWeaponDetailSettings : IDbElement
{
    public int DbId;
    public string DbName = "";
    public WeaponDetailRenderSettings? RenderSettings;
    public WeaponDetailUiSettings? UiSettings;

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

/// <summary>What a creature wears: it brings the mesh, the skeleton and the hide.</summary>
public sealed class ArmorSettings : IDbElement, IItemUiDescription
{
    public int Id;

    [Authored]
    private string dbName = "";
    public ArmorRenderSettings? RenderSettings;
    public ArmorUiSettings? UiSettings;

    public int DbId
    {
        get => Id;
        set => Id = value;
    }

    public string DbName
    {
        get => dbName;
        set => dbName = value;
    }

    string IItemUiDescription.DisplayName => UiSettings?.DisplayName ?? "";

    string IItemUiDescription.Description => UiSettings?.Description ?? "";

    IReadOnlyList<string> IItemUiDescription.Stats => UiSettings?.Stats ?? [];
}

public sealed class ArmorRenderSettings : Asset
{
    /// <summary>The model file.</summary>
    public string CommonFbx = "";
    public string CommonMaterial = "";
    public string LobbyMaterial = "";
}

public sealed class ArmorUiSettings : EquipmentUiSettings;

/// <summary>A module for a creature's armour.</summary>
public sealed class ArmorDetailSettings : IDbElement
{
    public int DbId;
    public string DbName = "";
    public ArmorRenderSettings? RenderSettings;
    public ArmorDetailUiSettings? UiSettings;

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

public sealed class ArmorDetailUiSettings : EquipmentUiSettings;
