/*
 * Ties an armour item to the creature it belongs to: the base entity takes the blueprint's id, and
 * the added component takes the creature's id.
 */
namespace Tharn.Meta;

/// <summary>An armour that a player holds for one creature.</summary>
public sealed class Armor : Entity<Armor>, IPartOfTharn
{
    public const string ItemType = "armor";

    public Armor(Option<ItemUnion> item, ITharnCatalog catalog, TharnInventory inventory, ArmorBlueprint blueprint, Tharn tharn)
        : base(ItemType, blueprint.Id, item, catalog, inventory) =>
        Tharn = AddComponent(new PartOfTharnComponent<Armor>(this, tharn.Id));

    public IPartOfTharnComponent Tharn { get; }
}
