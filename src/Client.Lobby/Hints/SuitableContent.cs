namespace Client.Lobby;

/// <summary>Finds what a newcomer could put into a slot, among what he has and what he can pay.</summary>
internal static class SuitableContent
{
    /// <param name="defaultDbId">What the creature came with is nothing new.</param>
    public static ContentId? GetSuitableContentInBag(IEnumerable<ContentViewModel> bag, SlotId slotId, int? defaultDbId = null) =>
        bag.FirstOrDefault(item => item.CanEquip(slotId) && item.DbId != defaultDbId)?.Id;

    /// <summary>The cheapest that the player may buy for this slot.</summary>
    public static ContentId? GetSuitableContentInStore(IEnumerable<ContentViewModel> store, SlotId slotId) =>
        FindCheapest(store.Where(item => CanUnlock(item.Lock, slotId)));

    /// <summary>The cheapest that does not cost shards.</summary>
    public static ContentId? GetSuitableContentInStoreForMoney(IEnumerable<ContentViewModel> store, SlotId slotId) =>
        FindCheapest(store.Where(item =>
        CanUnlock(item.Lock, slotId) && item.Lock.UnlockPrice is { CurrencyType: CurrencyType.Soft or CurrencyType.Hard }));

    private static bool CanUnlock(LockInfo info, SlotId slotId) => info.UnlockPrice is { IsAffordable: true }
        && (info.LockReason == LockReason.LockedByPurchase
            || (info.LockReason == LockReason.LockedBySlotNumber && info.RequiredSlotNumber == slotId.Number));

    /// <summary>Of several at the same price, the last one in the store.</summary>
    private static ContentId? FindCheapest(IEnumerable<ContentViewModel> items) =>
        items.Reverse().MinBy(item => item.Lock.UnlockPrice!.Value.Price)?.Id;
}
