/*
 * Describes what can be done with the goods of a live player, and adds two shortcuts and the
 * exception for goods without a price. FindItem answers with an empty option for an unknown id,
 * where GetItem throws, and the second BuyItem only passes on the blueprint's id. The buying
 * methods charge the given wallet and report what was spent through an out parameter.
 */
using Nexarch.Common;
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Domain.Model.StackableItems;
using Nexarch.Domain.Model.Wallets;

namespace Nexarch.Domain.Model.Inventories;

/// <summary>The goods of a live player: single items, and counts of stackable ones.</summary>
public interface IInventory
{
    Option<IItem> FindItem(ItemId id);

    /// <summary>The items whose blueprint has the tag, as they are when the first one is read.</summary>
    IEnumerable<IItem> FindItems(Tag tag);

    IEnumerable<IItem> FindAllItems();

    /// <summary>
    /// The price is taken in the given currency alone; a blueprint without a price in it ends in an
    /// InventoryException.
    /// </summary>
    IItem BuyItem(
        ItemBlueprintId itemBlueprintId, IWallet wallet, Currency currency, out IReadOnlyCollection<SpentMoney> spentMoney);

    /// <summary>
    /// With checkBlueprint false, the blueprint is not looked up in the catalog first.
    /// </summary>
    IItem GrantItem(ItemBlueprintId itemBlueprintId, bool checkBlueprint);

    /// <summary>
    /// Returns the removed item, already detached: read it, but don't change it.
    /// </summary>
    IItem WithdrawItem(ItemId id);

    LootBoxOpeningResult BuyAndOpenLootBox(
        LootBoxId id,
        IWallet wallet,
        out IReadOnlyCollection<SpentMoney> spentMoney,
        CurrencySource? currencySource,
        IResourceMovementAnalyticsAction? resourceMovement);

    /// <summary>
    /// Charges nothing for the box. The wallet is here to receive money found in it.
    /// </summary>
    LootBoxOpeningResult OpenLootBox(
        LootBoxId id,
        IWallet wallet,
        CurrencySource? currencySource,
        ILootBoxOpenResolver? resolver,
        IResourceMovementAnalyticsAction? resourceMovement);

    IEnumerable<StackableItemAmount> FindAllStackableItems();

    IEnumerable<StackableItemAmount> FindStackableItemsByTag(Tag tag);

    /// <summary>How many the player has.</summary>
    int this[StackableItemId id] { get; }

    /// <summary>
    /// Zero does nothing, and a negative amount is refused.
    /// </summary>
    void GrantStackableItems(StackableItemId id, int amount);

    void WithdrawStackableItems(StackableItemId id, int amount);

    InventorySnapshot CreateSnapshot();
}

/// <summary>Shorter ways to use an inventory.</summary>
public static class InventoryCompanion
{
    public static IItem GetItem(this IInventory inventory, ItemId id) =>
        inventory.FindItem(id).GetOrThrow(() => new NexarchException($"Can't find item with id '{id.Value}'"));

    public static IItem BuyItem(
        this IInventory inventory,
        ItemBlueprint blueprint,
        IWallet wallet,
        Currency currency,
        out IReadOnlyCollection<SpentMoney> spentMoney) =>
        inventory.BuyItem(blueprint.Id, wallet, currency, out spentMoney);
}

/// <summary>Something is not for sale.</summary>
public class InventoryException : NexarchException
{
    public InventoryException()
    {
    }

    public InventoryException(string message)
        : base(message)
    {
    }

    public InventoryException(string message, Exception? innerException)
        : base(message, innerException)
    {
    }
}
