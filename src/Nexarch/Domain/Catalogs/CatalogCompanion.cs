/*
 * Turns a catalog's optional lookups into ones that throw a CatalogException when the entry is
 * absent. Each extension method calls the matching Find method of the catalog and hands GetOrThrow
 * a lambda that builds the error through Missing.
 */
using Nexarch.Common;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Domain.Model.StackableItems;

namespace Nexarch.Domain.Model.Catalogs;

/// <summary>Lookups of entries that have to be there.</summary>
public static class CatalogCompanion
{
    public static ItemBlueprint GetItemBlueprint(this ICatalog catalog, ItemBlueprintId itemBlueprintId) =>
        catalog.FindItemBlueprint(itemBlueprintId)
            .GetOrThrow(() => Missing(catalog, "item blueprint", "item_blueprint_id", itemBlueprintId));

    /// <summary>
    /// The null check comes before the lookup, so a null id shows up as a bad argument and not as a
    /// loot box missing from the catalog.
    /// </summary>
    public static LootBox GetLootBox(this ICatalog catalog, LootBoxId id) =>
        catalog.FindLootBox(Ensure.NotNull(id, nameof(id))).GetOrThrow(() => Missing(catalog, "loot box", "loot_box_id", id));

    public static StackableItem GetStackableItem(this ICatalog catalog, StackableItemId id) =>
        catalog.FindStackableItem(Ensure.NotNull(id, nameof(id)))
            .GetOrThrow(() => Missing(catalog, "stackable item", "stackable_item_id", id));

    /// <summary>
    /// With a version that prints as 7 and a loot box id that prints as gold, the message ends in
    /// (catalog_version=7,loot_box_id=gold).
    /// </summary>
    private static CatalogException Missing(ICatalog catalog, string what, string idName, object id) =>
        new($"Could not find {what} (catalog_version={catalog.Version},{idName}={id})");
}

/// <summary>The catalog lacks something, or holds something that can't be.</summary>
public class CatalogException : NexarchException
{
    public CatalogException()
    {
    }

    public CatalogException(string message)
        : base(message)
    {
    }

    public CatalogException(string message, Exception? innerException)
        : base(message, innerException)
    {
    }
}
