using Client.Tutorials;

namespace Client.Lobby;

/// <summary>A slot of one of the team's creatures, and what could be put there.</summary>
internal sealed record EquipmentLead(TharnViewModel Tharn, SlotId Slot, ContentId Item)
{
    /// <param name="inventory">The player's.</param>
    /// <param name="slots">A creature's slots of one kind.</param>
    /// <param name="find">What could be put there; null for nothing.</param>
    public static IEnumerable<EquipmentLead> FindAll<TSlot>(
        IPlayerInventoryViewModel inventory, Func<TharnViewModel, IEnumerable<TSlot>> slots, Func<TharnViewModel, TSlot, ContentId?> find)
        where TSlot : ContentSlotViewModel =>
        from tharn in inventory.AllTharnInBag
        where tharn.EquippedSlot is not null
        from slot in slots(tharn)
        where !slot.Lock.IsLocked
        let item = find(tharn, slot)
        where item is not null
        select new EquipmentLead(tharn, slot.Id, item.Value);

    public void WriteTo(FlagMetaSettings settings)
    {
        (settings.TharnContentId, settings.TharnSlotIndex) = (Tharn.Id, Tharn.EquippedSlot!.Value.Index);
        (settings.EquipmentContentId, settings.EquipmentSlotIndex) = (Item, Slot.Index);
    }
}
