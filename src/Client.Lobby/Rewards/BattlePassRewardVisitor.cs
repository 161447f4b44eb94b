using Client.Screens;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Makes of each part of a season's level what is shown of it; null for what is not to be had any more.</summary>
public sealed class BattlePassRewardVisitor(IMetaData metaData) : IContentPartVisitor<BaseRewardContent?>
{
    public BaseRewardContent Visit(ITharnContentPart part) => RewardParser.CreateTharnReward(part.Tharn, isBuyUnlock: false);

    public BaseRewardContent Visit(IMoneyContentPart part) =>
        RewardParser.CreateCurrencyWithShardReward(metaData, part.Money.Currency, part.Money.Amount);

    public BaseRewardContent? Visit(IPremiumContentPart part) =>
        metaData.Catalog.PremiumConfig.PremiumBlueprints.FirstOrDefault(premium => premium.ProductId == part.ProductId) is { } blueprint
            ? PremiumRewardContent.Create(metaData, blueprint.Duration)
            : null;

    public BaseRewardContent? Visit(IBattlepassPremiumContentPart part) => RewardParser.CreateBattlePassReward(metaData);

    public BaseRewardContent Visit(IBattlepassPointsContentPart part) => BattlePassPointsRewardContent.Create(part.Amount);

    public BaseRewardContent Visit(IWeaponDetailContentPart part) => throw new NotImplementedException();

    public BaseRewardContent Visit(IArmorDetailContentPart part) => throw new NotImplementedException();

    public BaseRewardContent Visit(IAbilityContentPart part) => throw new NotImplementedException();
}

/// <summary>What the levels of a season give.</summary>
public static class BattlePassRewardHelper
{
    public static List<BaseRewardContent> FillRewardsByLevel(
        IContentPartVisitor<BaseRewardContent?> visitor, BattlepassLevelDescription level, Tharn.Meta.BattlepassLineKind line) =>
        level.Rewards.TryGetValue(line, out var content) ? [.. content.Parts.Select(part => part.Accept(visitor)).OfType<BaseRewardContent>()] : [];

    /// <summary>What of a line the player can still collect.</summary>
    public static IEnumerable<BaseRewardContent> FillRewardsByLine(
        IContentPartVisitor<BaseRewardContent?> visitor, Battlepass battlePass, Tharn.Meta.BattlepassLineKind line, int currentLevel) =>
        from level in battlePass.SeasonDescription.Levels
        where level.Level <= currentLevel && !battlePass.CollectedLevels[line].Contains(level.Level)
        from reward in FillRewardsByLevel(visitor, level, line)
        select reward;

    /// <summary>What the player can still collect at all.</summary>
    public static IEnumerable<BaseRewardContent> FillAllRewards(IContentPartVisitor<BaseRewardContent?> visitor, Battlepass battlePass)
    {
        var level = battlePass.Level.GetOrElse(0);
        var rewards = FillRewardsByLine(visitor, battlePass, Tharn.Meta.BattlepassLineKind.Regular, level);
        if (battlePass.Purchased) rewards = rewards.Concat(FillRewardsByLine(visitor, battlePass, Tharn.Meta.BattlepassLineKind.Premium, level));
        return RewardsMerger.Merge(rewards);
    }
}
