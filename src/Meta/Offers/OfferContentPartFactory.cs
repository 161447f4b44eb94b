/*
 * Builds the parts of an offer for ContentParser, which gets this factory from OfferContent.Create
 * and calls it through the general interface. Each method only chooses the part's class; Place
 * does the common work of reading the place from the same catalog item.
 */
namespace Tharn.Meta;

/// <summary>Makes parts that know their place on the store's card.</summary>
public sealed class OfferContentPartFactory : IContentPartFactory
{
    /// <summary>
    /// The interface is named as the type argument so that the lambda's concrete part converts to
    /// it; otherwise the result would be a Validated of the concrete class.
    /// </summary>
    public Validated<IMoneyContentPart> CreateMoneyPart(ItemBlueprint item, Money money) =>
        Place<IMoneyContentPart>(item, place => new OfferMoneyContentPart(place, money));

    public Validated<ITharnContentPart> CreateTharnPart(ItemBlueprint item, TharnBlueprint tharn, int level) =>
        Place<ITharnContentPart>(item, place => new OfferTharnContentPart(place, tharn, level));

    public Validated<IWeaponDetailContentPart> CreateWeaponDetailPart(
        ItemBlueprint item, TharnBlueprint tharn, WeaponDetailBlueprint detail) =>
        Place<IWeaponDetailContentPart>(item, place => new OfferWeaponDetailContentPart(place, tharn, detail));

    public Validated<IArmorDetailContentPart> CreateArmorDetailPart(
        ItemBlueprint item, TharnBlueprint tharn, ArmorDetailBlueprint detail) =>
        Place<IArmorDetailContentPart>(item, place => new OfferArmorDetailContentPart(place, tharn, detail));

    /// <summary>
    /// The slot number is optional and is handed on as it is, without a default.
    /// </summary>
    public Validated<IAbilityContentPart> CreateAbilityPart(
        ItemBlueprint item, TharnBlueprint tharn, AbilityDescription ability, Option<int> slotNumber) =>
        Place<IAbilityContentPart>(item, place => new OfferAbilityContentPart(place, tharn, ability, slotNumber));

    public Validated<IPremiumContentPart> CreatePremiumPart(ItemBlueprint item, ProductId productId) =>
        Place<IPremiumContentPart>(item, place => new OfferPremiumContentPart(place, productId));

    public Validated<IBattlepassPremiumContentPart> CreateBattlepassPart(ItemBlueprint item) =>
        Place<IBattlepassPremiumContentPart>(item, place => new OfferBattlepassPremiumContentPart(place));

    public Validated<IBattlepassPointsContentPart> CreateBattlepassPointsPart(ItemBlueprint item, int amount) =>
        Place<IBattlepassPointsContentPart>(item, place => new OfferBattlepassPointsContentPart(place, amount));

    /// <summary>
    /// If the place can't be parsed, Map skips create and passes the errors on, so no part exists
    /// without a valid place.
    /// </summary>
    private static Validated<T> Place<T>(ItemBlueprint item, Func<OfferContentPlace, T> create) =>
        Parsers.Parse<OfferContentPlace>(item).Map(create);
}
