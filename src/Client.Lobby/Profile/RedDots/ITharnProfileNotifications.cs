/*
 * Defines the marks that cells and buttons in the creature room can carry, and the questions a
 * screen asks to get them. An answer is a NotificationData, a small value around two independent
 * bits, one for the dot and one for the shine. Inventory and equip questions also take the
 * selected slot, because the same item can deserve a mark for one slot and none for another. A
 * screen without marks gets the empty version and needs no special case.
 */
namespace Client.Lobby;

/// <summary>
/// The values are bits and are combined with |, so a further mark would need the next free power of
/// two.
/// </summary>
[Flags]
public enum NotificationPlacement : byte
{
    None = 0,

    /// <summary>A dot: there is something new, or something to do.</summary>
    Notification = 1,

    /// <summary>A shine over the cell: this would be good to do now.</summary>
    Glare = 2,
    /// <summary>
    /// Notification and Glare together, 1 | 2. It has to cover all the bits, because
    /// NotificationData.All compares with it for equality.
    /// </summary>
    All = 3,
}

/// <summary>The marks of one cell or button.</summary>
public readonly record struct NotificationData(NotificationPlacement Placement)
{
    /// <summary>
    /// Turns two answers into bits. With notify true and glare false this gives 1 | 0, the dot
    /// alone; with both true it gives 1 | 2 = 3, which is All.
    /// </summary>
    public NotificationData(bool notify, bool glare) : this(
        (notify ? NotificationPlacement.Notification : NotificationPlacement.None)
            | (glare ? NotificationPlacement.Glare : NotificationPlacement.None))
    {
    }

    /// <summary>
    /// True only when both marks are set; the dot alone is 1 and not 3.
    /// </summary>
    public bool All => Placement == NotificationPlacement.All;

    /// <summary>
    /// Tests the one bit, so it is true for the dot alone as well as for both marks.
    /// </summary>
    public bool Notify => Placement.HasFlag(NotificationPlacement.Notification);

    public bool Glare => Placement.HasFlag(NotificationPlacement.Glare);
}

/// <summary>Tells which marks the cells and buttons of the creature room carry. It looks anew at each question.</summary>
public interface ITharnProfileNotifications
{
    NotificationData GetTharnSlotNotify(TharnSlotViewModel slot);

    NotificationData GetWeaponDetailSlotNotify(WeaponDetailSlotViewModel slot);

    NotificationData GetArmorDetailSlotNotify(ArmorDetailSlotViewModel slot);

    NotificationData GetAbilitySlotNotify(AbilitySlotViewModel slot);

    /// <summary>
    /// The selected slot is the place the creature would go to, so the answer has to be asked for
    /// again when the selection changes.
    /// </summary>
    NotificationData GetTharnInventoryNotify(TharnViewModel model, ContentSlotViewModel selectedSlot);

    NotificationData GetWeaponDetailInventoryNotify(WeaponDetailViewModel model, ContentSlotViewModel selectedSlot);

    NotificationData GetArmorInventoryNotify(ArmorDetailViewModel model, ContentSlotViewModel selectedSlot);

    NotificationData GetAbilityInventoryNotify(AbilityViewModel model, ContentSlotViewModel selectedSlot);

    NotificationData GetTharnBuyButtonNotifications(TharnViewModel model);

    NotificationData GetItemBuyButtonNotifications(EquipmentContentViewModel model);

    /// <summary>
    /// Concerns putting the creature into this slot, whereas the buy button's question needs no
    /// slot.
    /// </summary>
    NotificationData GetTharnEquipButtonNotify(TharnViewModel model, ContentSlotViewModel slot);

    NotificationData GetItemEquipButtonNotify(EquipmentContentViewModel model, ContentSlotViewModel selectedSlot);
}

/// <summary>For screens that show the same cells without marks.</summary>
public sealed class EmptyTharnProfileNotifications : ITharnProfileNotifications
{
    /// <summary>
    /// The default value has Placement 0, which is None, so Notify, Glare and All are all false.
    /// The other answers here work the same way.
    /// </summary>
    public NotificationData GetTharnSlotNotify(TharnSlotViewModel slot) => default;

    public NotificationData GetWeaponDetailSlotNotify(WeaponDetailSlotViewModel slot) => default;

    public NotificationData GetArmorDetailSlotNotify(ArmorDetailSlotViewModel slot) => default;

    public NotificationData GetAbilitySlotNotify(AbilitySlotViewModel slot) => default;

    public NotificationData GetTharnInventoryNotify(TharnViewModel model, ContentSlotViewModel selectedSlot) => default;

    public NotificationData GetWeaponDetailInventoryNotify(WeaponDetailViewModel model, ContentSlotViewModel selectedSlot) => default;

    public NotificationData GetArmorInventoryNotify(ArmorDetailViewModel model, ContentSlotViewModel selectedSlot) => default;

    public NotificationData GetAbilityInventoryNotify(AbilityViewModel model, ContentSlotViewModel selectedSlot) => default;

    public NotificationData GetTharnBuyButtonNotifications(TharnViewModel model) => default;

    public NotificationData GetItemBuyButtonNotifications(EquipmentContentViewModel model) => default;

    public NotificationData GetTharnEquipButtonNotify(TharnViewModel model, ContentSlotViewModel slot) => default;

    public NotificationData GetItemEquipButtonNotify(EquipmentContentViewModel model, ContentSlotViewModel selectedSlot) => default;
}
