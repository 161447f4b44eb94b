using Client.Screens;
using Client.VideoAds;
using Session.Models;
using Tharn.Common.Logger;

namespace Client.Lobby;

/// <summary>Shows a video and then fetches what the player has watched it for. Ask for one, and say how the backend is asked.</summary>
public sealed class VideoRewardUpdater(IVideoAdsProvider provider, BusySpinner spinner, ICommonDialog dialog) : LobbyUpdater
{
    private const string Refused = "meta_server_error";

    private IVideoAdInstance? _ad;
    private IDisposable? _wait;
    private Func<Task<bool>>? _claim;
    private Action? _onFailure;

    public bool IsAvailable => provider.IsAvailable;

    /// <param name="placement">What the catalog calls the place that it is watched for.</param>
    /// <param name="claim">Asks the backend and shows what has come; false when it refused, and the player has been told.</param>
    /// <param name="onFailure">Hears that there will be no reward.</param>
    public void Watch(string placement, Func<Task<bool>> claim, Action? onFailure = null)
    {
        if (_ad is not null || spinner.IsBusy) return;
        if (!provider.IsAvailable)
        {
            ShowError();
            onFailure?.Invoke();
            return;
        }

        (_claim, _onFailure, _wait, _ad) = (claim, onFailure, spinner.Show(), provider.Show(placement));
    }

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        // Nothing may cover a dialog that has to be pressed first.
        if (_ad is { State: VideoAdShowState.Error }) _wait?.Dispose();
        if (_ad is { State: VideoAdShowState.Error } failed && !dialog.IsShown)
        {
            if (!failed.IsSkipped && failed.Result != Refused) ShowError();
            var onFailure = _onFailure;
            End();
            onFailure?.Invoke();
        }
        else if (_ad is { State: VideoAdShowState.Success } ad && model.MetaData is { State: MetaState.Connected })
        {
            provider.SendVideoAdFunnelEvent(ad, 4, "meta_request");
            ad.State = VideoAdShowState.PostProcess;
            Claim(ad);
        }

        return false;
    }

    public override void Exit() => End();

    private async void Claim(IVideoAdInstance ad)
    {
        var isClaimed = false;
        try
        {
            isClaimed = await _claim!();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }

        if (!isClaimed) (ad.State, ad.Result) = (VideoAdShowState.Error, Refused);
        provider.SendVideoAdFunnelEvent(ad, 5, "meta_response");
        // The place may have closed meanwhile.
        if (isClaimed && ad == _ad) End();
    }

    private void End()
    {
        if (_ad is not null) provider.DisposeAd(_ad);
        _wait?.Dispose();
        (_ad, _wait, _claim, _onFailure) = (null, null, null, null);
    }

    private void ShowError()
    {
        dialog.SetData("shop.error.1.header", "common.button.ok", "ad.popup.text");
        dialog.Show();
    }
}
