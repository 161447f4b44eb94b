using Client.Texts;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.Logger;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Content;

/// <summary>
/// Finds a detail of a creature by its kind, and the log tells where the catalog has none. For code that counts on it; the game itself
/// reads the slots, as most creatures lack something.
/// </summary>
public static class MetaDataExtensions
{
    public static WeaponDetailType ToWeaponDetailType(int value) => (WeaponDetailType)value;

    public static ArmorDetailType ToArmorDetailType(int value) => (ArmorDetailType)value;

    /// <summary>0 of what is not in the list.</summary>
    public static int GetCurrency(this IReadOnlyCollection<Money> money, Currency currencyName) =>
        money.FirstOrDefault(one => one.Currency == currencyName)?.Amount ?? 0;

    /// <summary>What a new creature carries.</summary>
    public static WeaponDetailBlueprint? GetWeaponDetailDefault(this TharnBalance balance, WeaponDetailType type) =>
        FindSlot(balance.WeaponSlots, (int)type)?.Default.GetOrElse(null!)
            ?? Report<WeaponDetailBlueprint>("default weapon", type, balance.Name);

    public static WeaponDetailBlueprint? GetWeaponDetailDefault(this TharnBlueprint tharnBlueprint, WeaponDetailType type) =>
        tharnBlueprint.InitialBalance.GetWeaponDetailDefault(type);

    public static ArmorDetailBlueprint? GetArmorDetailDefault(this TharnBalance balance, ArmorDetailType type) =>
        FindSlot(balance.ArmorSlots, (int)type)?.Default.GetOrElse(null!)
            ?? Report<ArmorDetailBlueprint>("default armor", type, balance.Name);

    public static ArmorDetailBlueprint? GetArmorDetailDefault(this TharnBlueprint tharnBlueprint, ArmorDetailType type) =>
        tharnBlueprint.InitialBalance.GetArmorDetailDefault(type);

    /// <summary>The first one that fits there, whether or not new creatures carry it.</summary>
    public static WeaponDetailBlueprint? GetWeaponDetail(this TharnBlueprint tharnBlueprint, WeaponDetailType type) =>
        FindSlot(tharnBlueprint.WeaponSlots, (int)type) is { } slot
            ? slot.Details.FirstOrDefault()
            : Report<WeaponDetailBlueprint>("weapon", type, tharnBlueprint.Name);

    /// <inheritdoc cref="GetWeaponDetail(TharnBlueprint, WeaponDetailType)"/>
    public static ArmorDetailBlueprint? GetArmorDetail(this TharnBlueprint tharnBlueprint, ArmorDetailType type) =>
        FindSlot(tharnBlueprint.ArmorSlots, (int)type) is { } slot
            ? slot.Details.FirstOrDefault()
            : Report<ArmorDetailBlueprint>("armor", type, tharnBlueprint.Name);

    /// <summary>What is installed. An empty slot throws a <see cref="TharnException"/>.</summary>
    public static WeaponDetailBlueprint? GetWeaponDetail(this Tharn.Meta.Tharn tharn, WeaponDetailType type) =>
        tharn.WeaponSlots.FirstOrDefault(slot => slot.SlotNumber == (int)type) is { } slot
            ? slot.Detail.Blueprint
            : Report<WeaponDetailBlueprint>("weapon", type, tharn.Name);

    /// <inheritdoc cref="GetWeaponDetail(Tharn.Meta.Tharn, WeaponDetailType)"/>
    public static ArmorDetailBlueprint? GetArmorDetail(this Tharn.Meta.Tharn tharn, ArmorDetailType type) =>
        tharn.ArmorSlots.FirstOrDefault(slot => slot.SlotNumber == (int)type) is { } slot
            ? slot.Detail.Blueprint
            : Report<ArmorDetailBlueprint>("armor", type, tharn.Name);

    private static DetailSlotBlueprint<T>? FindSlot<T>(IEnumerable<DetailSlotBlueprint<T>> slots, int number) where T : IDetailBlueprint =>
        slots.FirstOrDefault(slot => slot.SlotNumber == number);

    private static T? Report<T>(string what, Enum type, string owner) where T : class
    {
        Log.Error($"There is no {what} details with type {type} in {owner}");
        return null;
    }
}

public static class TharnCatalogExtensions
{
    /// <summary>
    /// The catalog says outright that lost battles fill chests too. For code that asks for this alone; the game itself uses
    /// <see cref="BattleChestDescription.RegisterOnlyWins"/>, which a catalog that is silent leaves off.
    /// </summary>
    public static bool IsLegacyChestViewMode(this ITharnCatalog catalog) => !catalog.Raw.Settings.GetBool("battlechest/only_wins", true);
}
