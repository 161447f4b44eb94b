using Client.Screens;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Makes of each part of an offer, a quest or a season's level what is shown of it; null for what no card shows.</summary>
public sealed class OfferRewardsParser(IMetaData metaData) : IContentPartVisitor<BaseRewardContent?>
{
    public BaseRewardContent Visit(ITharnContentPart part) => TharnRewardContent.Create(part.Tharn, part.Level);

    public BaseRewardContent Visit(IMoneyContentPart part) =>
        RewardParser.CreateCurrencyWithShardReward(metaData, part.Money.Currency, part.Money.Amount);

    public BaseRewardContent Visit(IWeaponDetailContentPart part) => For(part, WeaponDetailRewardContent.Create(part.Tharn, part.Detail));

    public BaseRewardContent Visit(IArmorDetailContentPart part) => For(part, ArmorDetailRewardContent.Create(part.Tharn, part.Detail));

    public BaseRewardContent Visit(IAbilityContentPart part)
    {
        var (ability, tharn) = (part.Ability, part.Tharn);
        var reward = AbilityRewardContent.Create(ability, ability[tharn.InitialLevel], 0);
        var copy = RewardParser.GetStrongestTharnCopy(metaData.Inventory, tharn.BalancePrefix);
        var owned = copy is null
            ? null
            : metaData.LatestPlayerSnapshot!.Inventory.FindAllTharn().FirstOrDefault(one => one.Id.Value == copy.Id.ItemId);
        var level = owned?.Level ?? tharn.InitialBalance.Level;
        var known = owned?.Abilities.Select(one => one.Description)
            ?? tharn.InitialBalance.Abilities.Where(tharn.InitialBalance.IsNativeAbility);
        reward.IsBetter = known.Select(one => one[level].Power).DefaultIfEmpty().Max() < ability[level].Power;
        return For(part, reward);
    }

    public BaseRewardContent? Visit(IPremiumContentPart part) =>
        metaData.Catalog.PremiumConfig.PremiumBlueprints.FirstOrDefault(premium => premium.ProductId == part.ProductId) is { } blueprint
            ? PremiumRewardContent.Create(metaData, blueprint.Duration)
            : null;

    public BaseRewardContent? Visit(IBattlepassPremiumContentPart part) => RewardParser.CreateBattlePassReward(metaData);

    /// <summary>After the last level, and between two seasons, nobody gets any.</summary>
    public BaseRewardContent? Visit(IBattlepassPointsContentPart part) =>
        metaData.BattlePassIsActive && !metaData.LatestPlayerSnapshot!.BattlepassManager.Battlepass.Value.IsLastLevelReached
            ? BattlePassPointsRewardContent.Create(part.Amount)
            : null;

    private CommonItemRewardContent For(ITharnEquipContentPart part, CommonItemRewardContent item)
    {
        item.SetOwnerTharn(
            part.Tharn.TharnDbId, RewardParser.GetStrongestTharnCopy(metaData.Inventory, part.Tharn.BalancePrefix) is not null);
        return item;
    }
}
