/*
 * Reads armours from the catalog and indexes them by blueprint id. Collect parses each armor
 * blueprint through a local function that remembers the armor_db_id values met so far, and a
 * repeated one fails with its earlier holder named.
 */
namespace Tharn.Meta;

/// <summary>An armour that creatures can wear.</summary>
[Tags("armor")]
public sealed class ArmorBlueprint
{
    private static readonly BundlePath DbIdAttr = "armor_db_id";

    public readonly ItemBlueprintId Id = Attributes.Custom(blueprint => blueprint.Id);
    public readonly int DbId = Attributes.Int(DbIdAttr);
    public readonly int ViewOrder = Attributes.Int("ui/order");

    /// <summary>Two armours can't look the same.</summary>
    public static Validated<ArmorBlueprintCollection> Collect(ICatalog catalog)
    {
        var known = new Dictionary<int, ItemBlueprintId>();
        return catalog.FindItemBlueprints("armor").ReadAll(Create).Map(armors => new ArmorBlueprintCollection(armors));

        Validated<ArmorBlueprint> Create(ItemBlueprint blueprint)
        {
            var armor = Parsers.Parse<ArmorBlueprint>(catalog, blueprint);
            // A failed parse has no value to compare, so it returns before the table is touched.
            if (armor.IsFail) return armor;

            var isTaken = known.TryGetValue(armor.Value.DbId, out var holder);
            // Written only after the lookup, or each armour would be found as its own duplicate.
            known[armor.Value.DbId] = armor.Value.Id;
            return armor.And(_ => !isTaken, DbIdAttr.Value, $"It must be unique among the armors. Duplicate in {holder}", blueprint);
        }
    }
}

/// <summary>The armours of a catalog.</summary>
public sealed class ArmorBlueprintCollection(IEnumerable<ArmorBlueprint> armors)
    : DescriptionIndex<ItemBlueprintId, ArmorBlueprint>(armors, armor => armor.Id, "armors")
{
    protected override string NotFound(ItemBlueprintId id) => $"Armor not found (id={id})";
}
