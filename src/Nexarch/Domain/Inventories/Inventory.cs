/*
 * Keeps the items and stackable counts of a player as state that, once the constructor has filled
 * it from a snapshot, changes only in Play. The public operations check their input, then pass an
 * event, and Play applies it; a replay takes the same way without the checks. A loot box is drawn
 * by the strategy, and its goods go through the same grants, the wallet or a callback. Purchases,
 * checks and tag searches need the catalog, but Play doesn't, so an inventory without one can
 * still replay.
 */
using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Domain.Model.StackableItems;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model.Inventories;

/// <summary>An operation added an item; the source is the content of the loot box that it came from, if it came from one.</summary>
public delegate void ItemAddedEvent(IItem item, Option<LootBoxThingItem> lootBoxSource);

/// <summary>Grants loot box contents that only the game understands and returns what it granted.</summary>
public delegate IReadOnlyCollection<object>? CustomThingAddsEvent(string name, int quantity);

/// <summary>The live inventory of an operation.</summary>
public sealed class Inventory : EventsPlayerEntity<InventorySnapshot>, IInventory
{
    public static readonly EventPath InventoryPath = new("inv");

    private readonly ILootBoxOpenStrategy _lootBoxOpenStrategy;
    private readonly ICatalog? _catalog;
    /// <summary>
    /// Ordered, so that listings and snapshots keep the order in which items came in.
    /// </summary>
    private readonly OrderedDictionary<ItemId, Item> _items = [];
    private readonly OrderedDictionary<StackableItemId, StackableItemAmount> _stackableItems = [];
    /// <summary>
    /// Kept apart from the items because the newest may be gone: after granting 4 and 5 and
    /// withdrawing 5, the next id is still 6.
    /// </summary>
    private ItemId _lastRegisteredItemId;

    /// <summary>
    /// Filling raises no events. Add throws on a repeated key, so a snapshot must hold each item id
    /// and each stackable id once.
    /// </summary>
    private Inventory(
        IOperationContext context, EventPath path, InventorySnapshot snapshot, ICatalog? catalog, ILootBoxOpenStrategy? strategy)
        : base(context, path)
    {
        _catalog = catalog;
        _lootBoxOpenStrategy = strategy ?? LootBoxOpenStrategy.Default;
        _lastRegisteredItemId = snapshot.LastRegisteredItemId;
        foreach (var item in snapshot.Items) _items.Add(item.Id, Item.Restore(context, path, item));

        foreach (var amount in snapshot.StackableItems) _stackableItems.Add(amount.Id, amount);
    }

    /// <summary>
    /// Raised by Grant, not by Play, so that a replay doesn't announce old items again.
    /// </summary>
    public event ItemAddedEvent? OnItemAdded;

    /// <summary>
    /// With several handlers, all run but only the last one's result is used, as with any delegate
    /// that returns a value. Null counts as nothing granted.
    /// </summary>
    public event CustomThingAddsEvent? OnCustomThingsAdds;

    public override IEnumerable<IEventsPlayer> Underlying => _items.Values;

    private ICatalog Catalog => _catalog ?? throw new InvalidOperationException("An inventory that only replays has no catalog.");

    public int this[StackableItemId id] => _stackableItems.TryGetValue(id, out var held) ? held.Amount : 0;

    public static Inventory Empty(
        IOperationContext context, EventPath parentPath, ICatalog? catalog, ILootBoxOpenStrategy? lootBoxOpenStrategy) =>
        Restore(context, parentPath, InventorySnapshot.Empty, catalog, lootBoxOpenStrategy);

    public static Inventory Restore(
        IOperationContext context,
        EventPath parentPath,
        InventorySnapshot snapshot,
        ICatalog? catalog,
        ILootBoxOpenStrategy? lootBoxOpenStrategy) =>
        new(context, parentPath.CombineWith(InventoryPath), snapshot, catalog, lootBoxOpenStrategy);

    public Option<IItem> FindItem(ItemId id) => _items.TryGetValue(id, out var item) ? Option.Some<IItem>(item) : default;

    /// <summary>
    /// A view of the live collection, not a copy as in FindItems: copy it before changing the
    /// inventory in a loop.
    /// </summary>
    public IEnumerable<IItem> FindAllItems() => _items.Values;

    public IEnumerable<IItem> FindItems(Tag tag)
    {
        // The copy lets a caller withdraw items while looping over the result. Items whose
        // blueprint the catalog doesn't know are left out.
        foreach (var item in _items.Values.ToList())
        {
            if (Catalog.FindItemBlueprint(item.BlueprintId).TryGetValue(out var blueprint) && blueprint.HasTag(tag)) yield return item;
        }
    }

    public IEnumerable<StackableItemAmount> FindAllStackableItems() => _stackableItems.Values;

    public IEnumerable<StackableItemAmount> FindStackableItemsByTag(Tag tag)
    {
        foreach (var amount in _stackableItems.Values.ToList())
        {
            if (Catalog.FindStackableItem(amount.Id).TryGetValue(out var stackable) && stackable.HasTag(tag)) yield return amount;
        }
    }

    public IItem BuyItem(
        ItemBlueprintId itemBlueprintId, IWallet wallet, Currency currency, out IReadOnlyCollection<SpentMoney> spentMoney)
    {
        var blueprint = Catalog.GetItemBlueprint(itemBlueprintId);
        // The price is settled before the wallet is touched, so an item that isn't for sale costs
        // nothing.
        var price = blueprint.Prices.FindPriceIn(currency).GetOrThrow(() => new InventoryException(
            "Could not buy item because price is not specified "
            + $"(item_blueprint_id={blueprint.Id},item_blueprint_name={blueprint.Name},currency={currency})"));
        wallet.Withdraw(price, out spentMoney, null);
        return Grant(blueprint.Id, default);
    }

    public IItem GrantItem(ItemBlueprintId itemBlueprintId, bool checkBlueprint)
    {
        // The result is dropped, as the lookup serves only as a check. Without it the grant works
        // with no catalog at all.
        if (checkBlueprint) Catalog.GetItemBlueprint(itemBlueprintId);

        return Grant(itemBlueprintId, default);
    }

    public IItem WithdrawItem(ItemId id)
    {
        // Must come before the event, because Play takes the item out of the collection.
        var item = FindItem(id).GetOrThrow(() => NotFound(id));
        Pass(new ItemRemoved(id));
        return item;
    }

    public void GrantStackableItems(StackableItemId id, int amount)
    {
        EnsureNotNegative(amount);
        if (amount > 0)
        {
            Catalog.GetStackableItem(id);
            // Written as a subtraction because the sum itself could overflow: with 2147483640
            // held, 7 more are accepted and 8 are not.
            Ensure.That(amount <= int.MaxValue - this[id], $"An inventory can't hold {amount} '{id}' more than it has.");
            Pass(new StackableItemsReceived(id, amount));
        }
    }

    public void WithdrawStackableItems(StackableItemId id, int amount)
    {
        EnsureNotNegative(amount);
        // Comes before the event, so a player who has too few loses nothing. Having exactly the
        // amount is enough.
        if (this[id] < amount)
        {
            throw new NexarchException(
                "Error on handle withdraw stackable items operation. "
                + $"Player does not have enough '{id}': {this[id]}/{amount}");
        }

        if (amount > 0) Pass(new StackableItemsSpent(id, amount));
    }

    public LootBoxOpeningResult BuyAndOpenLootBox(
        LootBoxId id,
        IWallet wallet,
        out IReadOnlyCollection<SpentMoney> spentMoney,
        CurrencySource? currencySource,
        IResourceMovementAnalyticsAction? resourceMovement)
    {
        var price = Catalog.GetLootBox(id).Price.GetOrThrow(
            () => new InventoryException($"Could not buy loot box because price is not specified (id={id}"));
        wallet.Withdraw(price, out spentMoney, null);
        // No resolver is passed, so a bought box is opened with the default one, which refuses
        // nothing.
        return OpenLootBox(id, wallet, currencySource, null, resourceMovement);
    }

    public LootBoxOpeningResult OpenLootBox(
        LootBoxId id,
        IWallet wallet,
        CurrencySource? currencySource,
        ILootBoxOpenResolver? resolver,
        IResourceMovementAnalyticsAction? resourceMovement)
    {
        // Only draws; the player has received nothing until the loops below run.
        var blank = _lootBoxOpenStrategy.CreateBlank(Catalog.GetLootBox(id), resolver ?? DefaultLootBoxResolver.Instance);
        var items = new List<IItem>();
        foreach (var opened in blank.Items)
        {
            // Grant doesn't check blueprints itself, so each drawn one is looked up before its
            // item is granted.
            Catalog.GetItemBlueprint(opened.Thing);
            items.Add(Grant(opened.Thing, Option.Some(opened.Source)));
        }

        foreach (var opened in blank.StackableItems) GrantStackableItems(opened.Thing.Id, opened.Thing.Amount);

        foreach (var opened in blank.Money)
            wallet.Grant(opened.Thing.Amount, opened.Thing.Currency, currencySource ?? CurrencySource.Free, resourceMovement);

        var things = new List<object>();
        // Without a handler, custom things add nothing to the result.
        foreach (var opened in blank.Customs) things.AddRange(OnCustomThingsAdds?.Invoke(opened.Thing.Name, opened.Thing.Quantity) ?? []);

        return new LootBoxOpeningResult(
            items, blank.StackableItems.Select(opened => opened.Thing), blank.Money.Select(opened => opened.Thing), things);
    }

    /// <summary>
    /// Applies one event to the state. It must depend on the event and the state alone, since a
    /// replay has no catalog; ids and times therefore come from the event.
    /// </summary>
    public override void Play(IEvent @event)
    {
        switch (@event)
        {
            case ItemGranted granted:
                Ensure.That(!_items.ContainsKey(granted.ItemId), $"Inventory already contains item with id = {granted.ItemId}.");
                var snapshot = new ItemSnapshot(granted.ItemId, granted.ItemBlueprintId, granted.ItemGrantedAt, ReadonlyBundle.Empty);
                _items.Add(granted.ItemId, Item.Restore(Context, Path, snapshot));
                _lastRegisteredItemId = granted.ItemId;
                break;
            case ItemRemoved removed:
                // An unknown id is passed over. A removed item is detached, so that whoever still
                // holds it can't change it.
                if (_items.Remove(removed.Id, out var item)) item.Detach();

                break;
            case StackableItemsReceived received:
                Change(received.Id, received.Amount);
                break;
            case StackableItemsSpent spent:
                Change(spent.Id, -spent.Amount);
                break;
            // Opening a box records its goods as events of their own, so nothing is left to apply
            // here.
            case LootBoxGranted or LootBoxOpened:
                break;
            default:
                throw EventsPlayerExtensions.Unexpected(@event);
        }
    }

    public override InventorySnapshot CreateSnapshot() =>
        new(_lastRegisteredItemId, _items.Values.Select(item => item.CreateSnapshot()), _stackableItems.Values);

    internal static NexarchException NotFound(ItemId id) => new($"Could not find item ({LogEntry.With(id)})");

    private Item Grant(ItemBlueprintId itemBlueprintId, Option<LootBoxThingItem> lootBoxSource)
    {
        var id = _lastRegisteredItemId.Next();
        // Pass must have led to Play by the time it returns, as the next line reads the item that
        // Play added.
        Pass(new ItemGranted(id, itemBlueprintId, Context.CreatedAt));
        var item = _items[id];
        OnItemAdded?.Invoke(item, lootBoxSource);
        return item;
    }

    /// <summary>
    /// The new amount is built first, and its constructor refuses a negative count. Zero removes
    /// the entry: 5 held and 5 spent leaves none, so listings and snapshots hold no empty counts.
    /// </summary>
    private void Change(StackableItemId id, int difference)
    {
        var amount = new StackableItemAmount(id, this[id] + difference);
        if (amount.Amount == 0) _stackableItems.Remove(id);
        else _stackableItems[id] = amount;
    }

    private static void EnsureNotNegative(int amount) => Ensure.That(amount >= 0, $"Amount must be positive: {amount}");
}

/// <summary>Restores an inventory that only replays events.</summary>
public static class InventoryEventsPlayer
{
    /// <summary>
    /// Enough for applying events, reading counts and taking snapshots; whatever asks for the
    /// catalog throws.
    /// </summary>
    public static Inventory Restore(EventPath parentPath, InventorySnapshot snapshot) =>
        Inventory.Restore(NullOperationContext.Instance, parentPath, snapshot, null, null);
}
