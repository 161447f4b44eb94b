using Client.Screens;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The lobby's cinema: some videos a day, each for the same reward.</summary>
public sealed class CinemaUpdater(
    ILobbyWindow lobbyWindow, ICinemaPopup cinemaPopup, ICommonTooltipPopup tooltipPopup, VideoRewardUpdater videos,
    RewardPopupUpdater rewards, Refusals refusals,
    PopupSequenceUpdater sequence, IMetaData metaData) : LobbyUpdater
{
    private static readonly TimeSpan RefreshPeriod = TimeSpan.FromSeconds(10);

    private DateTimeOffset _refreshesAt;

    private CinemaVideoAd? Cinema => metaData.LatestPlayerSnapshot?.CinemaVideoAd.GetOrElse(null);

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (Cinema is not { } cinema) return false;
        if (lobbyWindow.Cinema && !sequence.IsProcessing) cinemaPopup.Show();
        if (cinemaPopup.Close.TryGet()) cinemaPopup.Hide();
        if (cinemaPopup.ShowVideoAd.TryGet()) videos.Watch(cinema.Settings.Placement, Receive, cinemaPopup.Hide);
        return false;
    }

    public override void TakePlayer(IMetaData metaData)
    {
        if (Cinema is not { } cinema) return;
        cinemaPopup.SetView(
            cinema.ViewCount > 0, cinema.IsVideoAdLimitReached() ? 0 : cinema.AvailableViewCount,
            RewardParser.ParseWellKnownLootBox(metaData, cinema.Settings.Content), tooltipPopup);
    }

    public override void Show(IMetaData metaData)
    {
        if (!videos.IsAvailable || Cinema is not { } cinema)
        {
            if (cinemaPopup.IsShown) cinemaPopup.Hide();
            lobbyWindow.Banners.UpdateCinemaBanner(0);
            return;
        }

        lobbyWindow.Banners.UpdateCinemaBanner(cinema.AvailableViewCount);
        var (now, all) = (metaData.MetaServerTime, metaData.LatestPlayerSnapshot!.VideoAdGlobal);
        var isOver = all.IsLimitReached && !all.IsLimitReachedAt(now);
        if (cinema.TimeToReset(now).TryGetValue(out var left))
        {
            if (cinemaPopup.IsShown) cinemaPopup.UpdateTimer(left);
            isOver |= left == TimeSpan.Zero;
        }

        if (!isOver || now < _refreshesAt) return;
        // The backend counts anew.
        _refreshesAt = now + RefreshPeriod;
        _ = metaData.GetPlayerSnapshot(reloadFromServer: true);
    }

    private async Task<bool> Receive()
    {
        var response = await metaData.ReceiveCinemaVideoAd();
        if (!refusals.IsDone(response, isFree: true)) return false;
        rewards.ShowNewItems(
            MetaResponseParser.Parse(metaData, response.Events), "thanks.for.watching", "common.your.reward",
            disable3dViewOnClose: true);
        return true;
    }
}
