/*
 * Builds text keys from a rarity's number and, for parts, a slot number. The item's type picks the
 * builder, which looks the numbers up in the name tables and joins the names with dots. A number
 * outside its table ends as an empty key, not an exception.
 */
using Tharn.Content;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Texts;

/// <summary>
/// The numbers are positions in _armorDetails, and slot numbers are cast to them, so both must
/// change together.
/// </summary>
public enum ArmorDetailType
{
    Armor = 1,
    Implant = 2,
    Reactor = 3,
}

/// <summary>The keys of what items of a rarity are called; empty for what does not exist.</summary>
public static class RarityLocalizationKeys
{
    /// <summary>
    /// Position is the rarity's number, so order matters.
    /// </summary>
    private static readonly string[] _rarities = ["default", "common", "rare", "epic", "legendary"];
    private static readonly string[] _weaponDetails = ["", "barrel", "magazine", "scope"];
    /// <summary>
    /// Place 0 is blank, so a slot number of 0 gives no key.
    /// </summary>
    private static readonly string[] _armorDetails = ["", "plating", "helmet", "reactor"];

    /// <summary>Null for items whose rarity has no name of its own: weapons, armours and perks.</summary>
    public static string? RarityLocalizationKey(this IItemUiDescription item, Rarity rarity, int slotNumber) => item switch
    {
        WeaponDetailUiSettings => GetWeaponDetailRarityLocalizationKey(rarity, (WeaponDetailType)slotNumber),
        ArmorDetailUiSettings => GetArmorDetailRarityLocalizationKey(rarity, (ArmorDetailType)slotNumber),
        TharnAbilitySettings => GetAbilityRarityLocalizationKey(rarity),
        _ => null,
    };

    /// <summary>
    /// Base is tested first and so bypasses the table; part keys make no such exception.
    /// </summary>
    public static string GetAbilityRarityLocalizationKey(Rarity rarity) =>
        rarity == Rarity.Base ? "skill.rarity.base" : Find(_rarities, (int)rarity) is { Length: > 0 } name ? "skill.rarity." + name : "";

    public static string GetWeaponDetailRarityLocalizationKey(Rarity rarity, WeaponDetailType weaponDetailType) =>
        Detail("parts.weapon.", Find(_weaponDetails, (int)weaponDetailType), rarity);

    public static string GetArmorDetailRarityLocalizationKey(Rarity rarity, ArmorDetailType armorDetailType) =>
        Detail("parts.armor.", Find(_armorDetails, (int)armorDetailType), rarity);

    private static string Find(string[] names, int index) => index >= 0 && index < names.Length ? names[index] : "";

    /// <summary>
    /// Armour slot 2 with rarity number 3 gives "parts.armor.helmet.epic".
    /// </summary>
    private static string Detail(string area, string detail, Rarity rarity) =>
        detail.Length > 0 && Find(_rarities, (int)rarity) is { Length: > 0 } name ? $"{area}{detail}.{name}" : "";
}
