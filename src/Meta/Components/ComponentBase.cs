namespace Tharn.Meta;

/// <summary>Base of the components: it reaches the entity's item.</summary>
public abstract class ComponentBase<TEntity>(TEntity entity) : IComponent
    where TEntity : Entity<TEntity>
{
    public Option<ItemUnion> Readonly => Entity.Readonly;

    public ItemUnion Mutable => Entity.Mutable;

    protected TEntity Entity { get; } = entity;

    public virtual void InitNewItem(ITharnCatalog catalog, TharnInventory inventory, ItemUnion item)
    {
    }

    /// <summary>A mark of the item; without an item or a mark, false.</summary>
    public bool IsMarked(BundlePath path) => Readonly.TryGetValue(out var item) && item.Attributes.GetBool(path, false);
}
