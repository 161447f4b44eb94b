using Client.Screens;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Makes of each part of a quest's reward what is shown of it. Quests give nothing but money and the season's points.</summary>
public sealed class QuestRewardsParser(IMetaData metaData) : IContentPartVisitor<BaseRewardContent>
{
    public BaseRewardContent Visit(IMoneyContentPart part) =>
        RewardParser.CreateCurrencyWithShardReward(metaData, part.Money.Currency, part.Money.Amount);

    public BaseRewardContent Visit(IBattlepassPointsContentPart part) => BattlePassPointsRewardContent.Create(part.Amount);

    public BaseRewardContent Visit(ITharnContentPart part) => throw new NotImplementedException();

    public BaseRewardContent Visit(IWeaponDetailContentPart part) => throw new NotImplementedException();

    public BaseRewardContent Visit(IArmorDetailContentPart part) => throw new NotImplementedException();

    public BaseRewardContent Visit(IAbilityContentPart part) => throw new NotImplementedException();

    public BaseRewardContent Visit(IPremiumContentPart part) => throw new NotImplementedException();

    public BaseRewardContent Visit(IBattlepassPremiumContentPart part) => throw new NotImplementedException();
}
