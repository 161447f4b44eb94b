using Client.Screens;
using Client.Tutorials;
using Client.View;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>The player's home between battles.</summary>
public interface ILobbyWindow : IExtendedWindow, IFloatingMessage
{
    bool Play { get; }

    bool CreateSquad { get; }

    bool JoinSquad { get; }

    bool SquadsMenu { get; }

    bool Help { get; }

    bool Quests { get; }

    bool Tutorial { get; }

    bool Feedback { get; }

    bool Bank { get; }

    bool Dna { get; }

    bool RealOffers { get; }

    bool AdOffers { get; }

    bool Cinema { get; }

    bool Premium { get; }

    bool BattlePass { get; }

    void SetNotifies(bool tutorial, bool quests, bool newGroupTimer);

    void SetFeedbackTooltip(bool feedback);

    void SetDnaTooltip(bool dna, string localizationKey);

    void Open(bool isDelayed);

    void ShowTutorialFlag(TutorialFlag flag);

    void HideAllTutorialFlags();

    void SetStoreButtonNotification(bool isEnabled);

    void SetSupportNotify(bool active);

    void SetDnaNotification(bool isEnabled);

    void SetDnaEnabled(bool isEnabled);

    void SetQuestsEnabled(bool isEnabled);

    void HideBattlePassButton();

    void ShowSquadMenu(int playerRequiredLevel, bool isSquadsEnabled);

    void SquadAvailable(bool available);

    bool CanShowMessage();
}

/// <summary>The bar along the top of all lobby screens: wallet, player, way back.</summary>
public interface IMetaUpBarWindow : IExtendedWindow
{
    bool Back { get; }

    bool OpenPlayerProfile { get; }

    bool Inbox { get; }

    bool Settings { get; }

    bool Bank { get; }

    bool ToBattle { get; }

    bool IsExpAnimationPlaying { get; }

    bool Leagues { get; }

    bool Premium { get; }

    bool KeysShop { get; }

    void SetCurrency(int soft, int hard);

    void SetPlayerInfo(string name, bool hasLevel, int level, int maxLevel);

    void SetExpUp(float exp, float previousExp, int level);

    void SetExp(float exp, bool maxLevel, int level);

    void SetInboxNotify(bool val);

    void SetLobbyState(bool isLobby);

    void SetWindowName(string nameKey);

    void SetWindowName(string nameKey, int tharnId);

    /// <param name="currencyType">1 soft, 2 hard, anything else hides both hints.</param>
    void SetHaveNoMoney(int currencyType);

    void SetSettingsNotify(bool val);

    void ShowTutorial(TutorialFlagType flagType, bool isTharnProfile);

    void HideAllTutorialFlags();

    void BuySlot();

    void SetPremiumData(bool active, bool keysBonusEnabled, double keysBonus, double softBonus);

    void UpdatePremiumTimer(TimeSpan tillEnd);

    void SetKeyCurrency(bool isActive, int currentKeys);
}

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
