/*
 * Walks an inventory once and files its items under the ids by which creatures look for them.
 * Create is the way in: it tests an item first as an ability and then as a slot, and a slot gives
 * both its creature and the ability installed in it. The result shows the inventory at that
 * moment, and an item granted later is not added by itself.
 */
namespace Tharn.Meta;

/// <summary>A player's items, sorted once for all creatures that are made of them.</summary>
public sealed class ItemCreationContext
{
    private ItemCreationContext()
    {
    }

    public Dictionary<ItemId, List<ItemUnion>> AbilitySlotByTharn { get; } = [];

    /// <summary>Whosever they are.</summary>
    public List<ItemUnion> Abilities { get; } = [];

    /// <summary>From each installed ability to the creature whose slot holds it.</summary>
    public Dictionary<ItemId, ItemId> TharnByAbility { get; } = [];

    public static ItemCreationContext Create(TharnInventory inventory) => Create(inventory.BackedInventory);

    public static ItemCreationContext Create(InventoryUnion inventory)
    {
        var context = new ItemCreationContext();
        foreach (var item in inventory.FindAllItems())
        {
            if (Entity.IsItemOfType(item, Ability.ItemType))
            {
                context.Abilities.Add(item);
            }
            else if (AbilitySlot.Deconstruct(item, out var tharnId))
            {
                AddItem(context.AbilitySlotByTharn, tharnId, item);
                // An empty slot stays listed but adds no entry here. If two slots name the same
                // ability, the later one wins.
                if (item.Attributes.GetIntOptional(AbilitySlot.InstalledAbilityAttr).TryGetValue(out var ability))
                    context.TharnByAbility[ItemId.ValueOf(ability)] = tharnId;
            }
        }

        return context;
    }

    public static void AddItem(Dictionary<ItemId, List<ItemUnion>> map, ItemId tharnId, ItemUnion item)
    {
        // The list is made with a creature's first item, so a creature without slots has no key at
        // all.
        if (!map.TryGetValue(tharnId, out var items)) map.Add(tharnId, items = []);

        items.Add(item);
    }
}
