/*
 * Reads weapons from the catalog and indexes them by blueprint id. Collect lets the catalog build
 * the descriptions, then wraps them in the collection.
 */
namespace Tharn.Meta;

/// <summary>A weapon that creatures can carry.</summary>
[Tags("weapon")]
public sealed class WeaponDescription
{
    /// <summary>
    /// The initialisers name no blueprint themselves, so they depend on the one being parsed when
    /// the object is created.
    /// </summary>
    public readonly ItemBlueprintId Id = Attributes.Custom(blueprint => blueprint.Id);
    public readonly int ViewOrder = Attributes.Int("ui/order");
    public readonly int FrameDbId = Attributes.Int("frame_db_id");

    public static Validated<WeaponDescriptionCollection> Collect(ICatalog catalog) =>
        catalog.Collect<WeaponDescription>().Map(weapons => new WeaponDescriptionCollection(weapons));
}

/// <summary>The weapons of a catalog.</summary>
public sealed class WeaponDescriptionCollection(IEnumerable<WeaponDescription> weapons)
    : DescriptionIndex<ItemBlueprintId, WeaponDescription>(weapons, weapon => weapon.Id, "weapons")
{
    protected override string NotFound(ItemBlueprintId id) => $"Weapon not found (weapon_id={id})";
}
