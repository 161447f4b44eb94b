/*
 * Plays promotional films through player, plugin and dispatcher over a local bridge, and checks
 * the analytics events and whether the card is shown. The class is itself that card: Show and Hide
 * set the flag the tests read. Answers arrive with a delay, so the tests step the runtime until a
 * state is reached.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Client.PromoVideos;
using Engine;
using Session.Analytics;
using VX.NativeServices;
using VX.Video;

namespace Client.Tests;

public sealed class PromoVideoTests : IVideoCard, IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly LocalBridge _bridge;
    private readonly JniDispatcher _device;
    private readonly VideoPlugin _plugin;
    private readonly PromoVideoPlayer _player;
    private readonly List<string> _events = [];
    private bool _isShown;

    public PromoVideoTests()
    {
        _bridge = new LocalBridge(_runtime.MainThread);
        _bridge.Add("android.os.Build$VERSION", new JavaClass { Fields = { ["SDK_INT"] = 34 } });
        // The film id "lost" is the one that ends in VIDEO_NOT_FOUND.
        new LocalVideos(_bridge, this, "lost").Add();
        _device = new JniDispatcher(_bridge);
        _plugin = new VideoPlugin(_device);
        var analytics = new AnalyticsService((name, parameters) => _events.Add($"{name} {string.Join(' ', parameters.Values)}"));
        _player = new PromoVideoPlayer(_plugin, analytics, _runtime.Sound);
    }

    public void Dispose()
    {
        // Disposal runs against the order of construction, so the plugin goes before the
        // dispatcher and bridge it was built on.
        _plugin.Dispose();
        _device.Dispose();
        _bridge.Dispose();
        _runtime.Dispose();
    }

    void IVideoCard.Show(Vector4 rect, string videoId, int seconds) => _isShown = true;

    void IVideoCard.Hide() => _isShown = false;

    [Theory]
    [InlineData("film", PromoVideoPlayerState.VideoPlaying, "3 load_video success", "4 play_video success")]
    [InlineData("lost", PromoVideoPlayerState.Error, "3 load_video error_VIDEO_NOT_FOUND")]
    public void TheStatisticsHearHowFarAFilmCame(string film, PromoVideoPlayerState end, params string[] steps)
    {
        _player.PlayVideo(film, new Vector4(0, 0, 640, 360), "store");
        Until(() => _player.State == end);
        _player.CloseVideo();
        // The card may go away some steps after the call to close, so this is waited for.
        Until(() => !_isShown);
        Assert.Equal(PromoVideoPlayerState.None, _player.State);
        // A failed film has no step 4 but is still closed with step 5.
        string[] expected = ["1 play_tap success", "2 create_youtube success", .. steps, "5 close_video success"];
        Assert.Equal(expected.Select(step => $"promo_video_funnel {film} store {step}"), _events);
    }

    [Fact]
    public void AFilmThatWasClosedBeforeItCameNeverPlays()
    {
        _player.PlayVideo("film", new Vector4(0, 0, 640, 360), "store");
        _player.CloseVideo();
        // The steps give a late answer time to arrive, which must neither show the card nor change
        // the state.
        for (var frame = 0; frame < 50; frame++) Step();
        Assert.Equal((PromoVideoPlayerState.None, false, 2), (_player.State, _isShown, _events.Count));
    }

    /// <summary>
    /// The compiler passes the text of the condition, so the wait is given words for what it waited
    /// for.
    /// </summary>
    private void Until(Func<bool> isDone, [CallerArgumentExpression(nameof(isDone))] string awaited = "") =>
        Waiting.Until(isDone, Step, awaited);

    private void Step()
    {
        _runtime.Step(0.01);
        // Real time has to pass for work on other threads, and simulated time alone would not give
        // them any.
        Thread.Sleep(1);
    }
}
