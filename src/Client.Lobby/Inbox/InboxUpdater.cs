using Client.Tutorials;
using Client.View;
using Engine;
using Session.Models;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Opens the inbox from the bar along the top, and does what its entries ask for.</summary>
public sealed class InboxUpdater(
    IMetaUpBarWindow bar, IInboxWindow inbox, NewsShelf news, INotifyHelper notify, ITharnDb tharnDb, PopupSequenceUpdater sequence, IViewStateSetter view, BaseViewStateArgs viewArgs,
    ITutorialModel? tutorial = null) : LobbyUpdater
{
    private DateTimeOffset _looksAgainAt;

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (bar.Inbox && !sequence.IsProcessing) Open(model.MetaData!);
        if (!inbox.IsShown) return false;
        if (inbox.Close.TryGet()) inbox.Hide();
        if (inbox.Tutorial.TryGet())
        {
            tutorial?.SwitchTutorial();
            inbox.SetTutorialHint(tutorial is { TutorialIsDisabled: true });
        }

        if (!inbox.NewsButton(out var action)) return false;
        if (action == InboxActionId.GoToLink && inbox.GetLink() is { Length: > 0 } link) Runtime.Current.OpenAddress(link);
        if (action != InboxActionId.Play) return false;
        operations.StartGameSearching();
        view.SetNewState(viewArgs.ViewStateFactory!.CreateGameSearchingViewState());
        return true;
    }

    public override void Show(IMetaData metaData)
    {
        if (metaData.MetaServerTime < _looksAgainAt) return;
        _looksAgainAt = metaData.MetaServerTime.AddSeconds(1);
        bar.SetInboxNotify(notify.Inbox || news.HasUnread);
    }

    private void Open(IMetaData metaData)
    {
        var report = metaData.LatestPlayerSnapshot!.Profile.RediriCompensationReport.GetOrElse("");
        inbox.SetTutorialHint(tutorial is { TutorialIsDisabled: true });
        inbox.Show(
            metaData.PlayerId, news.GetAllActiveNews(), CompensationUtils.GetCompensationNewsData(metaData),
            report.Length > 0 ? CompensationUtils.GenerateCompensationList(metaData, tharnDb, report) ?? "" : "");
        news.MarkAllAsRead();
        notify.Inbox = false;
        bar.SetInboxNotify(false);
    }
}
