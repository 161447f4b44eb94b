using VX.NativeServices;

namespace VX.Video;

/// <summary>
/// The device's own view for films, over the game. Everything that it does happens on the device's interface thread; what it answers
/// arrives on the main thread, but for requests that fail at once.
/// </summary>
public sealed class AndroidYoutubePlayer : IVideoPlayer
{
    internal const string ViewClass = "com.youtubeplayer.core.player.views.YouTubePlayerView";

    private const string LayoutParams = "android.widget.FrameLayout$LayoutParams";
    private const int FillParent = -1;

    // The system's own numbers: android.R.id.content, and android.R.layout.simple_list_item_1 for controls that show nothing.
    private const int Content = 0x01020002;
    private const int NoControls = 0x01090003;
    private const int OldestSdk = 16;

    private readonly JniDispatcher _device;
    private readonly StateListener _states;
    private readonly FullScreenListener _fullScreen;
    private IJavaObject? _view;
    private IJavaObject? _player;

    private AndroidYoutubePlayer(JniDispatcher device, IJavaObject view, IJavaObject player, FullScreenListener fullScreen)
    {
        (_device, _view, _player, _fullScreen) = (device, view, player, fullScreen);
        _states = new StateListener(device);
        player.Call("addListener", _states);
    }

    public void Play(Action? onSuccess, Action<Exception>? onFailed) => WithPlayer(player =>
    {
        if (_states.Current == "PLAYING")
        {
            onSuccess?.Invoke();
        }
        else if (_states.Current == "UNSTARTED")
        {
            onFailed?.Invoke(new InvalidOperationException("Video unavailable"));
        }
        else
        {
            _states.Requests.Add("PLAYING", onSuccess, onFailed);
            player.Call("play");
        }
    });

    public void Pause(Action? onSuccess, Action<Exception>? onFailed) => WithPlayer(player =>
    {
        if (_states.Current != "PLAYING")
        {
            onFailed?.Invoke(new InvalidOperationException("Video not playing"));
            return;
        }

        _states.Requests.Add("PAUSED", onSuccess, onFailed);
        player.Call("pause");
    });

    public void LoadVideo(string videoId, bool autoPlay, Action? onSuccess, Action<Exception>? onFailed)
    {
        _device.Messages.RouteMessage(VideoPlugin.StateMessage, "Loading");
        WithPlayer(player =>
        {
            _states.Requests.Add(autoPlay ? "PLAYING" : "VIDEO_CUED", onSuccess, onFailed);
            player.Call(autoPlay ? "loadVideo" : "cueVideo", videoId, 0f);
        });
    }

    public void SetFullscreen(bool fullscreen) =>
        _device.DispatchOnUi(() => _view?.Call(fullscreen ? "enterFullScreen" : "exitFullScreen"));

    public void HideControls() => _device.DispatchOnUi(() => _view?.Call("inflateCustomPlayerUi", NoControls));

    public void Dispose() => _device.DispatchOnUi(() =>
    {
        if (_view is { } view)
        {
            view.Call("removeFullScreenListener", _fullScreen);
            (view.Call("getParent") as IJavaObject)?.Call("removeView", view);
            view.Call("release");
            view.Dispose();
            _view = null;
        }

        if (_player is { } player)
        {
            player.Call("removeListener", _states);
            _states.Requests.FailAll("Player was disposed");
            player.Dispose();
            _player = null;
        }

        PlatformHelper.SetHardwareAcceleration(_device, false);
        _device.DispatchOnEngine(() => _device.Messages.RouteMessage(VideoPlugin.StateMessage, "Unloaded"));
    });

    internal static void CreateView(JniDispatcher device, ViewRect rect, Action<IVideoPlayer>? onSuccess, Action<Exception>? onFailed)
    {
        using (var version = device.LoadJavaClass("android.os.Build$VERSION"))
        {
            if (version?.Get("SDK_INT") is not (int and > OldestSdk))
            {
                onFailed?.Invoke(new NotSupportedException("This os version doesn't supported"));
                return;
            }
        }

        device.DispatchOnUi(() =>
        {
            try
            {
                using var activity = device.GetAndroidContext();
                var view = device.Bridge.Create(ViewClass, activity);
                (activity?.Call("findViewById", Content) as IJavaObject)?.Call("addView", view);
                PlatformHelper.SetHardwareAcceleration(device, true);
                var fullScreen = new FullScreenListener(device, view, rect);
                view.Call("addFullScreenListener", fullScreen);
                view.Call("getYouTubePlayerWhenReady", new ReadyCallback(player =>
                {
                    var created = new AndroidYoutubePlayer(device, view, player, fullScreen);
                    device.DispatchOnEngine(() => onSuccess?.Invoke(created));
                }));
            }
            catch (Exception exception)
            {
                device.DispatchOnEngine(() => onFailed?.Invoke(exception));
            }
        });
    }

    private void WithPlayer(Action<IJavaObject> action) => _device.DispatchOnUi(() =>
    {
        if (_player is { } player) action(player);
    });

    private sealed class ReadyCallback(Action<IJavaObject> ready) : IJavaListener
    {
        public void Call(string method, params object?[] arguments)
        {
            if (method == "onYouTubePlayer" && arguments is [IJavaObject player]) ready(player);
        }
    }

    /// <summary>Knows the player's state, and tells the game of each one in its order.</summary>
    private sealed class StateListener(JniDispatcher device) : IJavaListener
    {
        public string Current { get; private set; } = "Unknown";

        public PendingRequests Requests { get; } = new();

        public void Call(string method, params object?[] arguments)
        {
            if (method == "onStateChange" && arguments is [_, { } state])
            {
                var name = Current = state.ToString() ?? "";
                device.DispatchOnEngine(() =>
                {
                    device.Messages.RouteMessage(VideoPlugin.StateMessage, name);
                    Requests.Fulfil(name);
                });
            }
            else if (method == "onError")
            {
                var message = arguments.ElementAtOrDefault(1)?.ToString() ?? "Error unknown";
                device.DispatchOnEngine(() => Requests.FailAll(message));
            }
        }
    }

    /// <summary>Gives the view its place, and takes it away while the film fills the screen.</summary>
    private sealed class FullScreenListener : IJavaListener
    {
        private readonly JniDispatcher _device;
        private readonly IJavaObject _view;
        private readonly ViewRect _rect;

        public FullScreenListener(JniDispatcher device, IJavaObject view, ViewRect rect)
        {
            (_device, _view, _rect) = (device, view, rect);
            if (rect.IsEmpty) (view.Call("getPlayerUiController") as IJavaObject)?.Call("showFullscreenButton", false);
            Place(rect.IsEmpty);
        }

        public void Call(string method, params object?[] arguments)
        {
            if (method == "onYouTubePlayerEnterFullScreen") Place(fillsWindow: true);
            else if (method == "onYouTubePlayerExitFullScreen") Place(fillsWindow: _rect.IsEmpty);
        }

        private void Place(bool fillsWindow)
        {
            using var place = fillsWindow
                ? _device.Bridge.Create(LayoutParams, FillParent, FillParent)
                : _device.Bridge.Create(LayoutParams, _rect.Width, _rect.Height);
            if (!fillsWindow)
            {
                place.Set("leftMargin", Math.Min(_rect.X, _rect.X + _rect.Width));
                place.Set("topMargin", Math.Min(_rect.Y, _rect.Y + _rect.Height));
            }

            _view.Call("setLayoutParams", place);
        }
    }
}
