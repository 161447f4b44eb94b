using Client.Screens;
using Client.Texts;
using Session.Models;
using Session.Preferences;
using Tharn.Content;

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
        var player = response.Player;
        var contents = tharn.Equipment.AbilitySlots
            .Where(slot => slot.Lock.IsUnLocked && slot.Lock.RequiredTharnLevel == tharn.Level)
            .Select(BaseRewardContent? (slot) => new AbilitySlotRewardContent(slot.Id.Number, tharn.DbId, true))
            .Concat(GetNew(tharn.Equipment.GetAllWeaponDetailsInStore(), EquipmentType.WeaponDetail,
                detail => RewardParser.CreateWeaponDetailReward(
                player, detail.TharnId.ItemId, detail.BlueprintId, detail.Lock.LockReason != LockReason.LockedByPurchase,
                detail.Id.ItemId)))
            .Concat(GetNew(tharn.Equipment.GetAllArmorDetailsInStore(), EquipmentType.ArmorDetail,
                detail => RewardParser.CreateArmorDetailReward(
                player, detail.TharnId.ItemId, detail.BlueprintId, detail.Lock.LockReason != LockReason.LockedByPurchase,
                detail.Id.ItemId)))
            .Concat(GetNew(tharn.Equipment.GetAllAbilitiesInStore(), EquipmentType.Ability, ability => RewardParser.CreateAbilityReward(
                player, ability.TharnId.ItemId, ability.AbilityType)))
            .OfType<BaseRewardContent>()
            .ToList();
        if (contents.Count == 0) return;
        Rewards.Enqueue(new RewardCollection(RewardOrigin.TharnUpgrade, "common.level.reached")
        {
            Contents = contents,
            HeaderLocalizationParams = ["@" + tharnDb.GetUi(tharn.DbId)?.DisplayName, NumericFormatExtension.Format(tharn.Level)],
        });

        IEnumerable<BaseRewardContent?> GetNew<T>(IEnumerable<T> items, EquipmentType type, Func<T, BaseRewardContent?> create)
            where T : EquipmentContentViewModel
        {
            foreach (var item in items.Where(item => item.Lock.RequiredTharnLevel == tharn.Level))
            {
                notifyHelper.NewEquipmentAccessData.AddEquipAccess(new(item.Id.ShopId!, tharn.Id.ItemId, type));
                yield return create(item);
            }
        }
    }

    public void AddNewWeaponDetailReward(IMetaData metaData, MetaResponse response, WeaponDetailViewModel detail)
    {
        if (!response.IsSuccess) return;
        Add(RewardOrigin.WeaponPurchase, Complete, tharnDb.GetWeaponDetailSettings(detail.DbId)?.UiSettings?.DisplayName,
            RewardParser.CreateWeaponDetailReward(response.Player, detail.TharnId.ItemId, detail.BlueprintId, true, detail.Id.ItemId));
    }

    public void AddNewArmorDetailReward(IMetaData metaData, MetaResponse response, ArmorDetailViewModel detail)
    {
        if (!response.IsSuccess) return;
        Add(RewardOrigin.ArmorPurchase, Complete, tharnDb.GetArmorDetailSettings(detail.DbId)?.UiSettings?.DisplayName,
            RewardParser.CreateArmorDetailReward(response.Player, detail.TharnId.ItemId, detail.BlueprintId, true, detail.Id.ItemId));
    }

    public void AddNewAbilityReward(IMetaData metaData, MetaResponse response, AbilityViewModel ability)
    {
        if (!response.IsSuccess) return;
        Add(RewardOrigin.AbilityPurchase, Complete, ((IItemUiDescription?)tharnDb.GetAbilitySettings(ability.DbId))?.DisplayName,
            RewardParser.CreateAbilityReward(response.Player, ability.TharnId.ItemId, ability.AbilityType));
    }

    public void AddDropTeamSlotReward(MetaResponse response, ContentSlotViewModel slot)
    {
        if (response.IsSuccess)
        {
            Add(RewardOrigin.DropTeamSlotPurchase, RewardCollection.Congratulation, RewardCollection.YourReward,
                new TharnSlotRewardContent(slot.Id));
        }
    }

    /// <param name="content">Null for something that the catalog does not know.</param>
    private void Add(RewardOrigin origin, string? header, string? subHeader, BaseRewardContent? content, TharnViewModel? replaced = null)
    {
        if (content is not null)
            Rewards.Enqueue(new RewardCollection(origin, header, subHeader) { Contents = [content], Replaced = replaced });
    }
}
