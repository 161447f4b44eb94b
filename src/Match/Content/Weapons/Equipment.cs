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

/// <summary>A module for a weapon or an armour.</summary>
public abstract class DetailSettings<TUi> : EquipmentSettings<TUi>, IDbElement
    where TUi : EquipmentUiSettings
{
    public int DbId;
    public string DbName = "";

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
