namespace Tharn.Meta;

/// <summary>Who a player is and what he has achieved: most of what the game keeps of him stands in his profile's attributes.</summary>
public sealed class TharnProfile(ITharnCatalog catalog, ProfileUnion profile)
{
    public static readonly BundlePath GdprVersionAttribute = "gdpr_version";
    public static readonly BundlePath RediriCompensationReportAttr = "rediri_compensation_report";

    private const string BuyCountEnding = "_buy_count";

    private static readonly BundlePath HistoricalDropTeamGearScorePath = "mm/drop_team_gs", LastLoginDateAttribute = "login_date";

    public readonly PlayerLeague League = new(profile, catalog.Leagues);
    public readonly Option<PlayerLevelProgression> Progression = PlayerLevelProgression.Create(profile, catalog);
    public readonly PlayerBattleStatistics BattleStatistics = new(profile);
    public readonly TharnPremium Premium = new(catalog, profile);
    public readonly MarketingAnalytics MarketingAnalytics = new(catalog, profile);
    public readonly PlayerPayments Payments = new(profile);

    public ProfileUnion BackedProfile => profile;

    public BundleUnion Attributes => profile.Attributes;

    public string Name
    {
        get => profile.Name;
        set => profile.Name = value;
    }

    /// <summary>A stored language is never taken away: setting none changes nothing.</summary>
    public Option<Locale> Locale
    {
        get => profile.Locale;
        set => value.Just(profile.SetLocale);
    }

    public Option<DateTime> LastLogin => profile.LastLogin;

    public DateTimeOffset RegisteredAt => profile.RegisteredAt;

    /// <summary>The agreement on personal data that the player accepted last.</summary>
    public Option<int> AppliedGdprAgreementVersion => Attributes.GetIntOptional(GdprVersionAttribute);

    /// <summary>What the creatures in each slot were worth in past matches.</summary>
    public Option<double[]> HistoricalDropTeamGearScores
    {
        get => Attributes.GetOptional(HistoricalDropTeamGearScorePath).Map(scores => scores.AsDoubleArray());
        set => SetOrRemove(HistoricalDropTeamGearScorePath, value.Map(scores => (BundleValue)scores));
    }

    /// <summary>What the player got for things that the game no longer has, until he has read it.</summary>
    public Option<string> RediriCompensationReport
    {
        get => Attributes.GetStringOptional(RediriCompensationReportAttr);
        set => SetOrRemove(RediriCompensationReportAttr, value.Map(report => (BundleValue)report));
    }

    public WinHistory WinHistory => new(catalog.WinRate, profile);

    /// <summary>The catalog is another one than at the player's last operation.</summary>
    public bool CatalogUpdated => profile.LastUsedCatalog != catalog.Raw.Version;

    public static bool IsDateShouldBeUpdated(DateTimeOffset now, Option<DateTimeOffset> lastLogin, TimeSpan loginRefreshPeriod) =>
        !lastLogin.TryGetValue(out var last) || loginRefreshPeriod == TimeSpan.Zero || last.IsLongerAgoThan(loginRefreshPeriod, now);

    /// <summary>Notes the login if the last noted one is old enough, and returns that one.</summary>
    public Option<DateTimeOffset> UpdateLastLoginDate(DateTimeOffset now, TimeSpan loginRefreshPeriod)
    {
        var previous = Attributes.GetOptional(LastLoginDateAttribute).Map(date => date.AsDateTime());
        if (IsDateShouldBeUpdated(now, previous, loginRefreshPeriod)) Attributes.Set(LastLoginDateAttribute, now);

        return previous;
    }

    /// <summary>How many times the player bought a product of the store.</summary>
    public int GetBuyCount(ProductId productId) => Attributes.GetInt(BuyCountPath(productId), 0);

    public void IncrementBuyCount(ProductId productId) => Attributes.Set(BuyCountPath(productId), GetBuyCount(productId) + 1);

    /// <summary>What it tells is the player's own business: what he has bought, and for how much.</summary>
    public static bool IsPrivate(BundlePath path) =>
        path.Value.EndsWith(BuyCountEnding, StringComparison.Ordinal)
        || path == PlayerPayments.HasPurchasedAttr || path == PlayerPayments.PaymentSumAttr || path == PlayerPayments.PaymentMaxAttr
        || path == PlayerPayments.PaymentHistoryAttr || path == PlayerPayments.PaymentLastDateAttr;

    private static BundlePath BuyCountPath(ProductId productId) => productId + BuyCountEnding;

    private void SetOrRemove(BundlePath path, Option<BundleValue> value)
    {
        if (value.TryGetValue(out var present)) Attributes.Set(path, present);
        else Attributes.Remove(path);
    }
}
