using Client.Tutorials;
using Client.View;
using Engine;
using Nexarch.Domain.Model.Bundles;
using Session.Models;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Opens the inbox from the bar along the top, and does what its entries ask for.</summary>
public sealed class InboxUpdater(
    IMetaUpBarWindow bar, IInboxWindow inbox, NewsShelf news, INotifyHelper notify, ITharnDb tharnDb, PopupSequenceUpdater sequence,
    IViewStateSetter view, BaseViewStateArgs viewArgs,
    ITutorialModel? tutorial = null) : LobbyUpdater
{
    /// <summary>The game's pages, by the settings of the catalog that name them.</summary>
    private readonly (UIMessage Pressed, string Setting)[] _socialPages =
    [
        (inbox.Facebook, "social/facebook_url"), (inbox.Youtube, "social/youtube_url"), (inbox.Twitter, "social/twitter_url"),
        (inbox.Reddit, "social/reddit_url"), (inbox.Discord, "social/discord_url"),
    ];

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

        foreach (var (pressed, setting) in _socialPages)
        {
            if (pressed.TryGet()) Runtime.Current.OpenAddress(FindAddress(model.MetaData!, setting));
        }

        if (!inbox.NewsButton(out var action)) return false;
        var link = action switch
        {
            InboxActionId.GoToLink => inbox.GetLink(),
            InboxActionId.InviteFriends => FindAddress(model.MetaData!, RateUsUpdater.AddressSetting),
            _ => null,
        };
        if (!string.IsNullOrEmpty(link)) Runtime.Current.OpenAddress(link);
        if (action != InboxActionId.Play) return false;
        operations.StartGameSearching();
        view.SetNewState(viewArgs.ViewStateFactory.CreateGameSearchingViewState());
        return true;
    }

    public override void Show(IMetaData metaData)
    {
        if (metaData.MetaServerTime < _looksAgainAt) return;
        _looksAgainAt = metaData.MetaServerTime.AddSeconds(1);
        bar.SetInboxNotify(notify.Inbox || news.HasUnread);
    }

    public void Open(IMetaData metaData)
    {
        var report = metaData.LatestPlayerSnapshot!.Profile.RediriCompensationReport.GetOrElse("");
        inbox.SetTutorialHint(tutorial is { TutorialIsDisabled: true });
        inbox.Show(
            metaData.PlayerId, news.GetAllActiveNews(), news.IsUnread, CompensationUtils.GetCompensationNewsData(metaData),
            report.Length > 0 ? CompensationUtils.GenerateCompensationList(metaData, tharnDb, report) ?? "" : "");
        foreach (var (page, setting) in _socialPages) inbox.ShowSocialPage(page, FindAddress(metaData, setting).Length > 0);
        news.MarkAllAsRead();
        notify.Inbox = false;
        bar.SetInboxNotify(false);
    }

    private static string FindAddress(IMetaData metaData, string setting) =>
        metaData.Catalog.Raw.Settings.GetStringOptional(setting).GetOrElse("")!;
}
