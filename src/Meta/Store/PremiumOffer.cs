namespace Tharn.Meta;

/// <summary>A span of premium in the store.</summary>
public sealed class PremiumOffer(PremiumBlueprint blueprint, TharnPremium premium)
{
    public ProductId Id => blueprint.ProductId;

    public string Sku => blueprint.Sku;

    public string DollarPrice => blueprint.DollarPrice;

    /// <summary>Who bought it from the result of a match gets the bonus of that match, too.</summary>
    public void Buy(DateTimeOffset now, TharnRewardLimit rewardLimit, DropTeam dropTeam, ITharnAnalytics analytics)
    {
        premium.Apply(now, blueprint, analytics, null);
        premium.GrantPendingPremiumBonus(rewardLimit, [.. dropTeam.FindAllInstalledTharn()], analytics);
    }
}
