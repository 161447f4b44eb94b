using Engine;

namespace Tharn.Content;

/// <summary>How the interface presents a detail or an armour; the placeholders show until content names texts of its own.</summary>
public abstract class EquipmentUiSettings : Asset, IItemUiDescription
{
    public Sprite? Icon;
    [Names(Named.Text)] public string DisplayName = "armor.missing.key";

    /// <summary>Tells it from others of its kind, in a single word.</summary>
    [Names(Named.Text)] public string ShortName = "armor.missing.key";
    [Names(Named.Text)] public string Description = "armor.desc.missing.key";
    [Names(Named.Text)] public string[] Stats = ["armor.stat1.missing.key", "armor.stat2.missing.key"];

    string IItemUiDescription.DisplayName => DisplayName;

    string IItemUiDescription.ShortName => ShortName;

    string IItemUiDescription.Description => Description;

    IReadOnlyList<string> IItemUiDescription.Stats => Stats;
}

/// <summary>A thing that a creature is equipped with, and what the interface says of it.</summary>
public abstract class EquipmentSettings<TUi>
    where TUi : EquipmentUiSettings
{
    public TUi? UiSettings;

    public Sprite? Icon => UiSettings!.Icon;

    public string DisplayName => UiSettings!.DisplayName;

    public string Description => UiSettings!.Description;

    public IReadOnlyList<string> Stats => UiSettings!.Stats;
}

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

/// <summary>What a creature wears: it brings the mesh, the skeleton and the hide.</summary>
public sealed class ArmorSettings : EquipmentSettings<ArmorUiSettings>, IDbElement, IItemUiDescription
{
    public int Id;

    [Authored]
    private string dbName = "";
    public ArmorRenderSettings? RenderSettings;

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

    public string CommonFbx => RenderSettings!.CommonFbx;

    public string CommonMaterial => RenderSettings!.CommonMaterial;

    public string LobbyMaterial => RenderSettings!.LobbyMaterial;

    string IItemUiDescription.DisplayName => UiSettings?.DisplayName ?? "";

    string IItemUiDescription.Description => UiSettings?.Description ?? "";

    IReadOnlyList<string> IItemUiDescription.Stats => UiSettings?.Stats ?? [];
}

public class ArmorRenderSettings : Asset
{
    /// <summary>The model file.</summary>
    public string CommonFbx = "";
    public string CommonMaterial = "";
    public string LobbyMaterial = "";

    /// <summary>A model with a mesh for each creature, worn over the skin.</summary>
    public string Piece = "";
}

public sealed class ArmorUiSettings : EquipmentUiSettings;

/// <summary>A module for a creature's armour.</summary>
public sealed class ArmorDetailSettings : EquipmentSettings<ArmorDetailUiSettings>, IDbElement
{
    public int DbId;
    public string DbName = "";
    public ArmorRenderSettings? RenderSettings;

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

/// <summary>For a module that changes the whole look of its creature.</summary>
public sealed class ArmorDetailRenderSettings : ArmorRenderSettings;

public sealed class ArmorDetailUiSettings : EquipmentUiSettings;
