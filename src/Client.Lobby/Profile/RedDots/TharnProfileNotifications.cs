/*
 * Decides which cells and buttons get a dot or a shine, from the view models' present state and
 * the stored lists of things not yet looked at. The public methods combine small yes-or-no checks,
 * grouped below into free places, shards, new items and new access. Nothing is cached, so an
 * answer changes as soon as the models or the lists do. The checks for new things first ask the
 * lists which equipment types have an entry, and then go through the pages of unlocked slots of
 * those types.
 */
using Session.Preferences;

namespace Client.Lobby;

/// <inheritdoc/>
public sealed class TharnProfileNotifications(INotifyHelper prefs) : ITharnProfileNotifications
{
    public NotificationData GetTharnSlotNotify(TharnSlotViewModel slot)
    {
        var tharn = slot.Content;
        // With a creature in the slot, room means a free place among its equipment. Without one,
        // it means that the slot itself is empty and some creature could go there.
        var hasRoom = tharn is not null ? HasEmptySlot(tharn) : CanFill(slot);
        // Room sets both marks. A slot that is locked just by its price shines once the player can
        // afford it, and a creature shines when it can level up or has new equipment to buy.
        return new(
            notify: hasRoom || IsNewIn(slot) || slot.HasItemsToCraft
                || (tharn is not null && (HasNewItem(tharn) || CanCraftItemFor(tharn))),
            glare: hasRoom || slot.Lock is { LockReason: LockReason.LockedByPurchase, UnlockPrice.IsAffordable: true }
                || (tharn is not null && (tharn.CanLevelUp || HasNewAccess(tharn))));
    }

    public NotificationData GetWeaponDetailSlotNotify(WeaponDetailSlotViewModel slot) =>
        GetEquipmentSlotNotify(slot, EquipmentType.WeaponDetail);

    public NotificationData GetArmorDetailSlotNotify(ArmorDetailSlotViewModel slot) =>
        GetEquipmentSlotNotify(slot, EquipmentType.ArmorDetail);

    public NotificationData GetAbilitySlotNotify(AbilitySlotViewModel slot)
    {
        var marks = GetEquipmentSlotNotify(slot, EquipmentType.Ability);
        // An empty slot that can be filled gets both marks, whatever the common answer was. A new
        // item comes first: then the common answer stands, which is the dot without a shine.
        return !HasNewItem(slot, EquipmentType.Ability) && slot.Tharn.IsBought && CanFill(slot) ? new(NotificationPlacement.All) : marks;
    }

    public NotificationData GetTharnInventoryNotify(TharnViewModel model, ContentSlotViewModel selectedSlot)
    {
        // The three reasons exclude one another, in this order: new, fits the selected slot, has a
        // free place of its own. Since hasRoom also brings the shine, a new creature with an empty
        // weapon slot gets the dot, but shines only if it can level up or has new access.
        var isNew = prefs.NewTharnData.ContainsTharn(model.Id) || HasNewItem(model);
        var fitsHere = !isNew && model.IsBought && Fits(model, selectedSlot);
        var hasRoom = !isNew && !fitsHere && model.IsBought && HasEmptySlot(model);
        return new(
            notify: isNew || fitsHere || hasRoom || model.CanCraftWithShards || CanCraftItemFor(model),
            glare: hasRoom || model.CanLevelUp || HasNewAccess(model));
    }

    public NotificationData GetWeaponDetailInventoryNotify(WeaponDetailViewModel model, ContentSlotViewModel selectedSlot) =>
        GetItemInventoryNotify(model, selectedSlot);

    public NotificationData GetArmorInventoryNotify(ArmorDetailViewModel model, ContentSlotViewModel selectedSlot) =>
        GetItemInventoryNotify(model, selectedSlot);

    public NotificationData GetAbilityInventoryNotify(AbilityViewModel model, ContentSlotViewModel selectedSlot)
    {
        var marks = GetItemInventoryNotify(model, selectedSlot);
        // Adds a dot for a bought ability that fits the selected empty slot. Weapon and armor
        // details don't get one for that reason.
        return new(marks.Notify || (model.IsBought && Fits(model, selectedSlot)), marks.Glare);
    }

    /// <summary>
    /// Enough shards set both marks, while a possible level-up sets the shine alone.
    /// </summary>
    public NotificationData GetTharnBuyButtonNotifications(TharnViewModel model) =>
        new(notify: model.CanCraftWithShards, glare: model.CanCraftWithShards || model.CanLevelUp);

    public NotificationData GetItemBuyButtonNotifications(EquipmentContentViewModel model) =>
        new(notify: model.CanCraftWithShards, glare: model.CanCraftWithShards || IsNewAccess(model));

    public NotificationData GetTharnEquipButtonNotify(TharnViewModel model, ContentSlotViewModel slot) =>
        new(notify: model.IsBought && Fits(model, slot), glare: false);

    /// <summary>
    /// The two marks never come together here: Fits wants an empty slot and IsBetter a full one.
    /// </summary>
    public NotificationData GetItemEquipButtonNotify(EquipmentContentViewModel model, ContentSlotViewModel selectedSlot) =>
        new(notify: model.IsBought && Fits(model, selectedSlot), glare: IsBetter(model, selectedSlot));

    /// <summary>Something new hides that there is something new to buy.</summary>
    private NotificationData GetEquipmentSlotNotify<T>(EquipmentSlotViewModel<T> slot, EquipmentType type)
        where T : EquipmentContentViewModel
    {
        // Kept in a variable because it both sets the dot and holds back the shine. The shine also
        // needs a bought creature, a stored entry of this type and a matching item in this very
        // slot's store.
        var hasNew = HasNewItem(slot, type);
        return new(
            notify: hasNew || (HasShards(slot.Tharn) && slot.HasItemsToCraft),
            glare: !hasNew && slot.Tharn.IsBought && prefs.NewEquipmentAccessData.GetNewEquipmentAccessTypes(slot.Tharn).HasFlag(type)
                && HasNewAccessIn(slot));
    }

    /// <summary>
    /// A new item gives the dot only if its creature is bought; craftable shards give it either
    /// way. The selected slot matters just for the shine, through the comparison of power.
    /// </summary>
    private NotificationData GetItemInventoryNotify(EquipmentContentViewModel item, ContentSlotViewModel selectedSlot) => new(
        notify: item.CanCraftWithShards || (item.IsTharnBought && prefs.NewEquipmentData.ContainsEquip(item.Id)),
        glare: IsNewAccess(item) || IsBetter(item, selectedSlot));

    // Free places.

    private static bool CanFill(ContentSlotViewModel slot) => slot.State == SlotState.Empty && slot.HasItemsToEquip;

    /// <summary>
    /// Full and locked slots don't count, and neither do empty ones for which there is nothing to
    /// equip.
    /// </summary>
    private static bool HasEmptySlot(TharnViewModel tharn) => tharn.Equipment.Any(CanFill);

    private static bool Fits(ContentViewModel item, ContentSlotViewModel slot) => slot.State == SlotState.Empty && item.CanEquip(slot.Id);

    /// <summary>
    /// The item must be strictly stronger: against 40 in the slot, 41 shines and another 40 does
    /// not.
    /// </summary>
    private static bool IsBetter(ContentViewModel item, ContentSlotViewModel slot) =>
        slot.State == SlotState.Full && slot.Power < item.Power && item.CanEquip(slot.Id);

    // What can be made of shards.

    private static bool HasShards(TharnViewModel tharn) => tharn.IsBought && tharn.ShardsOwnedAmount > 0;

    /// <summary>
    /// Having no shards ends the check before any slot is asked. Details are found through their
    /// slots, abilities through the whole store list.
    /// </summary>
    private static bool CanCraftItemFor(TharnViewModel tharn) => HasShards(tharn) && (
        tharn.Equipment.WeaponDetailSlots.Any(static slot => slot.HasItemsToCraft)
        || tharn.Equipment.ArmorDetailSlots.Any(static slot => slot.HasItemsToCraft)
        || tharn.Equipment.GetAllAbilitiesInStore().Any(static item => item.CanCraftWithShards));

    // What the player has not looked at yet.

    private bool IsNewIn(TharnSlotViewModel slot) =>
        slot.State != SlotState.Locked && slot.GetInventoryPage().Any(tharn => prefs.NewTharnData.ContainsTharn(tharn.Id));

    /// <summary>
    /// Stored entries are matched by the creature's kind, so two creatures of one kind share them.
    /// The types come first to spare work: with entries for weapon details alone, armor and ability
    /// slots are not looked at. An entry by itself is not enough, since the item must also be in
    /// the bag of an unlocked slot.
    /// </summary>
    private bool HasNewItem(TharnViewModel tharn)
    {
        if (!tharn.IsBought) return false;
        var types = prefs.NewEquipmentData.GetNewEquipmentTypes(tharn);
        return (types.HasFlag(EquipmentType.WeaponDetail) && tharn.Equipment.WeaponDetailSlots.Any(HasNewItemIn))
            || (types.HasFlag(EquipmentType.ArmorDetail) && tharn.Equipment.ArmorDetailSlots.Any(HasNewItemIn))
            || (types.HasFlag(EquipmentType.Ability) && tharn.Equipment.AbilitySlots.Any(HasNewItemIn));
    }

    private bool HasNewItem<T>(EquipmentSlotViewModel<T> slot, EquipmentType type) where T : EquipmentContentViewModel =>
        slot.Tharn.IsBought && prefs.NewEquipmentData.GetNewEquipmentTypes(slot.Tharn).HasFlag(type) && HasNewItemIn(slot);

    /// <summary>
    /// Looks in the Bag part of the page, whereas the check for new access looks in the Store part.
    /// </summary>
    private bool HasNewItemIn<T>(EquipmentSlotViewModel<T> slot) where T : EquipmentContentViewModel =>
        slot.State != SlotState.Locked && slot.GetInventoryPage().Bag.Any(item => prefs.NewEquipmentData.ContainsEquip(item.Id));

    // What a creature can have since it has grown.

    private bool HasNewAccess(TharnViewModel tharn)
    {
        // Built like HasNewItem, but these entries belong to one creature by its item id, so
        // another of the same kind is not marked by them.
        if (!tharn.IsBought) return false;
        var types = prefs.NewEquipmentAccessData.GetNewEquipmentAccessTypes(tharn);
        return (types.HasFlag(EquipmentType.WeaponDetail) && tharn.Equipment.WeaponDetailSlots.Any(HasNewAccessIn))
            || (types.HasFlag(EquipmentType.ArmorDetail) && tharn.Equipment.ArmorDetailSlots.Any(HasNewAccessIn))
            || (types.HasFlag(EquipmentType.Ability) && tharn.Equipment.AbilitySlots.Any(HasNewAccessIn));
    }

    private bool HasNewAccessIn<T>(EquipmentSlotViewModel<T> slot) where T : EquipmentContentViewModel =>
        slot.State != SlotState.Locked && slot.GetInventoryPage().Store.Any(IsNewAccess);

    /// <summary>
    /// The entry alone does not mark an item: it must also be open to purchase now, and for a
    /// creature that is bought. The entry is found by creature and shop id together, so the same
    /// item can be new for one creature and not for another.
    /// </summary>
    private bool IsNewAccess(EquipmentContentViewModel item) =>
        item.IsTharnBought && item.CanPurchase && prefs.NewEquipmentAccessData.ContainsEquip(item.TharnId, item.Id);
}
