/*
 * Reads the catalog rows that say which creature replaces which old starting one, and keeps the
 * pairs one to one. From needs at least one row and hands each to ValidatedEntry, which judges a
 * row by itself; From then compares it with the entries accepted before. Errors gather in the
 * protector, so one bad row doesn't stop the others from being checked.
 */
namespace Tharn.Meta;

/// <summary>Which creature takes the place of an old starting one.</summary>
public sealed record V3MigrationConfig(IReadOnlyDictionary<ItemBlueprintId, ItemBlueprintId> Entries)
{
    public static readonly Tag MigrationTag = "migration_THARN6790";
    public static readonly BundlePath OldTharnAttr = "old_tharn_id";
    public static readonly BundlePath NewTharnAttr = "new_tharn_id";

    private static readonly string BothAttrs = $"{NewTharnAttr}/{OldTharnAttr}";

    public static Validated<V3MigrationConfig> From(ICatalog catalog, TharnBlueprintCollection tharns)
    {
        var rows = catalog.FindItemBlueprints(MigrationTag);
        if (rows.Count == 0)
        {
            return Validated.Fail<V3MigrationConfig>(
                "catalog", $"There are no initial creatures migrations. An item with the tag '{MigrationTag}' is needed.");
        }

        return Protected.Result(protector =>
        {
            var entries = new Dictionary<ItemBlueprintId, ItemBlueprintId>();
            foreach (var row in rows)
            {
                // A row that failed leaves its errors with the protector and gives no pair of ids,
                // so it is passed over.
                if (protector.Strip(ValidatedEntry(row, tharns)) is not { Old: { } oldId, New: { } newId }) continue;

                // Both sides must be unique: after A to B, a row A to C is refused for its old id
                // and a row D to B for its new one. The first row keeps its place.
                if (entries.ContainsKey(oldId))
                    protector.Errors.Add(new ValidationError(OldTharnAttr.Value, $"Duplicate tharn id '{oldId}'", row));
                else if (entries.ContainsValue(newId))
                    protector.Errors.Add(new ValidationError(NewTharnAttr.Value, $"Duplicate tharn id '{newId}'", row));
                else entries.Add(oldId, newId);
            }

            return new V3MigrationConfig(entries);
        });
    }

    public static Validated<(ItemBlueprintId Old, ItemBlueprintId New)> ValidatedEntry(
        ItemBlueprint entryBlueprint, TharnBlueprintCollection tharns)
    {
        // Check returns a Validated of its own, so the combined result is nested until Flat makes
        // one of it.
        return Validated.From(
            Validate.ShouldHasStringAttr(entryBlueprint, OldTharnAttr).Map(ItemBlueprintId.ValueOf),
            Validate.ShouldHasStringAttr(entryBlueprint, NewTharnAttr).Map(ItemBlueprintId.ValueOf),
            Check).Flat();

        Validated<(ItemBlueprintId, ItemBlueprintId)> Check(ItemBlueprintId oldId, ItemBlueprintId newId)
        {
            // The checks run in this order and the first that fails gives the only error of Check;
            // the last one needs both creatures found.
            if (oldId == newId) return Fail(BothAttrs, "Values must be different");

            // The comparison is ordinal, so an id ending in '_Initial' is refused.
            if (!oldId.Value.EndsWith("_initial", StringComparison.Ordinal))
                return Fail(OldTharnAttr.Value, "Migrated tharn id must be ended with '_initial'");

            if (!tharns.Find(oldId).TryGetValue(out var oldTharn)) return Fail(OldTharnAttr.Value, $"Tharn not exists '{oldId}'");

            if (!tharns.Find(newId).TryGetValue(out var newTharn)) return Fail(NewTharnAttr.Value, $"Tharn not exists '{newId}'");

            return oldTharn.BalancePrefix.Equals(newTharn.BalancePrefix)
                ? Validated.Success((oldId, newId))
                : Fail(
                    BothAttrs,
                    $"Both tharns must have the same base balance, but they have: {oldTharn.BalancePrefix}, {newTharn.BalancePrefix}");
        }

        Validated<(ItemBlueprintId, ItemBlueprintId)> Fail(string property, string message) =>
            Validated.Fail<(ItemBlueprintId, ItemBlueprintId)>(property, message, entryBlueprint);
    }
}
