using Nexarch.Common;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.Schedule;

namespace Nexarch.Domain.Model;

/// <summary>Looks blueprints up in the catalog of the running operation.</summary>
public static class CatalogBoundContextCompanion
{
    public static Option<ItemBlueprint> FindItemBlueprint(this ICatalogBoundContext context, ItemBlueprintId itemBlueprintId) =>
        context.Catalog.FindItemBlueprint(itemBlueprintId);

    public static ItemBlueprint GetItemBlueprint(this ICatalogBoundContext context, ItemBlueprintId itemBlueprintId) =>
        context.FindItemBlueprint(itemBlueprintId)
            .GetOrThrow(() => new CatalogException($"Item blueprint not found (blueprint_id={itemBlueprintId})"));
}

/// <summary>Tells whether a task could be run.</summary>
public static class KnownTasksBoundContextCompanion
{
    public static bool IsKnown(this IKnownTasksBoundContext context, TaskId id) => context.KnownTaskIds.Contains(id);
}
