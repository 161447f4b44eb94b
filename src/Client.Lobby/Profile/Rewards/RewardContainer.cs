using Client.Screens;
using Client.Texts;
using Session.Models;
using Session.Preferences;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <inheritdoc/>
public sealed class RewardContainer(ITharnDb tharnDb, INotifyHelper notifyHelper) : IRewardContainer
{
    private const string Complete = "bigwindow.complete";

    public Queue<RewardCollection> Rewards { get; } = [];

    public void AddNewTharnReward(IMetaData metaData, MetaResponse response, TharnViewModel tharn, TharnViewModel? replaced)
    {
        if (!response.IsSuccess) return;
        Add(
            RewardOrigin.TharnPurchase, Complete, tharnDb.GetUi(tharn.DbId)?.DisplayName,
            RewardParser.TharnBought(new(tharn.BalancePrefix), metaData), replaced);
    }

    public void AddTharnUpgradeRewards(IMetaData metaData, MetaResponse response, TharnViewModel tharn)
    {
        if (!response.IsSuccess) return;

        // The models may still show the creature as it was.
        tharn = metaData.Inventory.FindTharn(tharn.Id) ?? tharn;
        var slots = tharn.Equipment.AbilitySlots.Where(slot => slot.Lock.IsUnLocked && slot.Lock.RequiredTharnLevel == tharn.Level);
        List<BaseRewardContent> contents = [.. slots.Select(slot => new AbilitySlotRewardContent(slot.Id.Number, tharn.DbId, true))];
        foreach (var item in tharn.Equipment.GetAllItemsInStore().Where(item => item.Lock.RequiredTharnLevel == tharn.Level))
        {
            notifyHelper.NewEquipmentAccessData.AddEquipAccess(new(item.Id.ShopId!, tharn.Id.ItemId, item.Kind));
            if (Create(response.Player, item, item.Lock.LockReason != LockReason.LockedByPurchase) is { } content) contents.Add(content);
        }

        if (contents.Count == 0) return;
        Rewards.Enqueue(new RewardCollection(RewardOrigin.TharnUpgrade, "common.level.reached")
        {
            Contents = contents,
            HeaderLocalizationParams = ["@" + tharnDb.GetUi(tharn.DbId)?.DisplayName, NumericFormatExtension.Format(tharn.Level)],
        });
    }

    public void AddNewWeaponDetailReward(IMetaData metaData, MetaResponse response, WeaponDetailViewModel detail) =>
        AddBought(RewardOrigin.WeaponPurchase, response, detail);

    public void AddNewArmorDetailReward(IMetaData metaData, MetaResponse response, ArmorDetailViewModel detail) =>
        AddBought(RewardOrigin.ArmorPurchase, response, detail);

    public void AddNewAbilityReward(IMetaData metaData, MetaResponse response, AbilityViewModel ability) =>
        AddBought(RewardOrigin.AbilityPurchase, response, ability);

    public void AddDropTeamSlotReward(MetaResponse response, ContentSlotViewModel slot)
    {
        if (response.IsSuccess)
        {
            Add(RewardOrigin.DropTeamSlotPurchase, RewardCollection.Congratulation, RewardCollection.YourReward,
                new TharnSlotRewardContent(slot.Id));
        }
    }

    private static BaseRewardContent? Create(TharnPlayerSnapshot player, EquipmentContentViewModel item, bool isBought)
    {
        var (tharnId, blueprintId) = (item.TharnId.ItemId, item.Id.ShopId!);
        return item.Kind switch
        {
            EquipmentType.WeaponDetail => RewardParser.CreateWeaponDetailReward(player, tharnId, blueprintId, isBought, item.Id.ItemId),
            EquipmentType.ArmorDetail => RewardParser.CreateArmorDetailReward(player, tharnId, blueprintId, isBought, item.Id.ItemId),
            _ => RewardParser.CreateAbilityReward(player, tharnId, blueprintId),
        };
    }

    private void AddBought(RewardOrigin origin, MetaResponse response, EquipmentContentViewModel item)
    {
        if (response.IsSuccess)
            Add(origin, Complete, tharnDb.FindDescription(item)?.DisplayName, Create(response.Player, item, isBought: true));
    }

    /// <param name="content">Null for something that the catalog does not know.</param>
    private void Add(RewardOrigin origin, string? header, string? subHeader, BaseRewardContent? content, TharnViewModel? replaced = null)
    {
        if (content is not null)
            Rewards.Enqueue(new RewardCollection(origin, header, subHeader) { Contents = [content], Replaced = replaced });
    }
}
