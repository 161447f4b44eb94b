/*
 * Answers lookups on a stored inventory from tables built once in the constructor. Both item
 * tables share one ItemUnion per item, so temporary data set on an item found by id is also there
 * when it is found by tag.
 */
using Nexarch.Common;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.StackableItems;

namespace Nexarch.Domain.Model.Inventories;

/// <summary>A stored inventory with the tables that lookups need.</summary>
public sealed class ReadonlyInventory
{
    private readonly InventorySnapshot _inventory;
    private readonly OrderedDictionary<ItemId, ItemUnion> _itemsById = [];
    private readonly ILookup<Tag, ItemUnion> _itemsByTag;
    private readonly ILookup<Tag, StackableItemAmount> _stackableItemsByTag;

    public ReadonlyInventory(InventorySnapshot inventory, ICatalogData catalog)
    {
        _inventory = inventory;
        // Each snapshot is converted to a union here. If an id occurs twice, the later item
        // replaces the earlier one.
        foreach (var item in inventory.Items) _itemsById[item.Id] = item;

        _itemsByTag = ByTag(_itemsById.Values, item => catalog.FindItemBlueprint(item.BlueprintId).Map(blueprint => blueprint.Tags));
        _stackableItemsByTag = ByTag(
            inventory.StackableItems, amount => catalog.FindStackableItem(amount.Id).Map(stackable => stackable.Tags));
    }

    public IEnumerable<StackableItemAmount> StackableItems => _inventory.StackableItems;

    /// <summary>
    /// Searches the list from the start; a stackable that isn't listed counts as 0.
    /// </summary>
    public int this[StackableItemId id] => _inventory.StackableItems.FirstOrDefault(amount => amount.Id == id)?.Amount ?? 0;

    public Option<ItemUnion> FindItem(ItemId id) => _itemsById.TryGetValue(id, out var item) ? Option.Some(item) : default;

    public IEnumerable<ItemUnion> FindItems(Tag tag) => _itemsByTag[tag];

    public IEnumerable<ItemUnion> FindAllItems() => _itemsById.Values;

    public IEnumerable<StackableItemAmount> FindStackableItemsByTag(Tag tag) => _stackableItemsByTag[tag];

    public InventorySnapshot CreateSnapshot() => _inventory;

    /// <summary>
    /// A thing with tags A and B is filed under both, and one unknown to the catalog under none.
    /// Asking a lookup for a missing tag gives an empty sequence.
    /// </summary>
    private static ILookup<Tag, T> ByTag<T>(IEnumerable<T> things, Func<T, Option<IReadOnlyList<Tag>>> tags) => things
        .SelectMany(thing => tags(thing).GetOrElse([])!.Select(tag => (Tag: tag, Thing: thing)))
        .ToLookup(pair => pair.Tag, pair => pair.Thing);
}
