/*
 * Hands a reward to a player: its parts go to the wallet, the inventory, the profile or the battle
 * pass, and analytics hears of them. Parts have to be visited in the order that ContentParser
 * gives, because a creature is remembered in _justReceivedTharn for the details and abilities
 * after it. The field is never cleared, so an instance serves one reward; in a second one,
 * equipment could land on the first one's creature.
 */
namespace Tharn.Meta;

/// <summary>Gives a player one reward, part by part. Equipment goes to the creature that came before it in the same reward.</summary>
public class DefaultReceiveContentVisitor(
    DateTimeOffset now,
    TharnWallet wallet,
    ITharnCatalog catalog,
    TharnProfile profile,
    TharnInventory inventory,
    IBattlepassManager battlepassManager,
    IContentSource contentSource,
    TharnAnalyticsTransaction transaction,
    ITharnAnalytics analytics) : IContentPartVisitor<object?>
{
    /// <summary>
    /// Empty until a creature part is visited, which tells abilities for a new creature from those
    /// for one already owned.
    /// </summary>
    private Option<Tharn> _justReceivedTharn;

    public object? Visit(ITharnContentPart part)
    {
        _justReceivedTharn = Option.Some(inventory.GrantTharn(analytics, part.Tharn.Id, part.Level, transaction));
        return null;
    }

    public object? Visit(IMoneyContentPart part)
    {
        wallet.Grant(part.Money, CurrencySource.Paid);
        analytics.TrackIncome(part.Money, transaction);
        return null;
    }

    public object? Visit(IWeaponDetailContentPart part)
    {
        var detail = inventory.GrantWeaponDetail(part.Detail);
        // Without a creature of the same kind the detail stays in the inventory, uninstalled.
        FindReceived(part).Just(detail.InstallTo);
        return TrackDetail(part.Detail);
    }

    public object? Visit(IArmorDetailContentPart part)
    {
        var detail = inventory.GrantArmorDetail(part.Detail);
        FindReceived(part).Just(detail.InstallTo);
        return TrackDetail(part.Detail);
    }

    public object? Visit(IAbilityContentPart part)
    {
        // The creature's kind isn't compared here, unlike for details; this relies on
        // ContentParser, which refuses equipment of another kind beside a creature.
        if (_justReceivedTharn.TryGetValue(out var tharn)) LearnAbility(tharn, part);
        else UnlockAbilityOfOwnedTharn(part);

        return null;
    }

    public object? Visit(IPremiumContentPart part)
    {
        var blueprint = catalog.PremiumConfig.PremiumBlueprints.FirstOrDefault(premium => premium.ProductId == part.ProductId)
            ?? throw new TharnException($"Premium blueprint {part.ProductId} not found");
        profile.Premium.Apply(now, blueprint, analytics, transaction);
        return null;
    }

    public object? Visit(IBattlepassPremiumContentPart part)
    {
        // A player without a battle pass gets nothing for this part, and no error is raised.
        battlepassManager.Battlepass.Just(battlepass => battlepass.BuyPremiumLine(analytics));
        return null;
    }

    public object? Visit(IBattlepassPointsContentPart part)
    {
        battlepassManager.Battlepass.Just(battlepass =>
        {
            battlepass.AddPoints(analytics, now, part.Amount, contentSource.PointsSource);
            analytics.TrackIncome(Resource.BattlepassPoints(part.Amount), contentSource.PointsTransaction.GetOrElse(transaction));
        });
        return null;
    }

    private Option<Tharn> FindReceived(ITharnEquipContentPart part) =>
        _justReceivedTharn.Filter(tharn => tharn.BalancePrefix.Equals(part.Tharn.BalancePrefix));

    private object? TrackDetail(IDetailBlueprint detail)
    {
        analytics.TrackIncome(Resource.Detail(detail), contentSource.DetailTransaction.GetOrElse(transaction));
        return null;
    }

    private void LearnAbility(Tharn tharn, IAbilityContentPart part)
    {
        // The ability is expected in the new creature's own list and isn't created here; if it is
        // absent, the visit ends in an exception.
        var ability = tharn.Abilities.FirstOrDefault(known => known.Type.Equals(part.Ability.Type)) ?? throw new TharnException(
            "Ability not found in just received tharn "
            + $"(tharn_id={part.Tharn.Id}, ability_type={part.Ability.Type})");
        ability.Lock.Give(analytics, transaction);
        part.SlotNumber.Just(number =>
        {
            var slot = tharn.AbilitySlots.Single(slot => slot.Number == number);
            // The slot is given even if the ability sits in another one already: with "slot=3" and
            // the ability in slot 2 by default, slot 3 is given and the ability stays in 2.
            slot.Lock.Give(analytics, transaction);
            // It may have come with the creature, in a slot that holds it by default.
            if (tharn.AbilitySlots.Any(other => other.Ability.Map(held => held.Type).Match(ability.Type))) return;
            slot.Install(ability, analytics);
        });
    }

    /// <summary>The first creature of the kind that lacks the ability learns it; if none does, the first one gets it once more.</summary>
    private void UnlockAbilityOfOwnedTharn(IAbilityContentPart part)
    {
        var tharns = inventory.FindAllTharn().Where(tharn => tharn.BalancePrefix.Equals(part.Tharn.BalancePrefix)).ToList();
        // An empty Id marks an ability that the creature lists but hasn't got. If the first of two
        // creatures has it and the second doesn't, the second one's is picked.
        var missing = tharns
            .Select(tharn => tharn.Abilities.FirstOrDefault(ability => ability.Type.Equals(part.Ability.Type) && ability.Id.IsEmpty))
            .FirstOrDefault(ability => ability is not null);
        if (missing is null)
        {
            var owner = tharns.FirstOrDefault()
                ?? throw new TharnException($"Can't unlock ability '{part.Ability.Type}' without a tharn '{part.Tharn.BalancePrefix}'");
            // Assigned to missing, so that the Give below serves both cases.
            missing = Ability.New(catalog, inventory, part.Ability, owner);
            owner.AddAbility(missing);
        }

        missing.Lock.Give(analytics, transaction);
    }
}
