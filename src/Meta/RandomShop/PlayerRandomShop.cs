/*
 * Keeps a player's offers and sells them. Generate, called by a hook after commands, draws for the
 * running period and stores currencies, amounts, the time and the loot box id in one inventory
 * item, whose id the profile holds. Prices are not stored: GetSlots finds them again through the
 * loot box in the schedule. GetState turns schedule and slots into an open or closed shop, and Buy
 * pays for a slot and marks it.
 */
namespace Tharn.Meta;

/// <summary>
/// A player's random shop: up to six slots, drawn anew each period from a loot box for his league. An item of its own keeps them.
/// </summary>
public sealed class PlayerRandomShop(ProfileUnion profile, InventoryUnion inventory, TharnWallet wallet, RandomShopSchedule schedule)
{
    public const int MaxSlots = 6;

    private static readonly ItemBlueprintId ItemBlueprintId = ItemBlueprintId.ValueOf("random_shop");
    private static readonly BundlePath InventoryItemIdAttr = "random_shop/item_id";
    private static readonly BundlePath GeneratedAtAttr = "generated_at";
    private static readonly BundlePath LootboxIdAttr = "lootbox_id";

    private static readonly SlotPaths[] Paths = [.. Enumerable.Range(0, MaxSlots)
        .Select(number => new SlotPaths($"slot_{number}_currency", $"slot_{number}_amount", $"slot_{number}_purchased"))];

    /// <summary>By the backend's clock. Other slots have another time.</summary>
    public Option<DateTimeOffset> DrawnAt =>
        FindInventoryItem().FlatMap(item => item.Attributes.GetOptional(GeneratedAtAttr)).Map(time => time.AsDateTime());

    public IRandomShopState GetState(DateTimeOffset now)
    {
        if (!schedule.TryFindActiveEntry(now.UtcDateTime, out var entry))
            return new RandomShopClosedState(schedule.FindNextEntry(now.UtcDateTime).Map(next => AsOffset(next.DateRange.Start)));

        // With periods of 8 hours from an opening at 00:00, at 17:30 the running one began at
        // 16:00 and the next draw is at midnight.
        var nextGeneration = entry.GetPeriodStart(now.UtcDateTime) + entry.GeneratePeriod;
        var slots = GetSlots();
        return slots.Count > 0
            ? new RandomShopOpenedState(slots, AsOffset(nextGeneration), nextGeneration >= entry.DateRange.End)
            : new RandomShopClosedState(Option.Some(AsOffset(nextGeneration)));
    }

    /// <summary>
    /// Slots that FindSlot cannot restore are left out, so a position in the list need not equal
    /// the slot's Number.
    /// </summary>
    public IReadOnlyList<RandomShopSlot> GetSlots() => FindInventoryItem().TryGetValue(out var item)
        ? [.. Enumerable.Range(0, MaxSlots).Select(number => FindSlot(item, number)).Flat()]
        : [];

    /// <summary>There are slots, and they were drawn in an earlier period: the backend's clock has not come to this one yet.</summary>
    public bool IsOutdated(DateTimeOffset now) => schedule.TryFindActiveEntry(now.UtcDateTime, out var entry)
        && GetSlots().Count > 0 && !WasDrawn(entry, now);

    /// <summary>Draws the slots of the running period, once.</summary>
    public void Generate(DateTimeOffset now, LeagueGroupId leagueId)
    {
        if (!schedule.TryFindActiveEntry(now.UtcDateTime, out var entry)) return;

        var item = GetOrCreateInventoryItem();
        if (WasDrawn(entry, now)) return;

        // The draw comes before any slot is written, so if the resolver throws, the old slots
        // stay. A league without a loot box gets an empty list.
        var drawn = entry.TryFindLootBox(leagueId, out var lootBox)
            ? RandomShopLootBoxOpenStrategy.Instance.CreateBlank(lootBox, RandomShopLootBoxOpenResolver.Instance).Money
                .Select(money => money.Thing).ToList()
            : [];
        // Goes over all six, so leftovers are cleared: with 4 things drawn, slots 4 and 5 are
        // emptied.
        for (var number = 0; number < MaxSlots; number++) SetSlot(item, Paths[number], number < drawn.Count ? drawn[number] : null);

        // Without a loot box no time is set, so the period still counts as not drawn and the next
        // call tries again.
        if (lootBox is not null) item.Attributes.Set(GeneratedAtAttr, now).Set(LootboxIdAttr, lootBox.Id.Value);
    }

    /// <summary>Buying a slot a second time does nothing.</summary>
    public void Buy(int slotNumber, ITharnAnalytics analytics)
    {
        var item = FindInventoryItem().GetOrThrow(() => new TharnException("Random shop slots are not generated"));
        var slot = GetSlots().FirstOrDefault(slot => slot.Number == slotNumber).AsOption()
            .GetOrThrow(() => new TharnException($"Random shop slot '{slotNumber} are not generated"));
        if (slot.Purchased) return;

        // Comes first, so if it throws, nothing is granted and the slot is not marked as bought.
        wallet.Withdraw(slot.Price, out var spent);
        wallet.Grant(slot.Thing, CurrencySource.Paid);
        item.Attributes.Set(Paths[slotNumber].Purchased, true);
        analytics.TrackExchange(spent.Select(money => (Resource)money), slot.Thing);
    }

    /// <summary>
    /// For a period from 16:00, a draw at 15:50 does not count and one at 16:05 does, unless
    /// WasWrong rejects the stored time.
    /// </summary>
    private bool WasDrawn(RandomShopScheduleEntry entry, DateTimeOffset now) =>
        DrawnAt.TryGetValue(out var drawnAt) && drawnAt.UtcDateTime >= entry.GetPeriodStart(now.UtcDateTime) && !drawnAt.WasWrong(now);

    private static DateTimeOffset AsOffset(DateTime time) => new(time, TimeSpan.Zero);

    private static void SetSlot(ItemUnion item, SlotPaths paths, Money? thing)
    {
        // Removed also when a new thing comes in, or that would count as bought already.
        item.Attributes.Remove(paths.Purchased);
        if (thing is null) item.Attributes.Remove(paths.Currency).Remove(paths.Amount);
        else item.Attributes.Set(paths.Currency, thing.Currency.Name).Set(paths.Amount, thing.Amount);
    }

    private Option<ItemUnion> FindInventoryItem() =>
        profile.Attributes.GetIntOptional(InventoryItemIdAttr).Map(id => inventory.GetItemById(ItemId.ValueOf(id)));

    private ItemUnion GetOrCreateInventoryItem() => FindInventoryItem().GetOr(() =>
    {
        var item = inventory.GrantItem(ItemBlueprintId, checkBlueprint: false);
        // Lets later calls find this item; without it each draw would grant another.
        profile.Attributes.Set(InventoryItemIdAttr, item.Id);
        return item;
    });

    /// <summary>A slot keeps the price of what it was drawn from; where that has left the catalog, so has the slot.</summary>
    private Option<RandomShopSlot> FindSlot(ItemUnion item, int number)
    {
        var paths = Paths[number];
        // There is no slot if it is empty, if no loot box was ever recorded, or if the recorded
        // one is in no schedule entry now.
        if (!item.Attributes.GetStringOptional(paths.Currency).TryGetValue(out var currency)
            || !item.Attributes.GetStringOptional(LootboxIdAttr).TryGetValue(out var lootBoxId)
            || !schedule.TryFindLootbox(LootBoxId.ValueOf(lootBoxId), out var lootBox))
        {
            return default;
        }

        var thing = new Money(Currency.ValueOf(currency), item.Attributes.GetInt(paths.Amount, 0));
        // The entry it was drawn from is not stored, so it is recognised by currency and amount,
        // the nearest range winning. For a range up to 95 with step 10, 100 misses by 5 and fits;
        // 105 misses by 10 and does not. A step of 0 allows no miss.
        return lootBox.Groups.SelectMany(group => group.Entries)
            .Select(entry => entry.Thing)
            .OfType<LootBoxThingCurrency>()
            .Where(source => source.Currency == thing.Currency && GetMiss(source, thing.Amount) < Math.Max(source.Step, 1))
            .MinBy(source => GetMiss(source, thing.Amount))
            .AsOption()
            .Map(source => new RandomShopSlot(
                number,
                thing,
                RandomShopScheduleLootbox.ResolvePrice(source.Attributes),
                RandomShopScheduleLootbox.ResolveDiscount(source.Attributes),
                item.Attributes.GetBool(paths.Purchased, false)));
    }

    /// <summary>How far an amount is out of the range. It was rounded to the step, which may lead past an end.</summary>
    private static int GetMiss(LootBoxThingCurrency source, int amount) =>
        Math.Max(0, Math.Max(source.MinAmount - amount, amount - source.MaxAmount));

    private sealed record SlotPaths(BundlePath Currency, BundlePath Amount, BundlePath Purchased);
}
