/*
 * Holds the parts of an offer, read from the catalog items under a tag. Offer.Buy grants them in
 * this order, except that creatures go first.
 */
namespace Tharn.Meta;

/// <summary>What an offer gives, in the order of granting.</summary>
public sealed record OfferContent(IReadOnlyCollection<IOfferContentPart> Parts)
{
    /// <summary>
    /// The cast relies on OfferContentPartFactory, whose parts must implement IOfferContentPart;
    /// another kind would throw here.
    /// </summary>
    public static Validated<OfferContent> Create(
        ICatalogData catalog,
        Tag tag,
        TharnBlueprintCollection tharns,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails,
        IReadOnlyCollection<PremiumBlueprint> premiums) =>
        ContentParser.Create(catalog, new OfferContentPartFactory(), tag, tharns, weaponDetails, armorDetails, premiums)
            .Map(parts => new OfferContent([.. parts.Cast<IOfferContentPart>()]));

    /// <summary>
    /// Gives the first match if several parts hold the same kind of creature.
    /// </summary>
    public Option<OfferTharnContentPart> FindTharn(TharnBalancePrefix balancePrefix) =>
        Parts.OfType<OfferTharnContentPart>().FirstOrDefault(part => part.Tharn.BalancePrefix.Equals(balancePrefix)).AsOption();

    public bool HasBattlePassOrPoints() => Parts.Any(part => part is OfferBattlepassPremiumContentPart or OfferBattlepassPointsContentPart);
}
