using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The daily gift in the store: free once, then for videos.</summary>
public sealed class RegularGiftUpdater(
    IStoreWindow storeWindow, RewardPopupUpdater rewards, VideoRewardUpdater videos, BusySpinner spinner, Refusals refusals,
    IMetaData metaData) : LobbyUpdater
{
    private RegularGiftKind _kind;

    /// <summary>It waits and is free.</summary>
    public bool IsAvailable => _kind == RegularGiftKind.Free;

    /// <summary>It waits for whoever watches a video.</summary>
    public bool VideoAdIsAvailable => _kind == RegularGiftKind.VideoAd;

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (!storeWindow.IsShown || !storeWindow.CollectRegularChest.TryGet() || metaData.State != MetaState.Connected) return false;
        if (_kind == RegularGiftKind.Free) spinner.Run(() => CollectGiftAsync(RegularGiftKind.Free));
        if (_kind == RegularGiftKind.VideoAd)
            videos.Watch(metaData.LatestPlayerSnapshot!.RegularGift.Placement, () => CollectGiftAsync(RegularGiftKind.VideoAd));
        return false;
    }

    public override void Show(IMetaData metaData)
    {
        var (gift, now) = (metaData.LatestPlayerSnapshot!.RegularGift, metaData.MetaServerTime);
        gift.IsReadyToOpen(now, out _kind);
        if (_kind == RegularGiftKind.VideoAd && !videos.IsAvailable) _kind = RegularGiftKind.Unavailable;
        if (storeWindow.IsShown) storeWindow.UpdateRegularChest(_kind, gift.TimeToOpen(now));
    }

    private async Task<bool> CollectGiftAsync(RegularGiftKind kind)
    {
        var response = await metaData.CollectGift(kind);
        if (!refusals.IsDone(response, isFree: true)) return false;
        rewards.ShowNewItems(
            MetaResponseParser.Parse(metaData, response.Events),
            kind == RegularGiftKind.Free ? "bigwindow.congrats" : "thanks.for.watching", "common.your.reward", disable3dViewOnClose: true);
        return true;
    }
}
