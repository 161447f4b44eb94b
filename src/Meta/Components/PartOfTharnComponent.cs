namespace Tharn.Meta;

/// <summary>Tells which creature a thing belongs to.</summary>
public interface IPartOfTharnComponent
{
    ItemId Id { get; }
}

/// <summary>A thing that belongs to one creature.</summary>
public interface IPartOfTharn
{
    IPartOfTharnComponent Tharn { get; }
}

/// <summary>Reads items that may belong to a creature.</summary>
public static class PartOfTharnComponent
{
    public static readonly BundlePath TharnAttr = "tharn";

    public static bool Deconstruct(ItemUnion item, out ItemId tharnId)
    {
        var id = item.Attributes.GetIntOptional(TharnAttr);
        tharnId = id.IsExists ? ItemId.ValueOf(id.Value) : ItemId.Zero;
        return id.IsExists;
    }
}

/// <summary>Keeps the creature's item id in the thing's item.</summary>
public sealed class PartOfTharnComponent<TEntity>(TEntity entity, ItemId tharnId) : ComponentBase<TEntity>(entity), IPartOfTharnComponent
    where TEntity : Entity<TEntity>
{
    public ItemId Id { get; } = tharnId;

    public override void InitNewItem(ITharnCatalog catalog, TharnInventory inventory, ItemUnion item) =>
        item.Attributes.Set(PartOfTharnComponent.TharnAttr, Id.Value);
}
