using Client.Screens;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Tells what a season's levels give.</summary>
public static class BattlePassRewardHelper
{
    public static List<BaseRewardContent> FillRewardsByLevel(
        IContentPartVisitor<BaseRewardContent?> visitor, BattlepassLevelDescription level, BattlepassLineKind line) =>
        level.Rewards.TryGetValue(line, out var content)
            ? [.. content.Parts.Select(part => part.Accept(visitor)).OfType<BaseRewardContent>()]
            : [];

    /// <summary>All that the player may collect, the same things added up.</summary>
    public static List<BaseRewardContent> FillAllRewards(IContentPartVisitor<BaseRewardContent?> visitor, Battlepass battlePass)
    {
        var level = battlePass.Level.GetOrElse(0);
        var rewards = FillRewardsByLine(visitor, battlePass, BattlepassLineKind.Regular, level);
        return RewardsMerger.Merge(
            battlePass.Purchased ? rewards.Concat(FillRewardsByLine(visitor, battlePass, BattlepassLineKind.Premium, level)) : rewards);
    }

    /// <summary>What the player may collect on one line.</summary>
    public static IEnumerable<BaseRewardContent> FillRewardsByLine(
        IContentPartVisitor<BaseRewardContent?> visitor, Battlepass battlePass, BattlepassLineKind line, int currentLevel)
    {
        var collected = battlePass.CollectedLevels[line];
        return battlePass.SeasonDescription.Levels.Where(level => level.Level <= currentLevel && !collected.Contains(level.Level))
            .SelectMany(level => FillRewardsByLevel(visitor, level, line));
    }
}
