namespace Tharn.Meta;

/// <summary>What all entities have in common, whatever they are.</summary>
public static class Entity
{
    public static readonly BundlePath ItemTypeAttr = "__item_type";

    public static bool IsItemOfType(ItemUnion item, string itemType) =>
        item.Attributes.GetStringOptional(ItemTypeAttr).TryGetValue(out var type)
        && type.Equals(itemType, StringComparison.OrdinalIgnoreCase);
}

/// <summary>
/// Base of the things that are one item of the player's inventory each, such as an ability. An entity can stand for a thing before the
/// player has the item: it then reads as new, and the first change grants the item.
/// </summary>
public abstract class Entity<TEntity>
    where TEntity : Entity<TEntity>
{
    private readonly List<IComponent> _components = new(3);
    private readonly ItemBlueprintId? _itemBlueprintId;
    private readonly string? _itemType;
    private Option<ItemUnion> _item;

    /// <summary>An entity that may still lack its item.</summary>
    protected Entity(
        string itemType, ItemBlueprintId itemBlueprintId, Option<ItemUnion> item, ITharnCatalog catalog, TharnInventory inventory)
        : this(item, catalog, inventory) =>
        (_itemType, _itemBlueprintId) = (itemType, itemBlueprintId);

    protected Entity(ItemUnion item, ITharnCatalog catalog, TharnInventory inventory)
        : this(Option.Some(item), catalog, inventory)
    {
    }

    private Entity(Option<ItemUnion> item, ITharnCatalog catalog, TharnInventory inventory) =>
        (_item, Catalog, Inventory) = (item, catalog, inventory);

    public Option<ItemId> Id => _item.Map(item => item.Id);

    /// <summary>The item as it is; asking for it grants nothing.</summary>
    public Option<ItemUnion> Readonly => _item;

    /// <summary>The item, which the player gets now if he has none.</summary>
    public ItemUnion Mutable
    {
        get
        {
            if (_item.IsEmpty)
            {
                var item = Inventory.BackedInventory.GrantItem(_itemBlueprintId!, checkBlueprint: true);
                InitItem(item);
                _item = Option.Some(item);
            }

            return _item.Value;
        }
    }

    public ITharnCatalog Catalog { get; }

    public TharnInventory Inventory { get; }

    /// <summary>Components hear in this order when the entity gets its item.</summary>
    public TComponent AddComponent<TComponent>(TComponent component)
        where TComponent : IComponent
    {
        _components.Add(component);
        return component;
    }

    /// <summary>Writes what a new item gets into the item that the entity has.</summary>
    public void ForceInit() => InitItem(_item.GetOrThrow(() =>
        new TharnException($"Can't init {typeof(TEntity).Name}. It's available for non lazy entities only.")));

    /// <summary>Writes an entity's own attributes into its new item.</summary>
    protected virtual void InitNewItem(ITharnCatalog catalog, TharnInventory inventory, ItemUnion item)
    {
    }

    private void InitItem(ItemUnion item)
    {
        if (!string.IsNullOrWhiteSpace(_itemType)) item.Attributes.Set(Entity.ItemTypeAttr, _itemType);

        InitNewItem(Catalog, Inventory, item);
        foreach (var component in _components) component.InitNewItem(Catalog, Inventory, item);
    }
}
