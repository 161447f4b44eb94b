using Client.Screens;
using Client.Tutorials;
using Session.Models;
using Session.Preferences;

namespace Client.Lobby;

/// <summary>Offers the hints once more to a player who was away for long.</summary>
public sealed class TutorialWelcomeBackUpdater(
    ITutorialWelcomeBackPopup tutorialWelcomeBackPopup, IPrefsDataProvider preferences, ITutorialModel? tutorial = null) : LobbyUpdater
{
    private readonly ITutorialModel _tutorialModel = tutorial ?? new FakeTutorialModel();

    public bool IsShown => tutorialWelcomeBackPopup.IsShown;

    public void Show(int daysSinceLastLogin)
    {
        tutorialWelcomeBackPopup.Show();
        tutorialWelcomeBackPopup.SetDaysSinceLastLogin(daysSinceLastLogin);
        _tutorialModel.RetryTutorial();
    }

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        // Testers need not stay away for months.
        if (preferences.CommonData.DebugData.TutorialWelcomeBack) Show(int.MaxValue);
        if (tutorialWelcomeBackPopup.Reset.TryGet())
        {
            tutorialWelcomeBackPopup.Hide();
            _tutorialModel.ResetTutorial();
        }

        if (tutorialWelcomeBackPopup.Close.TryGet()) tutorialWelcomeBackPopup.Hide();
        return false;
    }
}

/// <summary>Greets a player who was away for long.</summary>
public sealed class TutorialWelcomeBackSequenceElement(TutorialWelcomeBackUpdater tutorialWelcomeBackUpdater) : IPopupSequenceElement
{
    /// <summary>The backend may not have heard of it when the player closes the popup.</summary>
    private bool _wasShown;

    public bool TryShow(IApplicationModel applicationModel)
    {
        if (_wasShown || applicationModel.MetaData!.LatestPlayerSnapshot!.Tutorial is not { RetryNotificationEnabled: true } tutorial)
            return false;
        tutorialWelcomeBackUpdater.Show(tutorial.DaysSinceLastLogin);
        return _wasShown = true;
    }

    public void Update(IApplicationModel applicationModel, out bool keepShowing) => keepShowing = tutorialWelcomeBackUpdater.IsShown;
}
