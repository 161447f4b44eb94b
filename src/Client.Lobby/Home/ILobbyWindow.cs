using Client.Tutorials;
using Client.View;
using Session.Preferences;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The player's home between battles. A press is told in the frame in which it happened.</summary>
public interface ILobbyWindow : IExtendedWindow, IFloatingMessage, IChestScreen
{
    /// <summary>The player's team, as cells above the play button.</summary>
    ITeamSlotsView Slots { get; }

    ILobbyBannersView Banners { get; }

    /// <summary>The player has pressed beside all buttons: perhaps one of his creatures.</summary>
    bool Court { get; }

    bool Play { get; }

    bool CreateSquad { get; }

    bool JoinSquad { get; }

    bool SquadsMenu { get; }

    bool Help { get; }

    bool Quests { get; }

    bool Tutorial { get; }

    bool Feedback { get; }

    /// <summary>To the store.</summary>
    bool Bank { get; }

    /// <summary>To the black market.</summary>
    bool Dna { get; }

    bool RealOffers { get; }

    bool AdOffers { get; }

    bool Cinema { get; }

    bool Premium { get; }

    bool BattlePass { get; }

    /// <param name="tutorial">There are slides that the player has not seen.</param>
    /// <param name="quests">Quests have rewards to collect.</param>
    /// <param name="newGroupTimer">There are new quests.</param>
    void SetNotifies(bool tutorial, bool quests, bool newGroupTimer);

    void SetFeedbackTooltip(bool feedback);

    void SetDnaTooltip(bool dna, string localizationKey);

    /// <param name="isDelayed">Leaves the picture to a creature that walks in.</param>
    void Open(bool isDelayed);

    /// <param name="flag">What to point at.</param>
    /// <param name="isNewcomer">Otherwise he has begun the hints anew, and fought before.</param>
    void ShowTutorialFlag(TutorialFlag flag, bool isNewcomer);

    void HideAllTutorialFlags();

    void SetStoreButtonNotification(bool isEnabled);

    void SetSupportNotify(bool active);

    /// <param name="battlePass">Null for a player without one.</param>
    /// <param name="lastBattlePassSeasonData">Shown until the next season begins.</param>
    /// <param name="isActive">The season runs.</param>
    /// <param name="isEnabled">The catalog has battle passes.</param>
    void SetBattlePassButton(
        Battlepass? battlePass, LastBattlePassSeasonData? lastBattlePassSeasonData, DateTimeOffset metaTime, bool isActive, bool isEnabled);

    void SetDnaNotification(bool isEnabled);

    void SetDnaEnabled(bool isEnabled);

    void SetQuestsEnabled(bool isEnabled);

    void HideBattlePassButton();

    void ShowSquadMenu(int playerRequiredLevel, bool isSquadsEnabled);

    void SquadAvailable(bool available);

    bool CanShowMessage();
}
