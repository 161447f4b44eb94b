/*
 * Turns the catalog items under one tag into a checked list of reward parts, or into a list of
 * errors. Create sorts the items, hands them one by one to a ContentPartReader, and then applies
 * the rules that need more than one part: a single creature, and equipment that fits it. A failed
 * item doesn't stop the loop, so one run reports the errors of the whole reward. The reader shares
 * the constants and ParseIntAttribute.
 */
namespace Tharn.Meta;

/// <summary>
/// Reads a reward: all catalog items that carry its tag, each of which says by category, thing and quantity what one part gives.
/// Creatures come first, so that what equips them finds them.
/// </summary>
public static class ContentParser
{
    public static readonly BundlePath CategoryAttr = "category";
    public static readonly BundlePath ThingAttr = "thing";
    public static readonly BundlePath QuantityAttr = "quantity";

    /// <summary>
    /// Lower case matters here: the reader lowers an item's category before it compares, so
    /// "Currency" matches this. The names are const because switches use them as patterns.
    /// </summary>
    public const string CurrencyCategory = "currency";
    public const string TharnCategory = "tharn";
    public const string ItemCategory = "item";
    public const string WeaponCategory = "weapon";
    public const string ArmorCategory = "armor";
    public const string PerkCategory = "perk";
    public const string WeaponDetailCategory = "weapon_detail";
    public const string ArmorDetailCategory = "armor_detail";
    public const string AbilityCategory = "ability";
    public const string PremiumCategory = "premium";
    public const string BattlepassCategory = "battlepass";
    public const string BattlepassThing = "bp_premium";
    public const string BattlepassPointsThing = "points";
    public const char ThingsDelimiter = '/';

    public static Validated<IReadOnlyCollection<IContentPart>> Create(
        ICatalogData catalog,
        IContentPartFactory partFactory,
        Tag tag,
        TharnBlueprintCollection tharns,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails,
        IReadOnlyCollection<PremiumBlueprint> premiums)
    {
        var property = $"Content '{tag}'";
        var reader = new ContentPartReader(partFactory, tharns, weaponDetails, armorDetails, premiums);
        var errors = new List<ValidationError>();
        var parts = new List<IContentPart>();
        // OrderBy is stable, so items of equal priority stay in the order in which the catalog
        // gave them.
        foreach (var item in catalog.FindItemBlueprints(tag).OrderBy(GetPartPriority))
        {
            var part = reader.Read(item);
            if (part.IsFail)
            {
                errors.AddRange(part.Errors);
                continue;
            }

            // Runs before the part is added, so a creature isn't counted against itself: one
            // passes, and three give two errors.
            if (part.Value is ITharnContentPart && parts.Exists(earlier => earlier is ITharnContentPart))
                errors.Add(new ValidationError(property, "Should have single tharn."));

            parts.Add(part.Value);
        }

        // Equipment is held against the creature of this reward if there is one. Without one the
        // set is empty and the check is left out, as a reward may be equipment alone.
        var given = parts.OfType<ITharnContentPart>().Select(part => part.Tharn.BalancePrefix).ToHashSet();
        if (given.Count > 0)
        {
            errors.AddRange(parts.OfType<ITharnEquipContentPart>()
                .Where(part => !given.Contains(part.Tharn.BalancePrefix))
                .Select(_ => new ValidationError(property, "There are tharns in content, but them does not correspond to equip")));
        }

        if (errors.Count > 0) return Validated.Fail<IReadOnlyCollection<IContentPart>>(errors);

        // A tag that no item carries gets here without errors, and is a failure too.
        return parts.Count > 0
            ? Validated.Success<IReadOnlyCollection<IContentPart>>(parts)
            : Validated.Fail<IReadOnlyCollection<IContentPart>>(property, "Is empty.");
    }

    internal static string ErrorFor(object id) => $"Content part '{id}'";

    /// <summary>Looks for "name=5" among the segments from the offset on; others are not for us.</summary>
    internal static Validated<int> ParseIntAttribute(string propertyName, string[] segments, int offset, string name, int defaultValue)
    {
        foreach (var segment in segments.Skip(offset))
        {
            var pieces = segment.Split('=');
            if (pieces[0].EqualsIgnoreCase(name))
            {
                // With the name "lvl", "lvl=5" gives 5, while "lvl" and "lvl=5=6" fail instead of
                // falling back to the default. The first segment with the name decides.
                return pieces.Length == 2 && int.TryParse(pieces[1], out var value)
                    ? Validated.Success(value)
                    : Validated.Fail<int>(propertyName, $"Can't parse int attribute: '{segment}'");
            }
        }

        return Validated.Success(defaultValue);
    }

    /// <summary>
    /// An item without a category goes to the last group.
    /// </summary>
    private static int GetPartPriority(ItemBlueprint item) =>
        item.Attributes.GetOptional(CategoryAttr).Map(category => category.AsObject()).GetOrElse(null) switch
        {
            TharnCategory or ItemCategory => 1,
            WeaponCategory => 2,
            _ => int.MaxValue,
        };
}
