/*
 * Plays one film at a time through a chain of plugin callbacks: create the player, load the video,
 * play it. Each step that succeeds or fails sends one event and moves State on. PlayVideo captures
 * the value of _request and its callbacks compare it with the field, which DropPlayer raises, so
 * answers to an earlier call change nothing. Sound is suspended in PlayVideo and resumed only in
 * CloseVideo, so an Error must still be followed by CloseVideo.
 */
using System.Numerics;
using Engine;
using Session.Models;
using VX.Video;

namespace Client.PromoVideos;

/// <summary>Lets the device's player show the film, and tells the statistics how far it came. The game is silent meanwhile.</summary>
public sealed class PromoVideoPlayer(VideoPlugin plugin, IAnalyticsService analytics, ISoundDevice sound) : IPromoVideoPlayer
{
    private IVideoPlayer? _videoPlayer;
    private string _url = "";
    private string _placement = "";
    private int _request;

    public PromoVideoPlayerState State { get; private set; }

    public void PlayVideo(string url, Vector4 rect, string placement)
    {
        // Has to run before _request is captured below, because it raises the number; the other
        // way round, the callbacks of this very request would count as outdated.
        DropPlayer();
        (_url, _placement) = (url, placement);
        var (request, mainThread) = (_request, Runtime.Current.MainThread);
        sound.Suspend();
        Send(1, "play_tap");
        State = PromoVideoPlayerState.YoutubeLoading;
        plugin.CreateYoutube(rect, TakePlayer, Fail(2, "create_youtube"));

        void TakePlayer(IVideoPlayer player)
        {
            // It was closed before there was anything to see.
            if (request != _request)
            {
                // It was not stored in _videoPlayer, so DropPlayer could not reach it later.
                player.Dispose();
                return;
            }

            _videoPlayer = player;
            player.HideControls();
            Succeed(2, "create_youtube", PromoVideoPlayerState.VideoLoading);
            player.LoadVideo(url, false, Play, Fail(3, "load_video"));
        }

        void Play()
        {
            if (request != _request) return;
            Succeed(3, "load_video", PromoVideoPlayerState.VideoPlay);
            _videoPlayer?.Play(() => mainThread.Run(() => Succeed(4, "play_video", PromoVideoPlayerState.VideoPlaying)),
                Fail(4, "play_video"));
        }

        void Succeed(int number, string step, PromoVideoPlayerState state)
        {
            if (request != _request) return;
            Send(number, step);
            State = state;
        }

        // What fails at once is told on the device's own thread.
        Action<Exception> Fail(int number, string step) => error => mainThread.Run(() =>
        {
            // Compared inside the action that the main thread runs, so a CloseVideo that came
            // before it keeps State at None.
            if (request != _request) return;
            Send(number, step, "error_" + error.Message);
            State = PromoVideoPlayerState.Error;
        });
    }

    public void CloseVideo()
    {
        DropPlayer();
        sound.Resume();
        Send(5, "close_video");
        State = PromoVideoPlayerState.None;
    }

    /// <summary>What it still answers is nobody's business any more.</summary>
    private void DropPlayer()
    {
        // Raised even without a player, since CreateYoutube may still be under way: a request that
        // captured 3 finds 4 here and disposes what it receives.
        _request++;
        _videoPlayer?.Dispose();
        _videoPlayer = null;
    }

    private void Send(int number, string step, string result = "success") => analytics.SendEvent(
        "promo_video_funnel",
        new Dictionary<string, object>
        {
            ["event_id"] = _url, ["placement"] = _placement, ["step_number"] = number, ["step"] = step, ["result"] = result,
        });
}
