using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Where the content database keeps what is said and shown of things that creatures carry.</summary>
public static class ItemLookups
{
    public static IItemUiDescription? FindDescription(this ITharnDb tharnDb, EquipmentContentViewModel item) => item switch
    {
        WeaponDetailViewModel => tharnDb.GetWeaponDetailSettings(item.DbId)?.UiSettings,
        ArmorDetailViewModel => tharnDb.GetArmorDetailSettings(item.DbId)?.UiSettings,
        _ => tharnDb.GetAbilitySettings(item.DbId) is { UiSettings: not null } ability ? ability : null,
    };

    public static Sprite? FindIcon(this ITharnDb tharnDb, EquipmentContentViewModel item) => tharnDb.FindDescription(item) switch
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
}
