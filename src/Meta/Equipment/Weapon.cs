/*
 * Ties a weapon item to the creature it belongs to: the base entity takes the description's id,
 * and the added component takes the creature's id.
 */
namespace Tharn.Meta;

/// <summary>A weapon that a player holds for one creature.</summary>
public sealed class Weapon : Entity<Weapon>, IPartOfTharn
{
    public const string ItemType = "weapon";

    public Weapon(ITharnCatalog catalog, TharnInventory inventory, Option<ItemUnion> item, WeaponDescription description, Tharn tharn)
        : base(ItemType, description.Id, item, catalog, inventory) =>
        Tharn = AddComponent(new PartOfTharnComponent<Weapon>(this, tharn.Id));

    public IPartOfTharnComponent Tharn { get; }
}
