using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.StackableItems;

namespace Nexarch.Domain.Model.Inventories;

/// <summary>An inventory as it is stored.</summary>
public sealed class InventorySnapshot(
    ItemId lastRegisteredItemId, IEnumerable<ItemSnapshot> items, IEnumerable<StackableItemAmount> stackableItems)
{
    public static readonly InventorySnapshot Empty = new(ItemId.Zero, [], []);

    /// <summary>The next item gets the number after this one, so that numbers of removed items are never given out again.</summary>
    public ItemId LastRegisteredItemId { get; } = lastRegisteredItemId;

    public IReadOnlyCollection<ItemSnapshot> Items { get; } = items.ToList();

    public IReadOnlyCollection<StackableItemAmount> StackableItems { get; } = stackableItems.ToList();

    public override string ToString() =>
        $"LastRegisteredItemId={LastRegisteredItemId},Items={string.Join(",", Items)},StackableItems={string.Join(",", StackableItems)}";
}
