namespace Tharn.Meta;

/// <summary>Tells where the old levels of a reshaped line of levels lead.</summary>
public sealed record TharnLevelsMigrationConfig(
    IReadOnlyDictionary<(TharnBalancePrefix Prefix, int OldLevel), TharnBalance> NewBalanceByOldLevel)
{
    public static readonly Tag MigrationTag = "migration_THARN5316";

    /// <summary>Each item with the tag is one old level; its name is the creature's line.</summary>
    public static Validated<TharnLevelsMigrationConfig> LoadFrom(
        ICatalog catalog, TharnBlueprintCollection tharns, Tag migrationTag, bool checkToEmpty)
    {
        var rows = catalog.FindItemBlueprints(migrationTag);
        if (checkToEmpty && rows.Count == 0)
        {
            return Validated.Fail<TharnLevelsMigrationConfig>(
                "catalog", $"There are no tharn level migrations, migrationTag = {migrationTag}");
        }

        return rows.ReadAll(row => CreateRow(tharns, row)).Map(entries =>
        {
            var balances = new Dictionary<(TharnBalancePrefix, int), TharnBalance>();
            foreach (var (prefix, oldLevel, balance) in entries) balances[(prefix, oldLevel)] = balance;

            return new TharnLevelsMigrationConfig(balances);
        });
    }

    public static Validated<(int OldLevel, TharnBalance Balance)> CreateMigrationEntry(
        TharnBlueprintCollection tharns, IErrorLocation location, TharnBalancePrefix balancePrefix, int oldLevel, int newLevel) =>
        !tharns.Find(balancePrefix).TryGetValue(out var blueprint)
            ? Validated.Fail<(int, TharnBalance)>("Name", $"Tharn with balance prefix '{balancePrefix}' does not exist", location)
            : blueprint.Progression.FindBalanceFor(newLevel).TryGetValue(out var balance)
                ? Validated.Success((oldLevel, balance))
                : Validated.Fail<(int, TharnBalance)>(
                    "new_level", $"Tharn balance with level '{newLevel}' and prefix {balancePrefix} does not exist", location);

    private static Validated<(TharnBalancePrefix Prefix, int OldLevel, TharnBalance Balance)> CreateRow(
        TharnBlueprintCollection tharns, ItemBlueprint row)
    {
        var prefix = new TharnBalancePrefix(row.Name);
        return Validated.From(
                Validate.ShouldHasIntAttr(row, "old_level"), Validate.ShouldHasIntAttr(row, "new_level"),
                (oldLevel, newLevel) => (oldLevel, newLevel))
            .FlatMap(levels => CreateMigrationEntry(tharns, row, prefix, levels.oldLevel, levels.newLevel))
            .Map(entry => (prefix, entry.OldLevel, entry.Balance));
    }
}
