using Client.View;
using Session.Models;

namespace Client.Lobby;

/// <summary>
/// The lobby's ways to the season, the quests, the leagues and the player himself, and the marks that say what waits there.
/// </summary>
public sealed class SeasonLobbyUpdater(
    ILobbyWindow lobbyWindow, IMetaUpBarWindow bar, IBattlePassTechPopup notice, INotifyHelper notify, PopupSequenceUpdater sequence,
    IViewStateSetter view,
    BaseViewStateArgs viewArgs) : LobbyUpdater
{
    private bool? _seasonIsActive;
    private (bool Tutorial, bool Unclaimed, bool New)? _marks;

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (notice.Close.TryGet()) notice.Hide();
        if (FindWay(model.MetaData!) is not { } way) return false;
        notice.Hide();
        view.SetNewState(way);
        return true;
    }

    public override void Show(IMetaData metaData)
    {
        var (quests, now, isActive) = (metaData.LatestPlayerSnapshot!.Quests, metaData.MetaServerTime, metaData.BattlePassIsActive);
        var marks = (
            notify.Tutorial, notify.QuestsNotifications.HasNotClaimedQuests(quests, isActive),
            notify.QuestsNotifications.HasNewGroupTimer(quests, isActive, now));
        if (_marks != marks) lobbyWindow.SetNotifies(marks.Item1, marks.Item2, marks.Item3);
        _marks = marks;
        // The button to a season that begins or ends just now.
        if (_seasonIsActive is { } before && before != isActive) lobbyWindow.ShowSeason(metaData, viewArgs.PrefsDataProvider?.AccountData);
        _seasonIsActive = isActive;
    }

    private BaseViewState? FindWay(IMetaData metaData)
    {
        if (notice.ToQuests.TryGet()) return new QuestsViewState(viewArgs, metaData.GetBattlePassQuestGroup());
        if (sequence.IsProcessing) return null;
        if (lobbyWindow.Quests) return new QuestsViewState(viewArgs);
        if (lobbyWindow.BattlePass) return new BattlePassViewState(viewArgs);
        if (bar.Leagues) return new LeaguesViewState(viewArgs);
        return bar.OpenPlayerProfile ? new PlayerProfileViewState(viewArgs) : null;
    }
}
