/*
 * Visits a reward's content parts and returns what the screen shows for each. Money is built with
 * the help of the metadata, season points from their amount alone, and the other kinds throw.
 */
using Client.Screens;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Makes of each part of a quest's reward what is shown of it. Quests pay money and points for the season.</summary>
public class QuestRewardsParser(IMetaData metaData) : IContentPartVisitor<BaseRewardContent?>
{
    protected IMetaData MetaData => metaData;

    public BaseRewardContent? Visit(IMoneyContentPart part) =>
        RewardParser.CreateCurrencyWithShardReward(metaData, part.Money.Currency, part.Money.Amount);

    public BaseRewardContent? Visit(IBattlepassPointsContentPart part) => BattlePassPointsRewardContent.Create(part.Amount);

    /// <summary>
    /// This visit and the next two are virtual, so a subclass can show these kinds instead of
    /// throwing; the ones after them are fixed.
    /// </summary>
    public virtual BaseRewardContent? Visit(ITharnContentPart part) => throw Unknown(part);

    public virtual BaseRewardContent? Visit(IPremiumContentPart part) => throw Unknown(part);

    public virtual BaseRewardContent? Visit(IBattlepassPremiumContentPart part) => throw Unknown(part);

    public BaseRewardContent? Visit(IWeaponDetailContentPart part) => throw Unknown(part);

    public BaseRewardContent? Visit(IArmorDetailContentPart part) => throw Unknown(part);

    public BaseRewardContent? Visit(IAbilityContentPart part) => throw Unknown(part);

    /// <summary>
    /// Returns the exception for the caller to throw, which lets each visit stay a single
    /// expression.
    /// </summary>
    private static NotImplementedException Unknown(IContentPart part) => new($"{part.GetType().Name} is no reward that this screen knows.");
}
