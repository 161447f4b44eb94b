using Client.Screens;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Makes of each part of a season's level what is shown of it. Equipment is none of them.</summary>
public sealed class BattlePassRewardVisitor(IMetaData metaData) : QuestRewardsParser(metaData)
{
    public override BaseRewardContent? Visit(ITharnContentPart part) => RewardParser.CreateTharnReward(part.Tharn, isBuyUnlock: false);

    public override BaseRewardContent? Visit(IPremiumContentPart part) =>
        MetaData.Catalog.PremiumConfig.PremiumBlueprints.FirstOrDefault(premium => premium.ProductId == part.ProductId) is { } blueprint
            ? PremiumRewardContent.Create(MetaData, blueprint.Duration)
            : null;

    public override BaseRewardContent? Visit(IBattlepassPremiumContentPart part) => RewardParser.CreateBattlePassReward(MetaData);
}

/// <summary>Tells what a season's levels give.</summary>
public static class BattlePassRewardHelper
{
    public static List<BaseRewardContent> FillRewardsByLevel(
        IContentPartVisitor<BaseRewardContent?> visitor, BattlepassLevelDescription level, BattlepassLineKind line) =>
        level.Rewards.TryGetValue(line, out var content) ? [.. content.Parts.Select(part => part.Accept(visitor)).OfType<BaseRewardContent>()] : [];

    /// <summary>What the player may collect on one line.</summary>
    public static IEnumerable<BaseRewardContent> FillRewardsByLine(
        IContentPartVisitor<BaseRewardContent?> visitor, Battlepass battlePass, BattlepassLineKind line, int currentLevel)
    {
        var collected = battlePass.CollectedLevels[line];
        return battlePass.SeasonDescription.Levels.Where(level => level.Level <= currentLevel && !collected.Contains(level.Level))
            .SelectMany(level => FillRewardsByLevel(visitor, level, line));
    }
}
