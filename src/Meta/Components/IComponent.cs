namespace Tharn.Meta;

/// <summary>A part of an entity that keeps one group of its item's attributes.</summary>
public interface IComponent
{
    /// <summary>Called once, when the entity gets its item.</summary>
    void InitNewItem(ITharnCatalog catalog, TharnInventory inventory, ItemUnion item);
}
