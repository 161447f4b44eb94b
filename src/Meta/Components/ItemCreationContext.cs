namespace Tharn.Meta;

/// <summary>A player's items, sorted once for all creatures that are made of them.</summary>
public sealed class ItemCreationContext
{
    private ItemCreationContext()
    {
    }

    public Dictionary<ItemId, List<ItemUnion>> AbilitySlotByTharn { get; } = [];

    public List<ItemUnion> Unresolved { get; } = [];

    public static ItemCreationContext Create(TharnInventory inventory) => Create(inventory.BackedInventory);

    public static ItemCreationContext Create(InventoryUnion inventory)
    {
        var context = new ItemCreationContext();
        foreach (var item in inventory.FindAllItems())
        {
            if (AbilitySlot.Deconstruct(item, out var tharnId))
            {
                AddItem(context.AbilitySlotByTharn, tharnId, item);
            }
            else
            {
                context.Unresolved.Add(item);
            }
        }

        return context;
    }

    public static void AddItem(Dictionary<ItemId, List<ItemUnion>> map, ItemId tharnId, ItemUnion item)
    {
        if (!map.TryGetValue(tharnId, out var items))
        {
            map.Add(tharnId, items = []);
        }

        items.Add(item);
    }
}
