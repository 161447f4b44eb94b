/*
 * Decides for Offer.Buy whether each part of an offer is still of use to the player. Buy asks
 * about all parts before it takes the price, and a single false turns the whole purchase into
 * compensation in hard currency. Nothing is changed here; the answers come from the inventory and
 * the battle pass as they stand at the given time.
 */
namespace Tharn.Meta;

/// <summary>Tells whether a player still has use for a part of an offer. What equips a creature of the same offer always has.</summary>
internal sealed class MayReceiveContentVisitor(
    OfferContent content, TharnInventory inventory, IBattlepassManager battlepassManager, DateTimeOffset now)
    : IContentPartVisitor<bool>
{
    public bool Visit(ITharnContentPart part) => inventory.CountTharnsWithType(part.Tharn.BalancePrefix) < part.Tharn.MaxCount;

    public bool Visit(IMoneyContentPart part) => true;

    /// <summary>
    /// With two creatures of the kind and one such detail, 1 &lt; 2 makes it useful; with two
    /// details it is useful only if the offer brings such a creature.
    /// </summary>
    public bool Visit(IWeaponDetailContentPart part) => IsLacking(part, inventory.DetailsCountOf(part.Detail));

    public bool Visit(IArmorDetailContentPart part) => IsLacking(part, inventory.DetailsCountOf(part.Detail));

    /// <summary>
    /// Locked abilities don't count as owned, and an id met on several creatures counts once.
    /// </summary>
    public bool Visit(IAbilityContentPart part) => IsLacking(part, inventory.FindAllTharn()
        .Where(tharn => tharn.BalancePrefix.Equals(part.Tharn.BalancePrefix))
        .SelectMany(tharn => tharn.Abilities)
        .Where(ability => ability.Type.Equals(part.Ability.Type) && ability.Lock.IsUnlocked)
        .Select(ability => ability.Id)
        .Distinct()
        .Count());

    public bool Visit(IPremiumContentPart part) => true;

    public bool Visit(IBattlepassPremiumContentPart part) =>
        battlepassManager.Battlepass.Map(battlepass => battlepass.HasUseForPremium(now)).GetOrElse(false);

    public bool Visit(IBattlepassPointsContentPart part) =>
        battlepassManager.Battlepass.Map(battlepass => battlepass.IsActive(now) && !battlepass.IsLastLevelReached).GetOrElse(false);

    /// <summary>There is a creature left that has none of it.</summary>
    private bool IsLacking(ITharnEquipContentPart part, int owned) =>
        owned < inventory.CountTharnsWithType(part.Tharn.BalancePrefix) || content.FindTharn(part.Tharn.BalancePrefix).IsExists;
}
