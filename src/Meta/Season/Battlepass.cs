namespace Tharn.Meta;

/// <summary>A player's progress in one season. A season that ended stays until all that was reached has been collected.</summary>
public sealed partial class Battlepass : IContentSource
{
    public const int NoLevel = 0;

    private static readonly BundlePath RootAttr = "battlepass";
    private static readonly BundlePath LeftRootAttr = "battlepass_left";
    private static readonly BundlePath SeasonIdAttr = "season_id";
    private static readonly BundlePath PointsAttr = "points";
    private static readonly BundlePath LevelAttr = "level";
    private static readonly BundlePath PurchasedAttr = "purchased";
    private static readonly BundlePath EndAtAttr = "end_at";

    private readonly BundleGroup _root;
    private readonly ITharnCatalog _catalog;
    private readonly TharnProfile _profile;
    private readonly TharnInventory _inventory;

    private Battlepass(
        ITharnCatalog catalog, TharnProfile profile, TharnInventory inventory, BattlepassSeasonDescription seasonDescription)
    {
        _catalog = catalog;
        _profile = profile;
        _inventory = inventory;
        _root = profile.Attributes.With(RootAttr);
        SeasonDescription = seasonDescription;
    }

    public BattlepassSeasonDescription SeasonDescription { get; }

    public ItemBlueprintId SeasonId => SeasonDescription.Id;

    public string DollarPrice => SeasonDescription.DollarPrice;

    public int Points
    {
        get => _root.GetInt(PointsAttr, 0);
        private set => _root[PointsAttr] = value;
    }

    /// <summary>How many levels are complete.</summary>
    public Option<int> Level => _root.GetIntOptional(LevelAttr);

    /// <summary>The premium line is the player's.</summary>
    public bool Purchased
    {
        get => _root.GetBool(PurchasedAttr, false);
        private set => _root[PurchasedAttr] = value;
    }

    /// <summary>A finished season has one more use for it: what its reached levels give besides.</summary>
    public bool HasUseForPremium(DateTimeOffset now) =>
        !Purchased && (IsActive(now) || ReachedLevels.Any(level => level.Rewards.ContainsKey(BattlepassLineKind.Premium)));

    public bool IsLastLevelReached => Points >= SeasonDescription.MaxPoints;

    private int ReachedLevel => Level.GetOrElse(NoLevel);

    /// <summary>The levels that the player has completed and the season still has.</summary>
    private IEnumerable<BattlepassLevelDescription> ReachedLevels => SeasonDescription.Levels.Take(ReachedLevel);

    public static Battlepass New(
        ITharnCatalog catalog, TharnProfile profile, TharnInventory inventory, BattlepassSeasonDescription seasonDescription) =>
        new(catalog, profile, inventory, seasonDescription);

    /// <summary>The battle pass that the player is in; none if its season has left the catalog.</summary>
    public static Option<Battlepass> Restore(
        ITharnCatalog catalog, TharnProfile profile, TharnInventory inventory, BattlepassConfig config) =>
        profile.Attributes.With(RootAttr).GetStringOptional(SeasonIdAttr)
            .FlatMap(id => config.FindSeason(ItemBlueprintId.ValueOf(id)))
            .Map(season => New(catalog, profile, inventory, season));

    public bool IsActive(DateTimeOffset now) => SeasonDescription.IsActive(now);

    /// <summary>Only a running season takes points, and no more than it has levels for.</summary>
    public void AddPoints(ITharnAnalytics analytics, DateTimeOffset now, int points, PointsSource source)
    {
        if (!IsActive(now)) return;

        var oldLevel = ReachedLevel;
        Points = (int)Math.Min((long)Points + points, SeasonDescription.MaxPoints);
        var newLevel = GetLevelByPoints();
        for (var level = oldLevel + 1; level <= newLevel; level++) TrackLevelUp(analytics, level, source.ToAnalyticsString());

        if (newLevel != oldLevel) SetLevel(newLevel);
    }

    /// <summary>The points that the level in progress lacks, and what they cost; nothing where levels can't be bought.</summary>
    public bool CalculatePointsAndPriceForLevelUp(out int points, out Option<Price> price)
    {
        (points, price) = (0, default);
        if (!_catalog.BattlepassConfig.LevelBuyPrice.TryGetValue(out var pointPrice) || ReachedLevel >= SeasonDescription.Levels.Count)
            return false;

        var missing = SeasonDescription.GetPointsFor(ReachedLevel + 1) - Points;
        var amount = (long)missing * pointPrice.Amount;
        if (amount > int.MaxValue) return false;

        (points, price) = (missing, Option.Some(new Price((int)amount, pointPrice.Currency)));
        return true;
    }

    public Option<Price> LevelUpPrice => CalculatePointsAndPriceForLevelUp(out _, out var price) ? price : default;

    /// <summary>How far the level in progress is; both are 0 when none is left.</summary>
    public void GetBattlePassPointsInCurrentLevel(out int points, out int maxPoints)
    {
        points = Points;
        foreach (var level in SeasonDescription.Levels)
        {
            if (points < level.Points)
            {
                maxPoints = level.Points;
                return;
            }

            points -= level.Points;
        }

        maxPoints = 0;
    }

    public void BuyPremiumLine(ITharnAnalytics analytics)
    {
        if (!Purchased) SetPurchased(true, analytics, "shop_offer");
    }

    /// <summary>Takes the premium line back, as after a refund.</summary>
    public void WithdrawPremium(ITharnAnalytics analytics)
    {
        if (Purchased) SetPurchased(false, analytics, "manual");
    }

    /// <summary>
    /// Starts the season from zero. The one that the player leaves is kept: where an operator takes a season back that had begun, or
    /// publishes older content by mistake, it goes on as it was. One that begins after its end is held again, and starts from zero, too.
    /// </summary>
    public void ResetAttributes()
    {
        var left = _profile.Attributes.With(LeftRootAttr);
        var isBack = left.GetStringOptional(SeasonIdAttr).Match(SeasonId.Value)
            && !left.GetOptional(EndAtAttr).Filter(end => end.AsDateTime() <= SeasonDescription.StartAt).IsExists;
        _profile.Attributes.SetOrRemove(
            left.GroupPath(EndAtAttr),
            Restore(_catalog, _profile, _inventory, _catalog.BattlepassConfig).Map(season => (BundleValue)season.SeasonDescription.EndAt));
        BundlePath[] state = [SeasonIdAttr, PointsAttr, LevelAttr, CollectedRegularLevelsAttr, CollectedPremiumLevelsAttr, PurchasedAttr];
        foreach (var path in state)
        {
            var (current, before) = (_root.GetOptional(path), left.GetOptional(path));
            _profile.Attributes.SetOrRemove(left.GroupPath(path), current);
            _profile.Attributes.SetOrRemove(_root.GroupPath(path), isBack ? before : default);
        }

        _root[SeasonIdAttr] = SeasonId.Value;
    }

    /// <summary>Brings the player in line with a season whose levels have changed. Nobody loses a level that still exists.</summary>
    public void DoRebalance(ITharnAnalytics analytics)
    {
        var (stored, byPoints, last) = (ReachedLevel, GetLevelByPoints(), SeasonDescription.Levels.Count);
        if (byPoints > stored)
        {
            SetLevel(byPoints);
            TrackLevelUp(analytics, byPoints, PointsSource.Rebalance.ToAnalyticsString());
        }

        if (stored > last)
        {
            Points = SeasonDescription.MaxPoints;
            SetLevel(last);
            TrackLevelUp(analytics, byPoints, PointsSource.BpMigration.ToAnalyticsString());
        }
        else if (byPoints < stored)
        {
            Points = SeasonDescription.GetPointsFor(stored);
        }
    }

    private int GetLevelByPoints() => SeasonDescription.GetLevelByPoints(Points).Map(level => level.Level).GetOrElse(NoLevel);

    private void SetLevel(int level) => _root[LevelAttr] = level;

    private void SetPurchased(bool purchased, ITharnAnalytics analytics, string transactionType)
    {
        Purchased = purchased;
        analytics.TrackIncome(Resource.BattlepassPremium(SeasonId.Value), new TharnAnalyticsTransaction(transactionType, SeasonId.Value));
    }

    private void TrackLevelUp(ITharnAnalytics analytics, int newLevel, string reason) => analytics.TrackPlayerEvent("battlepass_levelup")
        .Properties
        .Set("bp_id", SeasonId.Value)
        .Set("bp_level", newLevel)
        .Set("reason", reason)
        .Set("bp_premium_active", Purchased);
}
