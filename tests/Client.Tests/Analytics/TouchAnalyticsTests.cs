/*
 * Drives a headless Runtime with made-up touches and checks what the analytics classes send or
 * log. The AnalyticsService is built on a delegate that writes each event as one line of text into
 * a list, so a test compares whole events by name, parameter order and value. Presses go through
 * the runtime's input and need frames to take effect, which is why they come from one helper that
 * also steps the runtime. The leak test sends no events: it takes a snapshot, adds meshes and
 * reads the engine log.
 */
using System.Numerics;
using Client.Analytics;
using Client.Diagnostics;
using Engine;
using Session.Analytics;

namespace Client.Tests.Analytics;

public sealed class TouchAnalyticsTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly List<string> _events = [];
    private readonly AnalyticsService _analytics;

    /// <summary>
    /// An event becomes its name, a space and then key=value pairs joined by commas, in the order
    /// in which the parameters came. The assertions depend on that order.
    /// </summary>
    public TouchAnalyticsTests() => _analytics = new AnalyticsService((name, parameters) =>
        _events.Add($"{name} {string.Join(", ", parameters.Select(one => $"{one.Key}={one.Value}"))}"));

    public void Dispose()
    {
        // UiAnalyticsService is static and would keep the service of this test beyond its end, so
        // it is taken out before the runtime goes.
        UiAnalyticsService.Initialize(null);
        _runtime.Dispose();
    }

    [Fact]
    public void PressesCountByCellAndByTheScreenThatWasSeen()
    {
        // 1280 by 640 gives the aspect ratio 2, and a grid of 256 by 128 makes a cell 5 pixels
        // wide and high.
        _runtime.Screen.Resize(1280, 640);
        var heatmap = new HeatmapHelper(_runtime, _analytics);
        // A press before SetActive(true) must leave no trace: neither "unseen" nor its press at
        // (10, 10) turns up in the events below.
        heatmap.ChangeWindow("unseen");
        Press(new Vector2(10, 10));
        heatmap.SetActive(true);
        heatmap.ChangeWindow("lobby");
        // This press and the next are less than a cell apart and count together as cell 101, 120
        // with count=2. The one at (0, 0) gets an event of its own.
        Press(new Vector2(503, 601));
        Press(new Vector2(504.9f, 604));
        Press(new Vector2(0, 0));
        Assert.Empty(_events);
        // Leaving a screen is what sends its counts. Until here the list is empty, and the events
        // still carry the name "lobby".
        heatmap.ChangeWindow("store");
        Assert.Equal(
            [
                "heatmap screen=lobby, aspect_ratio=2, size=256x128, x=101, y=120, count=2",
                "heatmap screen=lobby, aspect_ratio=2, size=256x128, x=0, y=0, count=1",
            ],
            _events);
        // No change of screen follows these presses, so the heatmap has to send by itself once
        // enough have piled up. The last event holds all 151.
        for (var press = 0; press < 151; press++) Press(new Vector2(1, 1));
        Assert.EndsWith("screen=store, aspect_ratio=2, size=256x128, x=0, y=0, count=151", _events[^1]);
    }

    [Fact]
    public void TapsAndSlidersAreToldOnlyOfWhoeverIsAsked()
    {
        using var log = EngineLog.Record();
        UiAnalyticsService.Watch(_runtime.Pointers);
        var canvas = new SceneObject("Canvas");
        canvas.AddComponent<RectTransform>();
        canvas.AddComponent<Canvas>();
        // Anchors from zero to one stretch this object and the button in it over the whole parent,
        // so that the press at (100, 100) hits. The event names "Play", the parent, and not the
        // object called "Button".
        var whole = new SceneObject("Play", canvas.Transform);
        (whole.AddComponent<RectTransform>().AnchorMin, whole.Rect!.AnchorMax) = (Vector2.Zero, Vector2.One);
        var button = new SceneObject("Button", whole.Transform);
        (button.AddComponent<RectTransform>().AnchorMin, button.Rect!.AnchorMax) = (Vector2.Zero, Vector2.One);
        button.AddComponent<Image>();
        var play = button.AddComponent<Button>();
        var slider = new SceneObject("Music", canvas.Transform);
        var bar = slider.AddComponent<Slider>();
        slider.AddComponent<UiAnalyticsSlider>();
        _runtime.Step(0.1);
        UiAnalyticsService.SetScreenName("lobby");
        Press(new Vector2(100, 100));
        // With no service set yet, the tap goes to the log only; _events gets nothing from it, as
        // the last assertion shows.
        Assert.Equal([" UiAnalytics event button_tap was sent  screen_name : lobby button_name : Play action : tap"],
            log.Lines.Select(line => line.Text));
        UiAnalyticsService.Initialize(_analytics);
        // Many buttons go off with the press that they take.
        play.Clicked.AddListener(() => play.Interactable = false);
        Press(new Vector2(100, 100));
        // The slider reports when it goes inactive, not while it moves. The small step to 0.005
        // sends nothing, while 0.52 is sent as result=0.52 the next time it is switched off.
        bar.Value = 0.005f;
        slider.Active = false;
        slider.Active = true;
        bar.Value = 0.52f;
        slider.Active = false;
        Assert.Equal(
            ["button_tap screen_name=lobby, button_name=Play, action=tap",
                "button_tap screen_name=lobby, button_name=Music, action=slider, result=0.52"],
            _events);
    }

    [Fact]
    public void OnlyWhatCameSinceIsALeak()
    {
        var texture = new Texture(256, 256, new byte[256 * 256 * 4]) { Name = "Paint" };
        // The size counts the whole mip chain at 4 bytes a pixel: 256² + 128² and so on down to 1²
        // is 87381 pixels, times 4 is 349524 bytes.
        Assert.Equal(349524, MemoryLeakChecker.GetTextureSize(texture));
        Show("Old", new Mesh { Positions = new Vector3[3] });
        var checker = new MemoryLeakChecker(_runtime);
        // Whatever exists at this point, the texture and the mesh of "Old", is the baseline and
        // must not be reported later.
        checker.CollectData();
        var mesh = new Mesh { Positions = new Vector3[4] };
        Show("New", mesh);
        // Two renderers share one mesh, which makes one leak and one line, told under the name of
        // the first.
        Show("Twin", mesh);
        using var log = EngineLog.Record();
        checker.DumpLeaks();
        Assert.Equal(["Mesh leak: New : 4 verts"], log.Lines.Select(line => line.Text));
    }

    private static void Show(string name, Mesh mesh) => new SceneObject(name).AddComponent<MeshRenderer>().Mesh = mesh;

    private void Press(Vector2 position)
    {
        // Each phase needs a frame of its own, or the runtime would never see the touch begin. The
        // empty frame after the loop lifts the finger, so the next press starts as a new touch.
        foreach (var phase in (TouchPhase[])[TouchPhase.Began, TouchPhase.Ended])
        {
            _runtime.Input.SetTouches([new Touch(0, position, default, phase)]);
            _runtime.Step(0.01);
        }

        _runtime.Input.SetTouches([]);
        _runtime.Step(0.01);
    }
}
