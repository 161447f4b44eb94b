namespace Tharn.Meta;

/// <summary>
/// A player's account level. The actual level follows the experience at once; the current one is what the player has been shown, and
/// gives its rewards when it catches up.
/// </summary>
public sealed class PlayerLevelProgression
{
    private const string LevelUpReasonExp = "exp", LevelUpReasonRebalance = "rebalance", LevelUpReasonInit = "init";

    private static readonly BundlePath CurrentLevelAttr = "lvl_current", ActualLevelAttr = "lvl_actual", LevelUpReasonAttr = "lvl_reason";
    private static readonly BundlePath ExpAttr = "exp";

    private readonly BundleUnion _attributes;

    private PlayerLevelProgression(BundleUnion attributes, PlayerProgression progression)
    {
        (_attributes, Progression) = (attributes, progression);
        if (attributes.IsReadonly) return;

        JustInitialized = attributes.GetOptional(ExpAttr).IsEmpty;
        if (JustInitialized)
        {
            var (level, exp) = Resolve(1, PlayerBattleStatistics.GetGamesCount(attributes) * progression.InitialExpPerBattle);
            attributes.Set(ActualLevelAttr, level).Set(ExpAttr, exp).Set(CurrentLevelAttr, 1);
        }
        else
        {
            FollowCatalog();
        }
    }

    public PlayerProgression Progression { get; }

    /// <summary>The player got his first level with this view.</summary>
    public bool JustInitialized { get; }

    public int CurrentLevel => _attributes.GetInt(CurrentLevelAttr, 1);

    public int ActualLevel => _attributes.GetInt(ActualLevelAttr, 1);

    /// <summary>All that the account has ever gained.</summary>
    public int Exp => _attributes.GetInt(ExpAttr, 0);

    /// <summary>How far the player is through his actual level, from 0 to 1.</summary>
    public float NormalizedExp
    {
        get
        {
            var level = ActualLevel;
            if (level >= Progression.MaxLevel) return 1;

            var (lo, hi) = (Progression.GetLevelLoExpBound(level), Progression.GetLevelHiExpBound(level));
            return lo == hi ? 1 : (Exp - lo) / (float)(hi - lo);
        }
    }

    private string LevelUpReason => _attributes.GetString(LevelUpReasonAttr, LevelUpReasonInit);

    /// <summary>Nothing where the catalog has no levels.</summary>
    public static Option<PlayerLevelProgression> Create(ProfileUnion profile, ITharnCatalog catalog) =>
        catalog.PlayerProgression.Map(progression => new PlayerLevelProgression(profile.Attributes, progression));

    /// <summary>For players who are made up, such as bots.</summary>
    public static void SetLevel(BundleUnion attributes, int level) => attributes.Set(CurrentLevelAttr, level).Set(ActualLevelAttr, level);

    /// <summary>No more than the catalog has levels for. What was reached while it had more stays.</summary>
    public void AddExp(ITharnAnalytics analytics, int exp)
    {
        var newExp = Math.Max(Exp, (int)Math.Min((long)Exp + exp, Progression.MaxExp));
        var level = Math.Max(ActualLevel, Progression.GetLevelEntryByExp(newExp).Level);
        _attributes.Set(ActualLevelAttr, level).Set(ExpAttr, newExp);
        if (level != CurrentLevel) _attributes.Set(LevelUpReasonAttr, LevelUpReasonExp);

        analytics.TrackIncome(Resource.PlayerExp(newExp));
    }

    /// <summary>
    /// Shows the player the level that he has reached, and gives him the rewards of all that he has left. Levels that have left the catalog
    /// have none.
    /// </summary>
    public void ActualizeCurrentLevel(LootBoxManager lootBoxManager, TharnAnalytics analytics, IQuestCounters questCounters)
    {
        var (current, actual) = (CurrentLevel, ActualLevel);
        if (current == actual) return;

        for (var level = current; level < Math.Min(actual, Progression.MaxLevel); level++)
        {
            Progression.GetLevelEntry(level).RewardContent.Just(
                content => lootBoxManager.Open(content.Id, analytics, questCounters, removeJokers: true, null));
        }

        _attributes.Set(CurrentLevelAttr, actual);
        TrackLevelUp(analytics, current, actual);
    }

    public void TrackLevelUp(TharnAnalytics analytics, int oldLevel, int newLevel)
    {
        analytics.TrackPlayerEvent("level_up").Properties
            .Set("old_level", oldLevel)
            .Set("new_level", newLevel)
            .Set("reason", LevelUpReason);
        analytics.AttachPlayerProperties().Properties.Set("account_level", newLevel);
    }

    /// <summary>Brings level and experience together again after the catalog's levels changed. Nobody loses a level.</summary>
    private void FollowCatalog()
    {
        var (level, exp) = Resolve(ActualLevel, Exp);
        if (level != ActualLevel) _attributes.Set(ActualLevelAttr, level).Set(LevelUpReasonAttr, LevelUpReasonRebalance);

        if (exp != Exp) _attributes.Set(ExpAttr, exp);
    }

    /// <summary>A level that the catalog no longer has keeps its experience: it may come back.</summary>
    private (int Level, int Exp) Resolve(int level, int exp)
    {
        var reached = Progression.GetLevelEntryByExp(exp).Level;
        return level <= reached ? (reached, exp)
            : level > Progression.MaxLevel ? (level, exp)
            : (level, level == Progression.MaxLevel ? Progression.MaxExp : Progression.GetLevelLoExpBound(level));
    }
}
