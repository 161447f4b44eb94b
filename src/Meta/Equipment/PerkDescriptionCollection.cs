/*
 * Indexes perk descriptions by perk type. LoadFrom picks the base blueprints among the perks, cuts
 * the suffix off their ids to get progression names, and builds a description from each.
 */
namespace Tharn.Meta;

/// <summary>The perks of a catalog.</summary>
public sealed class PerkDescriptionCollection(IEnumerable<PerkDescription> perks)
    : DescriptionIndex<PerkType, PerkDescription>(perks, perk => perk.PerkType, "perks")
{
    /// <summary>
    /// Blueprints without the base suffix are skipped, so levels don't become entries of their own.
    /// </summary>
    public static Validated<PerkDescriptionCollection> LoadFrom(ICatalog catalog) =>
        catalog.FindItemBlueprints("perk")
            .Where(blueprint => blueprint.Id.Value.EndsWith(CatalogProgressionsFactory.BaseBlueprintSuffix, StringComparison.Ordinal))
            .Select(blueprint => blueprint.Id.Value[..^CatalogProgressionsFactory.BaseBlueprintSuffix.Length])
            .ReadAll(name => PerkDescription.Create(catalog, PerkType.ValueOf(name)))
            .Map(perks => new PerkDescriptionCollection(perks));

    protected override string NotFound(PerkType type) => $"Perk not found (perk_type={type})";
}
