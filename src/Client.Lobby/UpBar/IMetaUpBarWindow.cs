using Client.View;
using Session.Preferences;
using Tharn.Content;

namespace Client.Lobby;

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

    /// <summary>There is a way from the hard currency to more of it.</summary>
    bool SellsHard { set; }

    /// <summary>Who has premium can have it for longer.</summary>
    bool SellsPremium { set; }

    void SetPlayerInfo(string name, bool hasLevel, int level, bool maxLevel);

    /// <summary>Grows to a part of the level from another one, unless that was shown already.</summary>
    void SetExpUp(float exp, float previousExp, int level);

    void SetExp(float exp, bool maxLevel, int level);

    void SetInboxNotify(bool val);

    /// <param name="isLobby">Else the ways out take the player's place.</param>
    void SetLobbyState(bool isLobby);

    /// <summary>Off while something else has its room, such as the store's tabs. The name may change meanwhile.</summary>
    bool ShowsWindowName { set; }

    void SetWindowName(string nameKey);

    /// <param name="nameKey">A text with room for a creature's name.</param>
    void SetWindowName(string nameKey, int tharnId);

    /// <param name="currencyType">1 soft, 2 hard, anything else hides both hints.</param>
    void SetHaveNoMoney(int currencyType);

    void SetSettingsNotify(bool val);

    void ShowTutorial(TutorialFlagType flagType, bool isTharnProfile);

    void HideAllTutorialFlags();

    /// <summary>Steps aside for the creature that walks into the new slot.</summary>
    void BuySlot();

    /// <summary>Shows the way from what was shown last to what is so now.</summary>
    void SetLeagueData(LeagueData previousLeagueData, LeagueData currentLeagueData);

    void SetPremiumData(bool active, bool keysBonusEnabled, double keysBonus, double softBonus);

    void UpdatePremiumTimer(TimeSpan tillEnd);

    void SetKeyCurrency(bool isActive, int currentKeys);
}
