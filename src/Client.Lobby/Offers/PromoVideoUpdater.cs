using Client.PromoVideos;
using Client.Screens;
using Session.Models;

namespace Client.Lobby;

/// <summary>Shows the film about a creature or an offer in its frame, wherever the player has asked for it.</summary>
/// <param name="player">Null on a device that shows no films.</param>
public sealed class PromoVideoUpdater(
    IPromoVideoPopup popup, IStoreWindow storeWindow, ISingleOfferPopup singleOfferPopup, ICommonDialog dialog,
    IPromoVideoPlayer? player = null) : LobbyUpdater
{
    private (string Url, string Placement)? _wanted;

    public void Play(string url, string placement)
    {
        popup.Show();
        // The frame has its place when the next frame comes.
        _wanted = (url, placement);
    }

    public override void Exit() => Close(withError: false);

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (_wanted is { } wanted)
        {
            _wanted = null;
            player?.PlayVideo(wanted.Url, popup.GetVideoRect(), wanted.Placement);
        }

        if (storeWindow.PlayPromoVideo.TryGet(out var url)) Play(url, "store");
        if (singleOfferPopup.PlayPromoVideo.TryGet(out url)) Play(url, "single_offer");
        if (popup.Close.TryGet()) Close(withError: false);
        else if (player?.State == PromoVideoPlayerState.Error) Close(withError: true);
        else if (!popup.IsShown) StopVideo();
        return false;
    }

    private void Close(bool withError)
    {
        _wanted = null;
        if (popup.IsShown)
        {
            popup.Hide();
            if (withError)
            {
                dialog.SetData("shop.error.1.header", "common.button.ok", "ad.popup.text");
                dialog.Show();
            }
        }

        StopVideo();
    }

    private void StopVideo()
    {
        if (player is { State: not PromoVideoPlayerState.None }) player.CloseVideo();
    }
}
