/*
 * Runs a card in place of each film: the card is redrawn once a second while listeners hear the
 * states a real player would report. Add registers the Android classes with the bridge, and each
 * view created gets its own Film with its own listeners, position and clock. The player's calls
 * reach that state through bridge.Post; a load or cue sets the film, and Play counts its seconds.
 * Raising _run ends the clock that was running before.
 */
using System.Numerics;
using VX.Video;

namespace VX.NativeServices;

/// <summary>Where the stand-in for a film is seen: the client draws a card, a test looks at what it would show.</summary>
public interface IVideoCard
{
    /// <param name="rect">Left, top, width and height in screen pixels; empty for the whole window.</param>
    /// <param name="seconds">How long the film has run.</param>
    void Show(Vector4 rect, string videoId, int seconds);

    void Hide();
}

/// <summary>Stands for the player of films. It fetches none: a card with the film's name runs for some seconds in its place.</summary>
/// <param name="missing">Films that can't be played.</param>
public sealed class LocalVideos(LocalBridge bridge, IVideoCard card, params string[] missing)
{
    private const int Length = 15;

    public void Add()
    {
        var manager = new JavaClass { { "removeViewImmediate", _ => { } }, { "addView", _ => { } } };
        bridge.Activity.Add("findViewById", _ => new JavaClass { { "addView", _ => { } } });
        bridge.Activity.Add("getWindow", _ => new JavaClass
        {
            { "addFlags", _ => { } }, { "clearFlags", _ => { } }, { "getWindowManager", _ => manager },
            { "getDecorView", _ => new JavaClass() },
            { "getAttributes", _ => null },
        });
        // Place reads these four fields with casts to int, so whoever sets them must store boxed
        // ints.
        bridge.Add("android.widget.FrameLayout$LayoutParams", arguments => new JavaClass
        {
            Fields = { ["width"] = arguments[0], ["height"] = arguments[1], ["leftMargin"] = 0, ["topMargin"] = 0 },
        });
        bridge.Add(AndroidYoutubePlayer.ViewClass, _ => new Film(bridge, card, missing).CreateView());
    }

    /// <summary>One view with its player. Everything happens on the main thread, after the call that wanted it.</summary>
    private sealed class Film(LocalBridge bridge, IVideoCard card, string[] missing)
    {
        private readonly List<object?> _listeners = [];
        private object? _fullScreenListener;
        private Vector4 _rect;
        private string _videoId = "";
        private int _seconds;
        /// <summary>
        /// Number of the current clock. Load, Play, pause and release raise it, and a Play that
        /// wakes to another number than its own stops without telling the listeners.
        /// </summary>
        private int _run;

        public JavaClass CreateView()
        {
            var player = CreatePlayer();
            return new JavaClass
            {
                { "addFullScreenListener", arguments => { _fullScreenListener = arguments[0]; } },
                { "removeFullScreenListener", _ => { _fullScreenListener = null; } },
                { "getPlayerUiController", _ => new JavaClass { { "showFullscreenButton", _ => { } } } },
                { "getYouTubePlayerWhenReady", arguments => bridge.Tell(arguments[0], "onYouTubePlayer", player) },
                { "setLayoutParams", arguments => Place((JavaClass)arguments[0]!) },
                { "enterFullScreen", _ => bridge.Tell(_fullScreenListener, "onYouTubePlayerEnterFullScreen") },
                { "exitFullScreen", _ => bridge.Tell(_fullScreenListener, "onYouTubePlayerExitFullScreen") },
                { "inflateCustomPlayerUi", _ => { } },
                { "getParent", _ => new JavaClass { { "removeView", _ => { } } } },
                { "release", _ => bridge.Post(() =>
                    {
                        _run++;
                        card.Hide();
                    }) },
            };
        }

        private JavaClass CreatePlayer() => new()
        {
            { "addListener", arguments => bridge.Post(() => _listeners.Add(arguments[0])) },
            { "removeListener", arguments => bridge.Post(() => _listeners.Remove(arguments[0])) },
            { "loadVideo", arguments => bridge.Post(() => Load((string)arguments[0]!, isPlaying: true)) },
            { "cueVideo", arguments => bridge.Post(() => Load((string)arguments[0]!, isPlaying: false)) },
            { "play", arguments => bridge.Post(() => _ = Play()) },
            { "pause", _ => bridge.Post(() =>
                {
                    // _seconds stays, so a later play goes on from there: paused 3.4 seconds in,
                    // the card stands at 3 and shows 4 one full second after play.
                    _run++;
                    Tell("onStateChange", "PAUSED");
                }) },
        };

        private void Place(JavaClass place)
        {
            var (width, height) = ((int)place.Get("width")!, (int)place.Get("height")!);
            // A negative width, such as Android's -1 for match-parent, gives the empty rect that
            // means the whole window. Otherwise 640 by 360 with margins 10 and 20 becomes (10, 20,
            // 640, 360), which the card gets with the next Show.
            _rect = width < 0 ? default : new((int)place.Get("leftMargin")!, (int)place.Get("topMargin")!, width, height);
        }

        private void Load(string videoId, bool isPlaying)
        {
            (_videoId, _seconds) = (videoId, 0);
            // Raised before the check for missing films, so the previous film's clock ends even
            // when this one can't be played.
            _run++;
            if (missing.Contains(videoId))
            {
                Tell("onError", "VIDEO_NOT_FOUND");
                return;
            }

            card.Show(_rect, videoId, 0);
            if (isPlaying) _ = Play();
            else Tell("onStateChange", "VIDEO_CUED");
        }

        private async Task Play()
        {
            var run = ++_run;
            Tell("onStateChange", "PLAYING");
            // A play after the end finds _seconds at 15, so ENDED follows PLAYING at once; only a
            // load goes back to 0.
            while (_seconds < Length)
            {
                await Task.Delay(TimeSpan.FromSeconds(1));
                // The number may have changed during the wait. Without this check a pause would
                // not hold, and two plays in a row would count at double speed.
                if (run != _run) return;
                card.Show(_rect, _videoId, ++_seconds);
            }

            Tell("onStateChange", "ENDED");
        }

        private void Tell(string method, string value)
        {
            foreach (var listener in _listeners) bridge.Tell(listener, method, null, value);
        }
    }
}
