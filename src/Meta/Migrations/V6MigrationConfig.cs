/*
 * Sorts the catalog rows that carry the migration tag into four compensation tables, by the
 * category that each row names. From first reads a row's attributes together, then lets a switch
 * pick the table and check that the thing is known; whatever no case accepts goes to Refuse, which
 * words the error. Errors gather in the protector while the remaining rows are still read. A
 * catalog without such rows gives four empty tables and no error, unlike
 * V2TokenPerksRemoveMigrationConfig and V3MigrationConfig, which fail then.
 */
namespace Tharn.Meta;

/// <summary>What players get for weapons, armours, perks and gems that were taken out of the game.</summary>
public sealed record V6MigrationConfig(
    IReadOnlyDictionary<ItemBlueprintId, Money> WeaponCompensation,
    IReadOnlyDictionary<ItemBlueprintId, Money> ArmorCompensation,
    IReadOnlyDictionary<PerkType, V6MigrationConfig.CompensationWithCoefficient> PerkCompensation,
    IReadOnlyDictionary<PerkGemKind, V6MigrationConfig.CompensationWithCoefficient> GemCompensation)
{
    /// <summary>
    /// The category names must stay in lower case, because From lowers a row's category before it
    /// compares them.
    /// </summary>
    public const string WeaponCategory = "weapon";
    public const string ArmorCategory = "armor";
    public const string PerkCategory = "perk";
    public const string GemCategory = "gem";

    public static readonly Tag MigrationTag = "migration_THARN7222";
    public static readonly BundlePath CategoryAttr = "category";
    public static readonly BundlePath ThingAttr = "thing";
    public static readonly BundlePath CurrencyAttr = "compensation/currency";
    public static readonly BundlePath AmountAttr = "compensation/amount";
    public static readonly BundlePath CoefficientAttr = "compensation/level_coefficient";

    public static Validated<V6MigrationConfig> From(
        ICatalog catalog,
        WeaponDescriptionCollection weapons,
        ArmorBlueprintCollection armors,
        PerkDescriptionCollection perks,
        CurrenciesCollection currenciesCollection) => Protected.Result(protector =>
    {
        var byWeapon = new Dictionary<ItemBlueprintId, Money>();
        var byArmor = new Dictionary<ItemBlueprintId, Money>();
        var byPerk = new Dictionary<PerkType, CompensationWithCoefficient>();
        var byGem = new Dictionary<PerkGemKind, CompensationWithCoefficient>();
        foreach (var row in catalog.FindItemBlueprints(MigrationTag))
        {
            // A row needs its category, thing, currency and amount; a coefficient that is left out
            // counts as 0.
            var entry = Validated.From(
                Validate.ShouldHasStringAttr(row, CategoryAttr),
                Validate.ShouldHasStringAttr(row, ThingAttr),
                ObtainCompensation(row, currenciesCollection),
                Validate.ShouldHasOptDoubleAttr(row, CoefficientAttr),
                (category, thing, money, coefficient) => (category, thing, money, coefficient: coefficient.GetOrElse(0)));
            if (entry.IsFail)
            {
                // Strip is called only to hand the row's errors to the protector; its result is of
                // no use here.
                protector.Strip(entry);
                continue;
            }

            var (category, thing, money, coefficient) = entry.Value;
            var id = ItemBlueprintId.ValueOf(thing);
            switch (category.ToLowerInvariant())
            {
                // When the thing isn't found, the guard fails and the row falls to the last case,
                // still with 'weapon' as its category. In each table a later row for the same
                // thing replaces the earlier one. The coefficient isn't kept for weapons and
                // armours.
                case WeaponCategory when weapons.Find(id).IsExists:
                    byWeapon[id] = money;
                    break;
                case ArmorCategory when armors.Find(id).IsExists:
                    byArmor[id] = money;
                    break;
                // The blank test stands first so that PerkType.ValueOf never gets an empty name
                // here.
                case PerkCategory when !string.IsNullOrWhiteSpace(thing) && perks.Find(PerkType.ValueOf(thing)).IsExists:
                    byPerk[PerkType.ValueOf(thing)] = new CompensationWithCoefficient(money, coefficient);
                    break;
                // TryParse also takes any number that fits the enum's type, even one without a
                // name, so IsDefined has to turn those away.
                case GemCategory when Enum.TryParse<PerkGemKind>(thing, ignoreCase: true, out var gem) && Enum.IsDefined(gem):
                    byGem[gem] = new CompensationWithCoefficient(money, coefficient);
                    break;
                // This catches unknown categories as well as known ones whose guard failed; it
                // must stay last, since it matches everything.
                case var other:
                    protector.Errors.Add(Refuse(row, other, thing));
                    break;
            }
        }

        return new V6MigrationConfig(byWeapon, byArmor, byPerk, byGem);
    });

    /// <summary>
    /// Money is made only from a currency that the collection knows and an amount of at least 0: an
    /// amount of 0 passes and -1 is an error on the amount's path.
    /// </summary>
    public static Validated<Money> ObtainCompensation(ItemBlueprint blueprint, CurrenciesCollection currenciesCollection) => Validated.From(
        Validate.ShouldHasStringAttr(blueprint, CurrencyAttr).Map(Currency.ValueOf).FlatMap(currency =>
            currenciesCollection.IsWellKnownCurrency(currency)
                ? Validated.Success(currency)
                : Validated.Fail<Currency>(CurrencyAttr.Value, $"Unknown currency '{currency}'", blueprint)),
        Validate.ShouldHasIntAttr(blueprint, AmountAttr).And(amount => amount >= 0, AmountAttr.Value, "Value must be >= 0", blueprint),
        (currency, amount) => new Money(currency, amount));

    /// <summary>
    /// Expects the lowered category from the switch in From. A known category here means that its
    /// thing was refused, so the error points at the thing; otherwise it points at the category.
    /// </summary>
    private static ValidationError Refuse(ItemBlueprint row, string category, string thing) => category switch
    {
        WeaponCategory => new ValidationError(ThingAttr.Value, $"Weapon not found '{thing}'", row),
        ArmorCategory => new ValidationError(ThingAttr.Value, $"Armor not found '{thing}'", row),
        PerkCategory => new ValidationError(ThingAttr.Value, $"Perk not found '{thing}'", row),
        GemCategory => new ValidationError(
            ThingAttr.Value, $"Unexpected gem '{thing}'. Valid values: {string.Join(",", Enum.GetNames<PerkGemKind>())}", row),
        _ => new ValidationError(CategoryAttr.Value, $"Unknown value '{category}'. Valid values: weapon, armor, perk", row),
    };

    /// <summary>The coefficient counts for each level that the thing had.</summary>
    public sealed record CompensationWithCoefficient(Money Compensation, double Coefficient);
}
