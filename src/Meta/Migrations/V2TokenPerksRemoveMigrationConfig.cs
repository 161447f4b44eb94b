/*
 * Turns the catalog rows that carry the migration tag into a table from perk type to the money
 * paid for it. LoadFrom fails at once when there are no rows; otherwise it goes through them all
 * and lets the protector gather the errors of each.
 */
namespace Tharn.Meta;

/// <summary>What players get for perks that were taken out of the game.</summary>
public sealed record V2TokenPerksRemoveMigrationConfig(IReadOnlyDictionary<PerkType, Money> MigrationEntries)
{
    public static readonly Tag MigrationTag = "migration_THARN6280";
    public static readonly BundlePath PerkTypeAttr = "PerkType";
    public static readonly BundlePath CurrencyTypeAttr = "CurrencyType";
    public static readonly BundlePath CurrencyAmountAttr = "CurrencyAmount";

    public static Validated<V2TokenPerksRemoveMigrationConfig> LoadFrom(ICatalog catalog, PerkDescriptionCollection perks)
    {
        var rows = catalog.FindItemBlueprints(MigrationTag);
        if (rows.Count == 0)
        {
            return Validated.Fail<V2TokenPerksRemoveMigrationConfig>(
                "catalog", $"There are no token perks migrations. An item with the tag '{MigrationTag}' is needed.");
        }

        return Protected.Result(protector =>
        {
            var entries = new Dictionary<PerkType, Money>();
            foreach (var row in rows)
            {
                // The row has to name a perk that the collection still describes, so the
                // description must outlive the perk's removal from play.
                var perk = Validate.ShouldHasStringAttr(row, PerkTypeAttr).FlatMap(type => perks.GetValidated(PerkType.ValueOf(type), row));
                // A price that is merely absent parses without an error, so it is turned into a
                // failure here.
                var price = PriceUtils.ParseTharnCurrencyPrice(row, row.Attributes, CurrencyAmountAttr, CurrencyTypeAttr)
                    .FlatMap(found => found.TryGetValue(out var value)
                        ? Validated.Success(value)
                        : Validated.Fail<Price>(
                            $"{CurrencyAmountAttr}/{CurrencyTypeAttr}", "Compensation price should be defined for removed perk", row));
                // Only a row with both a perk and a price in a currency makes an entry; a later
                // row for the same perk replaces the earlier one.
                if (protector.Strip(perk) is { } description && protector.Strip(price) is { Currency: not null } compensation)
                    entries[description.PerkType] = new Money(compensation.Currency, compensation.Amount);
            }

            return new V2TokenPerksRemoveMigrationConfig(entries);
        });
    }
}
