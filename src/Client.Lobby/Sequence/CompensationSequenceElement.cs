using Client.Screens;
using Session.Models;
using Session.Preferences;

namespace Client.Lobby;

/// <summary>Tells a player once that things of his have left the game, and leads him to the list of what he got for them.</summary>
public sealed class CompensationSequenceElement(
    ICompensationPopup popup, IInboxWindow inbox, InboxUpdater inboxUpdater, IPrefsDataProvider preferences)
    : IPopupSequenceElement
{
    public bool TryShow(IApplicationModel applicationModel)
    {
        if (preferences.AccountData is not { IsCompensationPopupShown: false } account
            || applicationModel.MetaData!.LatestPlayerSnapshot!.Profile.RediriCompensationReport.GetOrElse("") is not { Length: > 0 })
        {
            return false;
        }

        account.IsCompensationPopupShown = true;
        popup.Show();
        return true;
    }

    public void Update(IApplicationModel applicationModel, out bool keepShowing)
    {
        if (popup.Close.TryGet()) popup.Hide();
        if (popup.Inbox)
        {
            inboxUpdater.Open(applicationModel.MetaData!);
            inbox.ShowCompetitionNews();
        }

        keepShowing = popup.IsShown || inbox.IsShown;
    }
}
