namespace Tharn.Meta;

/// <summary>
/// A player's premium, and the bonus of his last match that waits for it: who buys premium from the result of a match gets what that
/// match would have paid with it.
/// </summary>
public sealed class TharnPremium(ITharnCatalog catalog, ProfileUnion profile)
{
    private const string PendingRoot = "pending_premium";
    private const string PendingTransactionType = "battle_end_premium";

    private static readonly BundlePath ActingUntilAttr = "premium/acting_until";
    private static readonly BundlePath BonusGameIdAttr = "bonus_game_id";
    private static readonly BundlePath BonusGameTypeAttr = "bonus_game_type";
    private static readonly BundlePath PremiumGameIdAttr = "premium_game_id";
    private static readonly BundlePath TharnExpAttr = "tharn_exp";

    private readonly BundleGroup _attributes = profile.Attributes.With(PendingRoot);

    /// <summary>The end of the premium that acts or acted last.</summary>
    public Option<DateTimeOffset> ActingUntil
    {
        get => profile.Attributes.GetOptional(ActingUntilAttr).Map(time => time.AsDateTime());
        set
        {
            if (value.TryGetValue(out var until)) profile.Attributes.Set(ActingUntilAttr, until);
            else profile.Attributes.Remove(ActingUntilAttr);
        }
    }

    public bool IsActing(DateTimeOffset now) => ActingUntil.TryGetValue(out var until) && !until.IsOver(now);

    /// <summary>Lengthens premium that acts; else it starts now.</summary>
    public void Add(DateTimeOffset now, TimeSpan duration) =>
        ActingUntil = Option.Some(FindStart(now) + duration);

    /// <summary>Of what is added now.</summary>
    public DateTimeOffset FindStart(DateTimeOffset now) => ActingUntil.Filter(until => until >= now).GetOrElse(now);

    public void Apply(DateTimeOffset now, PremiumBlueprint blueprint, ITharnAnalytics analytics, TharnAnalyticsTransaction? transaction)
    {
        Add(now, blueprint.Duration);
        analytics.TrackIncome(Resource.Premium(blueprint.ProductId.Value, blueprint.Duration), transaction);
    }

    public void AddCustomDuration(DateTimeOffset now, TimeSpan duration, ITharnAnalytics analytics)
    {
        Add(now, duration);
        analytics.TrackIncome(Resource.Premium("", duration));
    }

    /// <summary>Remembers the bonus of a match that ended; that of the match before is lost.</summary>
    public void SetPendingBonusForGame(GameId gameId, string gameType, PremiumBonus bonus)
    {
        ClearPendingRootAttributes();
        if (bonus.IsEmpty) return;

        _attributes[BonusGameIdAttr] = gameId.Value;
        _attributes[BonusGameTypeAttr] = gameType;
        _attributes[TharnExpAttr] = bonus.TharnExp;
        foreach (var money in bonus.MoneyRewards.Where(money => money.Amount > 0)) _attributes[money.Currency.Name] = money.Amount;
    }

    /// <summary>Notes for which match premium is being bought.</summary>
    public void SetPendingPremiumForGame(GameId gameId) => _attributes[PremiumGameIdAttr] = gameId.Value;

    /// <summary>Pays the bonus if premium was bought for just that match.</summary>
    public void GrantPendingPremiumBonus(TharnRewardLimit rewardLimit, IReadOnlyCollection<Tharn> tharns, ITharnAnalytics analytics)
    {
        if (!_attributes.GetStringOptional(BonusGameIdAttr).TryGetValue(out var gameId)
            || !_attributes.GetStringOptional(PremiumGameIdAttr).Match(gameId))
        {
            return;
        }

        var gameType = _attributes.GetString(BonusGameTypeAttr, "");
        var bonus = GetPendingBonus();
        ClearPendingRootAttributes();
        if (bonus.IsExists)
        {
            // A match without a type must not stop a purchase that is paid for.
            var name = string.IsNullOrWhiteSpace(gameType) ? PendingTransactionType : gameType;
            bonus.ApplyTo(rewardLimit, tharns, analytics, new TharnAnalyticsTransaction(gameId, PendingTransactionType, name));
        }
    }

    private PremiumBonus GetPendingBonus() => new(
        [
            .. catalog.Raw.Currencies
                .Select(description => new Money(description.Currency, _attributes.GetInt(description.Currency.Name, 0)))
                .Where(money => money.Amount > 0),
        ],
        _attributes.GetInt(TharnExpAttr, 0));

    private void ClearPendingRootAttributes()
    {
        foreach (var path in profile.Attributes.ToDictionary().Keys)
        {
            if (path.Value.StartsWith($"{PendingRoot}/", StringComparison.Ordinal)) profile.Attributes.Remove(path);
        }
    }
}
