/*
 * Separates reading a reward from choosing the classes of its parts. ContentPartReader calls one
 * method per item once its own checks have passed, with the blueprints it has resolved, and passes
 * the item along for further attributes. A factory may still refuse by returning a failure, which
 * ContentParser adds to its errors; an exception ends up there as well. DefaultContentPartFactory
 * takes the arguments as they are.
 */
namespace Tharn.Meta;

/// <summary>
/// Makes the parts that <see cref="ContentParser"/> read, so that its caller can add what else a part's catalog item says.
/// </summary>
public interface IContentPartFactory
{
    /// <summary>
    /// The amount is above zero and the currency is known by the time the reader calls this.
    /// </summary>
    Validated<IMoneyContentPart> CreateMoneyPart(ItemBlueprint item, Money money);

    /// <summary>
    /// ContentParser compares equipment with the Tharn of the part returned, so that has to be the
    /// creature passed in for the check to hold.
    /// </summary>
    Validated<ITharnContentPart> CreateTharnPart(ItemBlueprint item, TharnBlueprint tharn, int level);

    Validated<IWeaponDetailContentPart> CreateWeaponDetailPart(ItemBlueprint item, TharnBlueprint tharn, WeaponDetailBlueprint detail);

    Validated<IArmorDetailContentPart> CreateArmorDetailPart(ItemBlueprint item, TharnBlueprint tharn, ArmorDetailBlueprint detail);

    /// <summary>
    /// The slotNumber is empty when the item names no slot; otherwise it is at least 2 and at most
    /// the creature's highest slot that isn't still to come.
    /// </summary>
    Validated<IAbilityContentPart> CreateAbilityPart(
        ItemBlueprint item, TharnBlueprint tharn, AbilityDescription ability, Option<int> slotNumber);

    Validated<IPremiumContentPart> CreatePremiumPart(ItemBlueprint item, ProductId productId);

    Validated<IBattlepassPremiumContentPart> CreateBattlepassPart(ItemBlueprint item);

    Validated<IBattlepassPointsContentPart> CreateBattlepassPointsPart(ItemBlueprint item, int amount);
}

/// <summary>Adds nothing.</summary>
public sealed class DefaultContentPartFactory : IContentPartFactory
{
    /// <summary>
    /// The item is left unread in this class, and its methods return success.
    /// </summary>
    public Validated<IMoneyContentPart> CreateMoneyPart(ItemBlueprint item, Money money) =>
        Validated.Success<IMoneyContentPart>(new DefaultMoneyContentPart(money));

    public Validated<ITharnContentPart> CreateTharnPart(ItemBlueprint item, TharnBlueprint tharn, int level) =>
        Validated.Success<ITharnContentPart>(new DefaultTharnContentPart(tharn, level));

    public Validated<IWeaponDetailContentPart> CreateWeaponDetailPart(
        ItemBlueprint item, TharnBlueprint tharn, WeaponDetailBlueprint detail) =>
        Validated.Success<IWeaponDetailContentPart>(new DefaultWeaponDetailContentPart(tharn, detail));

    public Validated<IArmorDetailContentPart> CreateArmorDetailPart(
        ItemBlueprint item, TharnBlueprint tharn, ArmorDetailBlueprint detail) =>
        Validated.Success<IArmorDetailContentPart>(new DefaultArmorDetailContentPart(tharn, detail));

    public Validated<IAbilityContentPart> CreateAbilityPart(
        ItemBlueprint item, TharnBlueprint tharn, AbilityDescription ability, Option<int> slotNumber) =>
        Validated.Success<IAbilityContentPart>(new DefaultAbilityContentPart(tharn, ability, slotNumber));

    public Validated<IPremiumContentPart> CreatePremiumPart(ItemBlueprint item, ProductId productId) =>
        Validated.Success<IPremiumContentPart>(new DefaultPremiumContentPart(productId));

    public Validated<IBattlepassPremiumContentPart> CreateBattlepassPart(ItemBlueprint item) =>
        Validated.Success<IBattlepassPremiumContentPart>(new DefaultBattlepassPremiumContentPart());

    public Validated<IBattlepassPointsContentPart> CreateBattlepassPointsPart(ItemBlueprint item, int amount) =>
        Validated.Success<IBattlepassPointsContentPart>(new DefaultBattlepassPointsContentPart(amount));
}
