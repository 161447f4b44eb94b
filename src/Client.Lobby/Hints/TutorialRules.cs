using Client.Tutorials;
using Session.Models;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Says of each hint of the lobby whether the player could follow it now, and where it would lead him.</summary>
internal sealed partial class TutorialRules(TutorialScreens screens)
{
    public const string TutorialQuestGroupId = "questgroup_tutor";
    public const string SeasonQuestGroupId = "questgroup_battlepass";

    /// <summary>One for each of the first battles.</summary>
    private static readonly TutorialFlagType[] ToBattle =
        [TutorialFlagType.ToBattle, TutorialFlagType.ToBattle2, TutorialFlagType.ToBattle3, TutorialFlagType.ToBattle4];

    private readonly CraftTutorialUpdater _craftUpdater = new(screens.Model);

    /// <summary>A player learns of chests one after the other.</summary>
    public static IReadOnlyList<TutorialFlagType> BattleChests { get; } =
    [
        TutorialFlagType.BattleChest, TutorialFlagType.BattleChest2, TutorialFlagType.BattleChest3, TutorialFlagType.BattleChest4,
        TutorialFlagType.BattleChest5,
    ];

    private ITutorialModel Model => screens.Model;

    /// <param name="battleCount">How many the player had fought when he came here.</param>
    public void UpdateAllFlags(IMetaData metaData, int battleCount)
    {
        var (player, inventory) = (metaData.LatestPlayerSnapshot!, metaData.Inventory);
        UpdateToBattleFlag(battleCount);
        UpdateRewardFlags(metaData, player);
        UpdateTeamFlags(inventory);
        UpdateEquipmentFlags(inventory);
        UpdateQuestFlags(metaData, player);
        _craftUpdater.UpdateProfileData(inventory);
    }

    private void UpdateToBattleFlag(int battleCount)
    {
        for (var battle = 0; battle < ToBattle.Length; battle++)
        {
            // Whoever asks for a flag learns whether its battle has come.
            if (Find(ToBattle[battle]) is { } flag && Model.TutorialStartBattleCount + battle < battleCount)
                Model.SetFlagAsFinished(flag, TutorialFlagResult.Completed);
        }
    }

    private void UpdateRewardFlags(IMetaData metaData, TharnPlayerSnapshot player)
    {
        if (BattleChests.Select(Model.GetFlag).FirstOrDefault(flag => flag is not null) is { Result: TutorialFlagResult.None } chest)
            chest.CanBeShown = player.BattleChest.ChestsCount > 0;
        var isReady = player.RegularGift.IsReadyToOpen(metaData.MetaServerTime, out var kind);
        Set(TutorialFlagType.DailyGift, isReady && kind == RegularGiftKind.Free);
        Set(TutorialFlagType.VideoAds, isReady && kind == RegularGiftKind.VideoAd && screens.VideoAds.IsAvailable
            && metaData.Catalog.RegularGiftSettings.VideoAdTutorEnabled);
        if (metaData.Catalog.GachaConfig.GachaEnabled && Find(TutorialFlagType.GachaCrateOpen) is { } gacha)
        {
            var container = player.Gacha.Select(line => BlackMarketContainerViewData.Create(metaData, line))
                .FirstOrDefault(static container => container is { IsActive: true, HaveKeys: true });
            gacha.CanBeShown = container is not null;
            if (container is not null) gacha.MetaSettings.GachaKind = container.Kind;
        }
    }

    private void UpdateQuestFlags(IMetaData metaData, TharnPlayerSnapshot player)
    {
        var groups = player.Quests.QuestGroups;
        SetQuest(TutorialFlagType.TutorQuest, groups.FirstOrDefault(group => group.Id.Value == TutorialQuestGroupId));
        SetQuest(TutorialFlagType.SeasonQuest,
            metaData.BattlePassIsActive ? groups.FirstOrDefault(group => group.IsBattlepassGroup) : null);
        var pass = player.BattlepassManager.Battlepass.TryGetValue(out var own) ? own : null;
        Set(TutorialFlagType.SeasonReward, pass is not null && pass.HasUncollectedRewards(BattlepassLineKind.Regular));
        Set(TutorialFlagType.PremiumSeasonReward, pass is { Purchased: true } && pass.HasUncollectedRewards(BattlepassLineKind.Premium));
    }

    private void SetQuest(TutorialFlagType type, QuestGroup? group)
    {
        if (Find(type) is not { } flag) return;
        var quest = group?.Quests.FirstOrDefault(quest => quest.CanCollect);
        flag.CanBeShown = quest is not null;
        if (quest is not null) (flag.MetaSettings.QuestGroupId, flag.MetaSettings.QuestId) = (group!.Id.Value, quest.Id.Value);
    }

    private void Set(TutorialFlagType type, bool canBeShown) => Find(type)?.CanBeShown = canBeShown;

    /// <summary>Null for a hint that is over.</summary>
    private TutorialFlag? Find(TutorialFlagType type) => Model.GetFlag(type) is { Result: TutorialFlagResult.None } flag ? flag : null;
}
