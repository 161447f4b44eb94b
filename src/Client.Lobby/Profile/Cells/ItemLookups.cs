/*
 * Finds the description and icon of an item by its kind and database id, so that view models and
 * rewards share one lookup; it also tells how an item's slot relates to the current one. A missing
 * entry comes out as null instead of an exception.
 */
using Engine;
using Session.Preferences;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Where the content database keeps what is said and shown of things that creatures carry.</summary>
public static class ItemLookups
{
    public static IItemUiDescription? FindDescription(this ITharnDb tharnDb, EquipmentContentViewModel item) =>
        tharnDb.FindDescription(item.Kind, item.DbId);

    public static IItemUiDescription? FindDescription(this ITharnDb tharnDb, CommonItemRewardContent item) =>
        tharnDb.FindDescription(item.Kind, item.DbId);

    /// <summary>
    /// An item without a description gives null here, since GetIcon accepts null.
    /// </summary>
    public static Sprite? FindIcon(this ITharnDb tharnDb, EquipmentContentViewModel item) => tharnDb.FindDescription(item).GetIcon();

    /// <summary>
    /// The ability's settings are taken as present: the lookup below hands out an ability only when
    /// it has them.
    /// </summary>
    public static Sprite? GetIcon(this IItemUiDescription? description) => description switch
    {
        EquipmentUiSettings detail => detail.Icon,
        TharnAbilitySettings ability => ability.UiSettings!.Icon,
        _ => null,
    };

    /// <summary>Whether a thing is in the selected slot, in another one or in none.</summary>
    public static IsEquippedType ComparedWith(this SlotId? equipped, int currentSlotIndex) =>
        equipped is not { } slot ? IsEquippedType.NotEquipped
        : slot.Index == currentSlotIndex ? IsEquippedType.EquippedCurrentSlot
        : IsEquippedType.EquippedOtherSlot;

    /// <summary>
    /// Any kind other than the two details is looked up as an ability. An ability is its own
    /// description, but counts as missing without UI settings.
    /// </summary>
    private static IItemUiDescription? FindDescription(this ITharnDb tharnDb, EquipmentType kind, int dbId) => kind switch
    {
        EquipmentType.WeaponDetail => tharnDb.GetWeaponDetailSettings(dbId)?.UiSettings,
        EquipmentType.ArmorDetail => tharnDb.GetArmorDetailSettings(dbId)?.UiSettings,
        _ => tharnDb.GetAbilitySettings(dbId) is { UiSettings: not null } ability ? ability : null,
    };
}
