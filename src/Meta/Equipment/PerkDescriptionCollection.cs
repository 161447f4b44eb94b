namespace Tharn.Meta;

/// <summary>The perks of a catalog.</summary>
public sealed class PerkDescriptionCollection(IEnumerable<PerkDescription> perks)
    : DescriptionIndex<PerkType, PerkDescription>(perks, perk => perk.PerkType, "perk")
{
    public static Validated<PerkDescriptionCollection> LoadFrom(ICatalog catalog)
    {
        var perks = catalog.FindItemBlueprints("perk")
            .Where(blueprint => blueprint.Id.Value.EndsWith(CatalogProgressionsFactory.BaseBlueprintSuffix, StringComparison.Ordinal))
            .Select(blueprint => blueprint.Id.Value[..^CatalogProgressionsFactory.BaseBlueprintSuffix.Length])
            .Select(name => PerkDescription.Create(catalog, PerkType.ValueOf(name)));
        return perks.All().Map(all => new PerkDescriptionCollection(all));
    }

    protected override string NotFound(PerkType type) => $"Perk not found (perk_type={type})";
}
