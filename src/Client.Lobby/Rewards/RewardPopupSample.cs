using Client.Samples;
using Client.Screens;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>One reward of each kind.</summary>
public sealed class RewardPopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var popup = stage.Open<IRewardPopup>();
        popup.SetItemRewards(
            SampleRewards.OneOfEach(stage.Game), stage.Make<ICommonTooltipPopup>(), "battlepass.levelup", "common.your.reward", true, 100);
        popup.SetCloseButton(true);
    }
}

/// <summary>The face that names a creature, while it stands behind the popup.</summary>
public sealed class RewardPopupCreatureSample : ScreenSample
{
    private const int Creature = 10;

    public override int? NewCreature => Creature;

    public override void Show(SampleStage stage)
    {
        var popup = stage.Open<IRewardPopup>();
        popup.SetTharnReward(Creature, "");
        popup.SetCloseButton(true);
    }
}

/// <summary>Made-up rewards for samples.</summary>
public static class SampleRewards
{
    public static List<BaseRewardContent> OneOfEach(GameContent game)
    {
        var (weapon, armor, ability) = (
            game.TharnDb.GetAllWeaponDetailSettings()[0], game.TharnDb.GetAllArmorDetailSettings()[0],
            game.TharnDb.GetAbilitiesSettings()[0]);
        return
        [
            CurrencyRewardContent.Create(TharnCurrency.Soft, 50000), CurrencyRewardContent.Create(TharnCurrency.Hard, 7000),
            CurrencyRewardContent.Create(TharnCurrency.GachaKey, 150),
            new TharnRewardContent { TharnDbId = 10, AbilityDbId = ability.Id, Rank = Texts.TharnRank.B, Health = 21200, Dps = 1940 },
            new TharnRewardContent { TharnDbId = 2, AbilityDbId = ability.Id, Rank = Texts.TharnRank.C, IsBuyUnlock = true },
            new TharnShardRewardContent { TharnDbId = 2, ShardRarity = Rarity.Rare, Value = 300, OwnedCount = 1212 },
            new WeaponDetailRewardContent
            {
                DbId = weapon.DbId, Rarity = Rarity.Epic, Type = Tharn.Sim.Physics.Objects.WeaponDetailType.Barrel, OwnerTharnDbId = 10,
                ShowOwnerTharn = true, OwnerTharnIsBought = true,
            },
            new ArmorDetailRewardContent
            {
                DbId = armor.DbId, Rarity = Rarity.Legendary, Type = Texts.ArmorDetailType.Armor, OwnerTharnDbId = 10,
                ShowOwnerTharn = true,
                OwnerTharnIsBought = true,
            },
            new AbilityRewardContent
            {
                DbId = ability.Id, Rarity = Rarity.Rare, Stats = [8, 20], DescriptionStats = [8, 20, 0], OwnerTharnDbId = 10,
                ShowOwnerTharn = true, OwnerTharnIsBought = true,
            },
            new JokerRewardContent { ItemId = 7, Rarity = Rarity.Epic },
            new PremiumRewardContent { ActingTill = TimeSpan.FromDays(30), SoftBonus = 0.5, KeysBonus = 2, KeysBonusEnabled = true },
            BattlePassRewardContent.Create(TimeSpan.FromDays(48.9)), BattlePassPointsRewardContent.Create(2400),
            new AbilitySlotRewardContent(2, 3, true), new TharnSlotRewardContent(new SlotId(3, 4)),
        ];
    }
}
