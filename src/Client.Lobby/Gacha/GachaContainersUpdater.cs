using Client.Screens;
using Session.Models;

namespace Client.Lobby;

/// <summary>
/// Shows one container, opens it for keys or a video, and then what it held. One that is only announced can be looked into as well.
/// </summary>
public sealed class GachaContainersUpdater(
    IGachaKeyContainerPopup popup, VideoRewardUpdater videos, BusySpinner spinner, ICommonTooltipPopup tooltipPopup,
    RewardPopupUpdater rewards, Refusals refusals, UpBarUpdater bar, IMetaData metaData) : LobbyUpdater
{
    private BlackMarketContainerViewData? _viewData;
    private string? _videoAdPlacement;
    private bool _updateViewData;

    /// <summary>The popup shows it as one that can be opened, and not as one that is only announced.</summary>
    private bool _isSold;

    public string? Kind => popup.IsShown ? _viewData?.Kind : null;

    public void Show(BlackMarketContainerViewData viewData)
    {
        (_viewData, _videoAdPlacement, _isSold) = (viewData, null, viewData.IsActive);
        Refresh();
        popup.Show();
    }

    /// <summary>The container is not as it was; it is shown so as soon as nothing plays.</summary>
    public void RefreshContainerData(BlackMarketContainerViewData viewData) => (_viewData, _updateViewData) = (viewData, true);

    public void SetFreeContainer(string videoAdPlacement)
    {
        if (!_isSold) return;
        _videoAdPlacement = videoAdPlacement;
        popup.SetFreeContainer();
    }

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (!popup.IsShown || _viewData is not { } data) return false;
        if (_updateViewData && !popup.IsOpening) Refresh();
        if (popup.Close.TryGet() && !popup.IsOpening) popup.Hide();
        if (popup.OpenContainerForAd.TryGet() && _videoAdPlacement is { } placement)
            videos.Watch(placement, () => Spin(metaData.GachaSpinViaVideoAd(data.Kind, data.SpinId), "thanks.for.watching", isFree: true));
        if (popup.OpenContainerForPrice.TryGet())
        {
            spinner.Run(async () =>
            {
                if (!await Spin(metaData.GachaSpinPayed(data.Kind, data.SpinId), "bigwindow.congrats", isFree: false)) popup.Hide();
            });
        }

        var isOver = data.IsScheduled && _isSold && !data.IsActuallyActiveNow(metaData.MetaServerTime.UtcDateTime);
        if (isOver && !spinner.IsBusy && !popup.IsOpening) popup.Hide();
        return false;
    }

    private async Task<bool> Spin(Task<MetaResponse> spin, string header, bool isFree)
    {
        bar.HoldsAmounts = true;
        var response = await spin;
        bar.HoldsAmounts = refusals.IsDone(response, isFree);
        if (!bar.HoldsAmounts) return false;
        var found = MetaResponseParser.Parse(metaData, response.Events);
        popup.OpenContainer(() =>
        {
            bar.HoldsAmounts = false;
            rewards.ShowNewItems(found, header, "common.your.reward", disable3dViewOnClose: true);
        });
        return true;
    }

    private void Refresh()
    {
        _updateViewData = false;
        if (_viewData is not { } data) return;
        if (_isSold && !data.IsActive)
        {
            popup.Hide();
            return;
        }

        _isSold = data.IsActive;
        popup.SetContainerData(data);
        popup.SetContainerRewards(data.Rewards, tooltipPopup);
    }
}
