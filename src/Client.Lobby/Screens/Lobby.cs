using Client.Screens;
using Client.Tutorials;
using Client.View;
using Tharn.Content;

namespace Client.Lobby;

public interface IQuestsWindow : IExtendedWindow
{
    /// <summary>Quest and quest group.</summary>
    UIMessage<string, string> ClaimedQuestId { get; }

    UIMessage<string> GotoQuestId { get; }

    UIMessage ToBattlePass { get; }

    /// <summary>The first of the shown countdowns has run out.</summary>
    bool NeedUpdateData { get; }

    /// <param name="currentTime">Unscaled seconds.</param>
    void Update(double currentTime);

    void ShowTutorialFlag(TutorialFlag flag);

    void HideAllTutorialFlags();
}

/// <summary>What the player owns and how it gets better.</summary>
public interface IProfileWindow : IExtendedWindow
{
    void SetConfirmation(bool active, bool hasSlots);

    void ChangeContent(bool hasFullDescription, bool hasShortDescription);

    void ShowWeaponProfileTutorialFlag(TutorialFlag currentFlag);

    void ShowArmorProfileTutorialFlag(TutorialFlag currentFlag);

    void HideAllTutorialFlags();
}

public interface IAutoCraftWindow : IExtendedWindow
{
    UIMessage BuyButton { get; }

    UIMessage HelpWalletButton { get; }

    UIMessage HelpCardButton { get; }

    UIMessage ToMarketButton { get; }

    UIMessage Close { get; }

    TutorialFlagType? ActiveTutorial { get; }

    void UpdatePhotos();

    void HideTutorialFlags();

    void Show(ICommonTooltipPopup tooltipPopup);
}

/// <summary>The rewards of all account levels, as a strip.</summary>
public interface IPlayerProfileWindow : IExtendedWindow
{
    void SetRewardsByLevel(
        IReadOnlyDictionary<int, IReadOnlyList<BaseRewardContent>> rewardsByLevel, int currentLevel, ICommonTooltipPopup tooltipPopup);
}

public interface IPlayerLevelUpPopup : IExtendedWindow
{
    UIMessage Close { get; }

    void SetLevel(int level);
}

public interface IPlayerProfileHintPopup : IExtendedWindow
{
    UIMessage Close { get; }
}
