using System.Numerics;
using Engine;
using VX.NativeServices;
using VX.Video;

namespace Device.Tests;

public sealed class VideoTests : DeviceFixture, IVideoCard
{
    private const string View = "YouTubePlayerView.";

    private readonly List<PlayerStatus> _states = [];
    private readonly List<string> _answers = [];
    private Vector4? _shown;

    public VideoTests() => new LocalVideos(Bridge, this, "lost").Add();

    void IVideoCard.Show(Vector4 rect, string videoId, int seconds) => _shown = rect;

    void IVideoCard.Hide() => _shown = null;

    [Theory]
    [InlineData(0, 0, 1600, 1000, 0, 50, 1600, 900)]
    [InlineData(0, 0, 2000, 900, 200, 0, 1600, 900)]
    [InlineData(10, 10, 0.005f, 500, 0, 0, 0, 0)]
    public void AFilmKeepsItsShape(float x, float y, float width, float height, int left, int top, int wide, int high) =>
        Assert.Equal(new ViewRect(left, top, wide, high), VideoPlugin.AlignRectAspect(new(x, y, width, height)));

    [Fact]
    public void ARequestEndsWithItsStateOrWithTheNextOne()
    {
        using var plugin = new VideoPlugin(Services);
        plugin.OnPlayerStatusChanged += _states.Add;
        IVideoPlayer? player = null;
        plugin.CreateYoutube(new(0, 0, 1600, 1000), created => player = created, null);
        Until(() => player is not null);

        player!.Pause(null, Note("pause"));
        Load("first");
        Load("second");
        // Both are on their way before the device answers either.
        using var sent = new ManualResetEventSlim();
        Services.DispatchOnUi(sent.Set);
        Waiting.Until(() => sent.IsSet);
        Until(() => _answers.Contains("second"));
        Assert.Equal(["pause: Video not playing", "first: Interrupted by another call", "second"], _answers);
        Assert.Equal(new Vector4(0, 50, 1600, 900), _shown);
        player.Play(() => _answers.Add("play"), null);
        Until(() => _answers.Contains("play"));
        Load("lost");
        Until(() => _answers.Contains("lost: VIDEO_NOT_FOUND"));
        player.Pause(null, Note("left"));
        player.Dispose();
        Until(() => _states.Contains(PlayerStatus.Unloaded) && _shown is null);
        Assert.Equal([PlayerStatus.Loading, PlayerStatus.Loading], _states[..2]);
        Assert.Contains(PlayerStatus.Videocued, _states);

        void Load(string id) => player!.LoadVideo(id, false, () => _answers.Add(id), Note(id));
    }

    /// <summary>Its screen was left while the device still prepared the player.</summary>
    [Fact]
    public void AFilmWhoseViewIsGoneNeverStarts()
    {
        using var plugin = new VideoPlugin(Services);
        plugin.OnPlayerStatusChanged += _states.Add;
        SceneDevice.Current = new SceneDevice(Platform, new Vibrator(Services), plugin);
        var view = new SceneObject("Film").AddComponent<VideoView>();
        SceneDevice.Current = null;
        view.LoadVideo("film");
        view.SceneObject.DestroyNow();
        Until(() => _states.Contains(PlayerStatus.Unloaded));
        Assert.Null(_shown);
    }

    [Fact]
    public void TheDevicesOwnViewShowsTheFilm()
    {
        using var plugin = new VideoPlugin(Services);
        plugin.OnPlayerStatusChanged += _states.Add;
        IVideoPlayer? player = null;
        plugin.CreateYoutube(new(0, 0, 1600, 1000), created => player = created, null);
        Until(() => player is not null);
        player!.LoadVideo("film", true, () => _answers.Add("plays"), null);
        Until(() => _answers.Count == 1);
        player.Pause(() => _answers.Add("rests"), null);
        Until(() => _answers.Count == 2);
        player.SetFullscreen(true);
        Until(() => ViewCalls().Count(call => call.StartsWith("setLayoutParams")) == 2);
        player.HideControls();
        player.Dispose();
        Until(() => _states.Contains(PlayerStatus.Unloaded));
        Assert.Equal(
            [
                "setLayoutParams(FrameLayout$LayoutParams)", "addFullScreenListener(callback)", "getYouTubePlayerWhenReady(callback)",
                "addListener(callback)",
                "loadVideo(film, 0)", "pause()", "enterFullScreen()", "setLayoutParams(FrameLayout$LayoutParams)",
                "inflateCustomPlayerUi(17367043)",
                "removeFullScreenListener(callback)", "getParent()", "removeView(YouTubePlayerView)", "release()",
                "removeListener(callback)",
            ],
            ViewCalls());

        string[] ViewCalls() => [.. Calls.Calls.Where(call => call.StartsWith(View)).Select(call => call[View.Length..])];
    }

    private Action<Exception> Note(string request) => error => _answers.Add($"{request}: {error.Message}");
}
