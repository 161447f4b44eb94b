using Client.Tutorials;
using Session.Models;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Hints in the lobby itself: to battle, to the chest, and on to the other places.</summary>
public sealed class LobbyTutorialUpdater(
    TutorialScreens screens, ILobbyWindow lobbyWindow, ISlotPurchasePopup slotPurchasePopup, PopupSequenceUpdater popupSequenceUpdater)
    : MetaTutorialUpdater(screens)
{
    protected override void ShowTutorial(TutorialFlag flag)
    {
        base.ShowTutorial(flag);
        lobbyWindow.ShowTutorialFlag(flag, isNewcomer: TutorialModel.TutorialStartBattleCount == 0);
        slotPurchasePopup.ShowTutorialFlag(flag);
    }

    protected override void HideTutorial()
    {
        base.HideTutorial();
        lobbyWindow.HideAllTutorialFlags();
        slotPurchasePopup.HideAllTutorialFlags();
    }

    protected override void OnUpdate(IMetaData metaData)
    {
        base.OnUpdate(metaData);
        if (!popupSequenceUpdater.IsProcessing && metaData.LatestPlayerSnapshot!.BattleChest.ChestsCount > 0
            && lobbyWindow.BattleGiftWindow.CollectChest.TryGet()
            && TutorialRules.BattleChests.Select(TutorialModel.GetFlag).FirstOrDefault(flag => flag is not null) is { } chest)
        {
            Complete(chest.Settings.Type);
        }

        if (slotPurchasePopup.Purchase.TryGet(out _)) Complete(TutorialFlagType.SlotPurchase);
    }
}

/// <summary>Hints in the season's rows of rewards.</summary>
public sealed class BattlePassTutorialUpdater(TutorialScreens screens, IBattlePassWindow battlePassWindow) : MetaTutorialUpdater(screens)
{
    protected override bool PointToReward() => battlePassWindow.PointToReward();

    protected override void ShowTutorial(TutorialFlag flag)
    {
        base.ShowTutorial(flag);
        battlePassWindow.ShowTutorialFlag(flag);
    }

    protected override void HideTutorial()
    {
        base.HideTutorial();
        battlePassWindow.HideAllTutorialFlags();
    }

    protected override void OnUpdate(IMetaData metaData)
    {
        base.OnUpdate(metaData);
        if (!battlePassWindow.ClaimLine.TryGet(out var line)) return;
        if (line == BattlepassLineKind.Regular) Complete(TutorialFlagType.SeasonReward);
        else if (line == BattlepassLineKind.Premium) Complete(TutorialFlagType.PremiumSeasonReward);
    }
}

/// <summary>Hints in the black market. The pointer goes along into the container that the player looks at.</summary>
public sealed class BlackMarketTutorialUpdater(
    TutorialScreens screens, IBlackMarketWindow blackMarketWindow, IGachaKeyContainerPopup gachaKeyContainerPopup)
    : MetaTutorialUpdater(screens)
{
    protected override void ShowTutorial(TutorialFlag flag)
    {
        base.ShowTutorial(flag);
        blackMarketWindow.ShowTutorialFlag(flag);
    }

    protected override void HideTutorial()
    {
        base.HideTutorial();
        blackMarketWindow.HideAllTutorialFlags();
        gachaKeyContainerPopup.HideAllTutorialFlag();
    }

    protected override void OnUpdate(IMetaData metaData)
    {
        base.OnUpdate(metaData);
        if (TutorialModel.TutorialIsDisabled || CurrentFlag is not { } flag) return;
        if (gachaKeyContainerPopup.OpenContainerForPrice.TryGet() || gachaKeyContainerPopup.OpenContainerForAd.TryGet())
        {
            Complete(TutorialFlagType.GachaCrateOpen);
        }
        else if (blackMarketWindow.BuyContainer.TryGet(out var kind))
        {
            // All containers open in the same popup.
            gachaKeyContainerPopup.HideAllTutorialFlag();
            if (flag.Settings.Type == TutorialFlagType.GachaCrateOpen && flag.MetaSettings.GachaKind == kind)
                gachaKeyContainerPopup.ShowTutorialFlag();
        }
    }
}

/// <summary>Hints among the quests: which reward can be collected.</summary>
public sealed class QuestTutorialUpdater(TutorialScreens screens, IQuestsWindow questsWindow, IBattlePassTechPopup battlePassTechPopup)
    : MetaTutorialUpdater(screens)
{
    protected override bool PointToReward() => questsWindow.PointToReward();

    protected override void ShowTutorial(TutorialFlag flag)
    {
        base.ShowTutorial(flag);
        questsWindow.ShowTutorialFlag(flag);
        battlePassTechPopup.ShowTutorialFlag(flag);
    }

    protected override void HideTutorial()
    {
        base.HideTutorial();
        questsWindow.HideAllTutorialFlags();
    }

    protected override void OnUpdate(IMetaData metaData)
    {
        base.OnUpdate(metaData);
        if (!questsWindow.ClaimedQuestId.TryGet(out _, out var group)) return;
        if (group == TutorialRules.TutorialQuestGroupId) Complete(TutorialFlagType.TutorQuest);
        else if (group == TutorialRules.SeasonQuestGroupId) Complete(TutorialFlagType.SeasonQuest);
    }
}
