using Nexarch.Common.Logging;

namespace Tharn.Meta;

/// <content>What the levels of the season give, and what of it the player has collected.</content>
public sealed partial class Battlepass
{
    private static readonly ILog Log = LastingLog.Of<Battlepass>();
    private static readonly BundlePath CollectedRegularLevelsAttr = "collected_regular_levels";
    private static readonly BundlePath CollectedPremiumLevelsAttr = "collected_premium_levels";

    private static readonly IReadOnlyList<BattlepassLineKind> Lines = [BattlepassLineKind.Regular, BattlepassLineKind.Premium];

    public IReadOnlyDictionary<BattlepassLineKind, int[]> CollectedLevels =>
        new OrderedDictionary<BattlepassLineKind, int[]>(Lines.Select(line => KeyValuePair.Create(line, GetCollected(line))));

    public int UncollectedRewardsCount => Lines.Sum(line => Uncollected(line).Count());

    public bool HasUncollectedRewards(BattlepassLineKind lineKind) => Uncollected(lineKind).Any();

    public bool HasUncollectedRewards() => Lines.Any(HasUncollectedRewards);

    /// <summary>Collects the reward of one level; a second time does nothing.</summary>
    public void CollectReward(DateTimeOffset now, TharnWallet wallet, ITharnAnalytics analytics, BattlepassLineKind lineKind, int level)
    {
        Ensure.Positive(level, nameof(level));
        EnsureOpen(lineKind);
        if (level > ReachedLevel) throw new TharnException($"Level '{level}' is locked");

        if (level > SeasonDescription.Levels.Count) throw new TharnException($"Level '{level}' not exist in season '{SeasonId}'");

        var description = SeasonDescription.Levels[level - 1];
        if (!description.Rewards.ContainsKey(lineKind)) throw new TharnException($"Level '{level}' has no '{lineKind}' reward");

        if (GetCollected(lineKind).Contains(level))
        {
            Log.Warn($"Try to collect already collected level '{lineKind}:{level}'");
            return;
        }

        Collect(now, wallet, analytics, lineKind, [description]);
    }

    /// <summary>Collects all that one line has.</summary>
    public void CollectReward(DateTimeOffset now, TharnWallet wallet, ITharnAnalytics analytics, BattlepassLineKind lineKind)
    {
        EnsureOpen(lineKind);
        Collect(now, wallet, analytics, lineKind, [.. Uncollected(lineKind)]);
    }

    /// <summary>Collects all that there is.</summary>
    public void CollectReward(DateTimeOffset now, TharnWallet wallet, ITharnAnalytics analytics)
    {
        foreach (var line in Lines) Collect(now, wallet, analytics, line, [.. Uncollected(line)]);
    }

    private static BundlePath CollectedAttr(BattlepassLineKind lineKind) =>
        lineKind == BattlepassLineKind.Premium ? CollectedPremiumLevelsAttr : CollectedRegularLevelsAttr;

    private int[] GetCollected(BattlepassLineKind lineKind) => _root.GetIntArray(CollectedAttr(lineKind), []);

    private IEnumerable<BattlepassLevelDescription> Uncollected(BattlepassLineKind lineKind)
    {
        if (lineKind == BattlepassLineKind.Premium && !Purchased) return [];

        var collected = GetCollected(lineKind);
        return ReachedLevels.Where(level => level.Rewards.ContainsKey(lineKind) && !collected.Contains(level.Level));
    }

    private void EnsureOpen(BattlepassLineKind lineKind)
    {
        if (lineKind == BattlepassLineKind.Premium && !Purchased) throw new TharnException("Battlepass premium line is not purchased");
    }

    private void Collect(
        DateTimeOffset now,
        TharnWallet wallet,
        ITharnAnalytics analytics,
        BattlepassLineKind lineKind,
        IReadOnlyCollection<BattlepassLevelDescription> levels)
    {
        foreach (var level in levels) GrantReward(now, wallet, analytics, lineKind, level.Level, level.Rewards[lineKind]);

        if (levels.Count > 0)
            _root[CollectedAttr(lineKind)] = (int[])[.. GetCollected(lineKind).Concat(levels.Select(level => level.Level)).Order()];
    }

    /// <summary>Points and premium lines among the rewards of a battle pass have no effect.</summary>
    private void GrantReward(
        DateTimeOffset now, TharnWallet wallet, ITharnAnalytics analytics, BattlepassLineKind lineKind, int level,
        BattlepassContent content)
    {
        var transaction = new TharnAnalyticsTransaction($"{lineKind.ToString().ToLowerInvariant()}_{level}", "bp_reward", SeasonId.Value);
        var receiver = new DefaultReceiveContentVisitor(
            now, wallet, _catalog, _profile, _inventory, NoBattlepass.Instance, this, transaction, analytics);
        foreach (var part in content.Parts) part.Accept(receiver);
    }
}
