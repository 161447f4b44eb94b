namespace Tharn.Meta;

/// <summary>What a match would have paid besides with premium: money, and experience for each creature of the drop team.</summary>
public sealed record PremiumBonus(IReadOnlyCollection<Money> MoneyRewards, int TharnExp)
{
    public static readonly PremiumBonus Empty = new([], 0);

    public bool IsEmpty => MoneyRewards.Count == 0 && TharnExp == 0;

    public bool IsExists => !IsEmpty;

    /// <summary>Pays the bonus, and tells how much experience each creature could take.</summary>
    public AddedExp ApplyTo(
        TharnRewardLimit rewardLimit, IReadOnlyCollection<Tharn> tharns, ITharnAnalytics analytics, TharnAnalyticsTransaction? transaction)
    {
        foreach (var money in MoneyRewards)
        {
            analytics.TrackIncome(rewardLimit.GrantWithLimit(money, CurrencySource.Free), transaction);
        }

        return new AddedExp(tharns.ToDictionary(tharn => tharn.Id, tharn => tharn.AddExp(TharnExp, analytics, transaction)));
    }

    /// <summary>The experience that creatures really got.</summary>
    public sealed class AddedExp(IReadOnlyDictionary<ItemId, int> exp)
    {
        public int GetExp(ItemId tharnId) => exp.GetOptional(tharnId).GetOrElse(0);
    }

    /// <summary>Collects a bonus while the rewards of a match are counted.</summary>
    public sealed class Builder
    {
        private readonly List<Money> _moneyRewards = [];

        public int TharnExp { get; set; }

        public void Add(Money money) => _moneyRewards.Add(money);

        public PremiumBonus Build() => new(_moneyRewards, TharnExp);
    }
}
