/*
 * Gives rules one way to read an inventory, whether it is a stored snapshot or belongs to a live
 * player. The constructor used decides the side for good: reads branch on IsReadonly, while
 * changes go through Mutable, which is set up with the message for refusing a stored inventory.
 * Items leave as ItemUnion from both sides. Stored ones were wrapped when the ReadonlyInventory
 * was built, and live ones are wrapped on the way out.
 */
using Nexarch.Common;
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Domain.Model.StackableItems;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model.Inventories;

/// <summary>The inventory of a stored or of a live player: read both alike, change only the live one.</summary>
public sealed class InventoryUnion : AggregateUnion<ReadonlyInventory, IInventory>, IInventoryProvider
{
    private const string ReadonlyMessage = "Can't mutate readonly inventory.";

    public InventoryUnion(IInventory inventory)
        : base(Either<ReadonlyInventory, IInventory>.Right(Ensure.NotNull(inventory, nameof(inventory))), ReadonlyMessage)
    {
    }

    /// <summary>
    /// The catalog is needed here only to build the tag tables; a live inventory brings its own.
    /// </summary>
    public InventoryUnion(ICatalogData catalog, InventorySnapshot inventory)
        : base(
            Either<ReadonlyInventory, IInventory>.Left(
                new ReadonlyInventory(Ensure.NotNull(inventory, nameof(inventory)), Ensure.NotNull(catalog, nameof(catalog)))),
            ReadonlyMessage)
    {
    }

    public int this[StackableItemId id] => IsReadonly ? Snapshot[id] : Live[id];

    /// <summary>
    /// The stored side already holds unions. On the live side an Item hands out the one union it
    /// keeps, so repeated lookups give the same object.
    /// </summary>
    public Option<ItemUnion> FindItemById(ItemId id) => IsReadonly ? Snapshot.FindItem(id) : Live.FindItem(id).Map(ItemUnion.Wrap);

    /// <summary>
    /// Throws the same error for an unknown id as withdrawing from a live inventory does.
    /// </summary>
    public ItemUnion GetItemById(ItemId id) => FindItemById(id).GetOrThrow(() => Inventory.NotFound(id));

    /// <summary>
    /// The stored side answers from a table made at construction, the live side searches when the
    /// result is read.
    /// </summary>
    public IEnumerable<ItemUnion> FindItemsByTag(Tag tag) =>
        IsReadonly ? Snapshot.FindItems(tag) : Live.FindItems(tag).Select(ItemUnion.Wrap);

    public IEnumerable<ItemUnion> FindAllItems() => IsReadonly ? Snapshot.FindAllItems() : Live.FindAllItems().Select(ItemUnion.Wrap);

    public IEnumerable<StackableItemAmount> FindAllStackableItems() =>
        IsReadonly ? Snapshot.StackableItems : Live.FindAllStackableItems();

    public IEnumerable<StackableItemAmount> FindStackableItemsByTag(Tag tag) =>
        IsReadonly ? Snapshot.FindStackableItemsByTag(tag) : Live.FindStackableItemsByTag(tag);

    /// <summary>
    /// This and the other changing methods use Mutable instead of Live, so that a stored inventory
    /// is refused with the message above.
    /// </summary>
    public ItemUnion BuyItem(
        ItemBlueprintId itemBlueprintId, IWallet wallet, Currency currency, out IReadOnlyCollection<SpentMoney> spentMoney) =>
        ItemUnion.Wrap(Mutable.BuyItem(itemBlueprintId, wallet, currency, out spentMoney));

    public ItemUnion GrantItem(ItemBlueprintId itemBlueprintId, bool checkBlueprint) =>
        ItemUnion.Wrap(Mutable.GrantItem(itemBlueprintId, checkBlueprint));

    public ItemUnion WithdrawItem(ItemId id) => ItemUnion.Wrap(Mutable.WithdrawItem(id));

    public void GrantStackableItems(StackableItemId id, int amount) => Mutable.GrantStackableItems(id, amount);

    public void WithdrawStackableItems(StackableItemId id, int amount) => Mutable.WithdrawStackableItems(id, amount);

    /// <summary>
    /// Passes no analytics action for the money found; OpenLootBox lets the caller give one.
    /// </summary>
    public LootBoxUnionOpeningResult BuyAndOpenLootBox(
        LootBoxId id, IWallet wallet, out IReadOnlyCollection<SpentMoney> spentMoney, CurrencySource? currencySource) =>
        ToUnion(Mutable.BuyAndOpenLootBox(id, wallet, out spentMoney, currencySource, null));

    public LootBoxUnionOpeningResult OpenLootBox(
        LootBoxId id,
        IWallet wallet,
        CurrencySource? currencySource,
        ILootBoxOpenResolver? resolver,
        IResourceMovementAnalyticsAction? resourceMovement) =>
        ToUnion(Mutable.OpenLootBox(id, wallet, currencySource, resolver, resourceMovement));

    /// <summary>
    /// A stored inventory returns the very snapshot it was made from, a live one builds a new one.
    /// </summary>
    public InventorySnapshot CreateSnapshot() => IsReadonly ? Snapshot.CreateSnapshot() : Live.CreateSnapshot();

    public static LootBoxUnionOpeningResult ToUnion(LootBoxOpeningResult result) =>
        new(result.Items.Select(ItemUnion.Wrap), result.StackableItems, result.Money, result.Things);

    InventoryUnion IInventoryProvider.GetRawInventory() => this;
}
