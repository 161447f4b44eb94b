namespace Tharn.Meta;

/// <summary>
/// Counts what matches give a player in a day. Whoever is under a limit gets a reward whole, whoever has reached it gets none.
/// </summary>
public sealed class TharnRewardLimit(ITharnCatalog catalog, ScheduleUnion schedule, ProfileUnion profile, TharnWallet wallet)
{
    public const string ResetRewardLimitTaskIdStr = "reset_reward_limit";

    public static readonly TaskId ResetRewardLimitTaskId = ResetRewardLimitTaskIdStr;

    private readonly IReadOnlyDictionary<Currency, int> _limits = catalog.RewardLimitConfig.CurrencyLimits;

    public int GetDailyFarmedAmount(Currency currency) => profile.Attributes.GetInt(FarmedPath(currency), 0);

    public bool IsLimitReached(Currency currency) =>
        GetDailyFarmedAmount(currency) is > 0 and var farmed && _limits.TryGetValue(currency, out var limit) && farmed >= limit;

    public bool IsAllLimitReached() => _limits.Keys.All(IsLimitReached);

    public List<FarmedRewardLimit> GetDailyFarmedResult() =>
        [.. _limits.Select(limit => new FarmedRewardLimit(limit.Key, GetDailyFarmedAmount(limit.Key), limit.Value))];

    public Money GrantWithLimit(Money money, CurrencySource source) => GrantWithLimit(money.Amount, money.Currency, source);

    /// <summary>Gives as much as the currency's own limit lets through at once, and tells how much that was.</summary>
    public Money GrantWithLimit(int amount, Currency currency, CurrencySource source)
    {
        amount = Math.Min(amount, wallet.GetMostAtOnce(currency));
        if (_limits.ContainsKey(currency))
            profile.Attributes.Set(FarmedPath(currency), MoneyUtils.Add(GetDailyFarmedAmount(currency), amount));

        wallet.Grant(amount, currency, source);
        return new Money(currency, amount);
    }

    /// <summary>Takes what the player can't earn any more today out of the rewards for his achievements.</summary>
    public void TryClampRewardByLimit(IReadOnlyCollection<Achievement> achievements)
    {
        foreach (var achievement in achievements)
        {
            var reward = achievement.Reward;
            achievement.MainRewardCurrency ??= reward.Money.FirstOrDefault(money => money.Amount >= 1)?.Currency;
            if (reward.Money.Any(money => IsLimitReached(money.Currency)))
            {
                achievement.ChangeReward(new GameReward(
                    reward.RatingImpact, [.. reward.Money.Where(money => !IsLimitReached(money.Currency))]));
            }
        }
    }

    public void ClearDailyFarmed()
    {
        foreach (var currency in _limits.Keys) profile.Attributes.Set(FarmedPath(currency), 0);
    }

    /// <summary>Plans the end of the day, unless it is planned.</summary>
    public void RegisterTask()
    {
        if (schedule.FindById(ResetRewardLimitTaskId).IsEmpty)
            schedule.ScheduleTask(ResetRewardLimitTaskId, ReadonlyBundle.Empty, catalog.RewardLimitConfig.ResetLimitDelay);
    }

    /// <summary>When the day ends; nothing while it hasn't begun.</summary>
    public Option<DateTimeOffset> RewardLimitDate() => schedule.FindById(ResetRewardLimitTaskId).Map(task => task.ExecuteAt);

    private static BundlePath FarmedPath(Currency currency) => $"daily_farmed__{currency.Name}";

    /// <summary>How close a player is to the limit of one currency.</summary>
    public readonly record struct FarmedRewardLimit(Currency Currency, int Farmed, int Max)
    {
        public bool IsLimitReached => Farmed >= Max;
    }
}
