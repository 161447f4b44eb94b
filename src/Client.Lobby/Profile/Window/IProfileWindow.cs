using Client.Screens;
using Client.Tutorials;
using Client.View;

namespace Client.Lobby;

/// <summary>The creature room: what the player owns and how it gets better. Each view is one region of the screen.</summary>
public interface IProfileWindow : IExtendedWindow
{
    IProfileSlotsView Slots { get; }

    IProfileInventoryView Inventory { get; }

    ITharnStatsView TharnStats { get; }

    IProfileButtonsView Buttons { get; }

    ITharnDescriptionView TharnDescription { get; }

    IAbilityDescriptionView AbilityDescription { get; }

    IWeaponDescriptionView WeaponDescription { get; }

    IArmorDescriptionView ArmorDescription { get; }

    ITharnFullInfoView TharnFullInfoView { get; }

    ISwipeView SwipeView { get; }

    IPromoVideoView PromoVideoView { get; }

    /// <summary>Says in passing why something can't be done.</summary>
    IProfileMessage Message { get; }

    /// <summary>Only what is about to be bought stays to be seen.</summary>
    /// <param name="active">Otherwise all comes back.</param>
    /// <param name="hasSlots">The row of slots takes part.</param>
    void SetConfirmation(bool active, bool hasSlots);

    /// <summary>The screen turns to something else.</summary>
    /// <param name="hasFullDescription">To creatures.</param>
    /// <param name="hasShortDescription">To what one of them carries.</param>
    void ChangeContent(bool hasFullDescription, bool hasShortDescription);

    /// <param name="currentFlag">What the player should find.</param>
    /// <param name="tharn">In the selected slot.</param>
    void ShowTharnProfileTutorialFlag(TutorialFlag currentFlag, ContentId? tharn);

    /// <param name="currentFlag">What the player should find.</param>
    /// <param name="tharn">Whose abilities are shown.</param>
    /// <param name="equipment">In the selected slot.</param>
    void ShowAbilityProfileTutorialFlag(TutorialFlag currentFlag, ContentId? tharn, ContentId? equipment);

    void ShowWeaponProfileTutorialFlag(TutorialFlag currentFlag);

    void ShowArmorProfileTutorialFlag(TutorialFlag currentFlag);

    void HideAllTutorialFlags();
}

/// <summary>The button that plays a creature's film.</summary>
public interface IPromoVideoView
{
    /// <summary>The film's address.</summary>
    UIMessage<string> Play { get; }

    void SetData(string url);

    void Hide();
}
