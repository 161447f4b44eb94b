using System.Numerics;

namespace Engine.Tests;

public sealed class CanvasTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly TextSource _files = new();
    private readonly RectTransform _canvas;

    public CanvasTests()
    {
        _canvas = new SceneObject("Canvas").AddComponent<RectTransform>();
        _canvas.AddComponent<Canvas>();
    }

    public void Dispose() => _runtime.Dispose();

    private SceneObject Show(string text)
    {
        _files["screen.prefab"] = text;
        var shown = new ContentLibrary(new TypeCatalog(typeof(CanvasTests).Assembly), _files).Load<SceneObject>("screen.prefab")
            .Instantiate(_canvas);
        _runtime.Step(0.1);
        return shown;
    }

    private static Vector4 Bounds(SceneObject screen, string path)
    {
        var bounds = screen.Transform.Find(path)!.SceneObject.Rect!.ScreenBounds;
        return new Vector4(MathF.Round(bounds.X), MathF.Round(bounds.Y), MathF.Round(bounds.Z), MathF.Round(bounds.W));
    }

    [Fact]
    public void ALayoutFollowsTheWindow()
    {
        var screen = Show("""
            { "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1] }, "children": [
              { "name": "Corner", "rect": { "anchorMin": [1, 0], "anchorMax": [1, 0], "pivot": [1, 0], "position": [-20, 10], "size": [100, 50] } },
              { "name": "Bar", "rect": { "anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0.5, 1], "size": [0, 60] },
                "components": [ { "type": "RowLayout", "padding": [10, 5, 10, 5], "spacing": 10, "expandsHeight": true } ],
                "children": [
                  { "name": "Title", "components": [ { "type": "Text", "value": "Hello", "fontSize": 20 } ] },
                  { "name": "Space", "components": [ { "type": "LayoutElement", "flexibleWidth": 1 } ] },
                  { "name": "Close", "components": [ { "type": "LayoutElement", "minWidth": 50 } ] } ] } ] }
            """);

        Assert.Equal(new Vector4(1160, 10, 1260, 60), Bounds(screen, "Corner"));
        Assert.Equal(new Vector4(0, 660, 1280, 720), Bounds(screen, "Bar"));
        Assert.Equal(new Vector4(10, 665, 60, 715), Bounds(screen, "Bar/Title"));
        Assert.Equal(new Vector4(70, 665, 1210, 715), Bounds(screen, "Bar/Space"));
        Assert.Equal(new Vector4(1220, 665, 1270, 715), Bounds(screen, "Bar/Close"));

        _runtime.Screen.Resize(1920, 1440);
        _runtime.Step(0.1);

        // Twice as high: all lengths double, and there is less width to share.
        Assert.Equal(new Vector4(1680, 20, 1880, 120), Bounds(screen, "Corner"));
        Assert.Equal(new Vector4(140, 1330, 1780, 1430), Bounds(screen, "Bar/Space"));
        Assert.Equal(new Vector4(1800, 1330, 1900, 1430), Bounds(screen, "Bar/Close"));
    }

    [Fact]
    public void AColumnGrowsWithItsTextsAndTellsWhoWatchesTheSize()
    {
        var screen = Show("""
            { "rect": { "size": [200, 10], "pivot": [0.5, 1] },
              "components": [ { "type": "ColumnLayout", "spacing": 4, "expandsWidth": true }, { "type": "ContentFitter" }, { "type": "SizeWitness" } ],
              "children": [ { "name": "A", "components": [ { "type": "Text", "fontSize": 10, "value": "short" } ] },
                            { "name": "B", "components": [ { "type": "Text", "fontSize": 10, "value": "one" } ] },
                            { "name": "C", "active": false, "components": [ { "type": "Text", "fontSize": 10, "value": "hidden" } ] } ] }
            """);
        var witness = screen.GetComponent<SizeWitness>()!;
        Assert.Equal((28f, 1), (screen.Rect!.Height, witness.Changes));

        // 200 units hold 40 letters of 5 units.
        screen.Transform.Find("B")!.GetComponent<Text>()!.Value = new string('x', 30) + " " + new string('y', 30);
        _runtime.Step(0.1);
        Assert.Equal((40f, 2), (screen.Rect.Height, witness.Changes));

        screen.Transform.Find("C")!.SceneObject.Active = true;
        _runtime.Step(0.1);
        _runtime.Step(0.1);
        Assert.Equal((56f, 3), (screen.Rect.Height, witness.Changes));
    }

    private sealed class SizeWitness : Component
    {
        [NotAuthored] public int Changes;

        protected override void OnRectChanged() => Changes++;
    }

    [Fact]
    public void GridCellsBreakIntoRowsThatFit()
    {
        var screen = Show("""
            { "rect": { "size": [230, 400], "pivot": [0, 0] },
              "components": [ { "type": "GridLayout", "cellSize": [100, 50], "spacing": [10, 5] }, { "type": "ContentFitter" } ],
              "children": [ { "name": "A" }, { "name": "B" }, { "name": "C" } ] }
            """);
        Assert.Equal(105, screen.Rect!.Height);
        Assert.Equal(Bounds(screen, "A") + new Vector4(110, 0, 110, 0), Bounds(screen, "B"));
        Assert.Equal(Bounds(screen, "A") - new Vector4(0, 55, 0, 55), Bounds(screen, "C"));
    }

    [Fact]
    public void DrawnItemsKnowOrderAlphaAndClip()
    {
        Show("""
            { "name": "Window", "rect": { "anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "size": [200, 100] },
              "components": [ { "type": "Image" }, { "type": "CanvasGroup", "alpha": 0.5 }, { "type": "RectMask", "cornerRadius": 8 } ],
              "children": [ { "name": "Below", "components": [ { "type": "Image", "blocksInput": false } ] },
                            { "name": "Hidden", "active": false, "components": [ { "type": "Image" } ] },
                            { "name": "Above", "components": [ { "type": "Text" }, { "type": "CanvasGroup", "alpha": 0.5 } ] } ] }
            """);
        var items = _canvas.GetComponent<Canvas>()!.Items.ToArray();
        Assert.Equal([("Window", 0.5f, true), ("Below", 0.5f, false), ("Above", 0.25f, true)],
            items.Select(item => (item.Graphic.Name, item.Alpha, item.Blocks)));
        Assert.All(items, static item => Assert.Equal(new Vector4(0, 0, 200, 100), item.Clip));
        Assert.Equal([default, new ClipCorners(items[1].Clip, 8), new ClipCorners(items[1].Clip, 8)], items.Select(item => item.Corners));
        Assert.Equal("Above", _runtime.Pointers.HitTest(new Vector2(50, 50))!.Name);
        Assert.Null(_runtime.Pointers.HitTest(new Vector2(250, 50)));
    }

    [Fact]
    public void CellsThatHaveScrolledAwayAreNotDrawn()
    {
        Show("""
            { "name": "View", "rect": { "anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "position": [0, 300], "size": [200, 100] },
              "components": [ { "type": "RectMask" } ],
              "children": [ { "name": "List", "rect": { "size": [200, 800] }, "components": [ { "type": "GridLayout", "cellSize": [200, 200] } ],
                "children": [ { "name": "First", "components": [ { "type": "Image" } ] }, { "name": "Second", "components": [ { "type": "Image" } ] },
                              { "name": "Third", "components": [ { "type": "Image" } ] }, { "name": "Fourth", "components": [ { "type": "Image" } ] } ] } ] }
            """);
        Assert.Equal(["Second", "Third"], _canvas.GetComponent<Canvas>()!.Items.ToArray().Select(item => item.Graphic.Name));
    }

    [Fact]
    public void AClickReachesTheButtonUnlessItIsCoveredDisabledOrLeft()
    {
        var screen = Show("""
            { "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1] }, "components": [ { "type": "CanvasGroup" } ], "children": [
              { "name": "Button", "rect": { "anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "size": [100, 100] },
                "components": [ { "type": "Image" }, { "type": "Button" } ], "children": [ { "components": [ { "type": "Text", "value": "go" } ] } ] },
              { "name": "Cover", "active": false, "components": [ { "type": "InputArea" } ] } ] }
            """);
        var button = screen.GetComponentInChildren<Button>()!;
        var clicks = 0;
        button.Clicked.AddListener(() => clicks++);

        Click(new Vector2(50, 50), new Vector2(52, 50));
        Assert.Equal(1, clicks);
        Click(new Vector2(50, 50), new Vector2(500, 50));
        Assert.Equal(1, clicks);
        screen.Transform.Find("Cover")!.SceneObject.Active = true;
        _runtime.Step(0.1);
        Click(new Vector2(50, 50), new Vector2(50, 50));
        Assert.Equal(1, clicks);
        screen.Transform.Find("Cover")!.SceneObject.Active = false;
        screen.GetComponent<CanvasGroup>()!.Interactable = false;
        Click(new Vector2(50, 50), new Vector2(50, 50));
        Assert.Equal((1, ControlState.Disabled), (clicks, button.State));
    }

    [Theory]
    [InlineData(3, 3, 1)]
    [InlineData(3, -2, 0)]
    [InlineData(97, 98, 1)]
    public void AButtonThatShrinksUnderThePointerIsClickedAtItsEdge(float from, float to, int expected)
    {
        var button = Show("""
            { "rect": { "anchorMin": [0, 0], "anchorMax": [0, 0], "position": [50, 50], "size": [100, 100] },
              "components": [ { "type": "Image" }, { "type": "Button" } ] }
            """).GetComponent<Button>()!;
        var clicks = 0;
        button.Clicked.AddListener(() => clicks++);

        _runtime.Input.MoveMouse(new Vector2(from, 50), Vector2.Zero);
        _runtime.Input.SetKey(Key.MouseLeft, true);
        _runtime.Step(0.02);
        button.Transform.LocalScale = new Vector3(0.9f);
        _runtime.Input.MoveMouse(new Vector2(to, 50), new Vector2(to - from, 0));
        _runtime.Input.SetKey(Key.MouseLeft, false);
        _runtime.Step(0.02);

        Assert.Equal(expected, clicks);
    }

    [Theory]
    [InlineData(0.2, 0, 0)]
    [InlineData(0.2, 30, 1)] // quick, but aimed
    [InlineData(0.5, 0, 1)]
    public void ADoubleClickCountsForOneScreen(double secondsBetween, float away, int clicksBelow)
    {
        const string Screen = """
            { "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1] }, "components": [ { "type": "Image" }, { "type": "Button" } ] }
            """;
        var (below, above) = (Show(Screen), Show(Screen));
        var clicks = 0;
        below.GetComponent<Button>()!.Clicked.AddListener(() => clicks++);
        above.GetComponent<Button>()!.Clicked.AddListener(() => above.Active = false);
        Click(new Vector2(50, 50), new Vector2(50, 50));
        for (var passed = 0.04; passed < secondsBetween; passed += 0.05) _runtime.Step(0.05);
        Click(new Vector2(50 + away, 50), new Vector2(50 + away, 50));
        Assert.Equal(clicksBelow, clicks);

        // Whoever presses one button again and again means it.
        _runtime.Step(1);
        for (var click = 0; click < 10; click++) Click(new Vector2(50, 50), new Vector2(50, 50));
        Assert.Equal(clicksBelow + 10, clicks);
    }

    [Fact]
    public void ASliderFollowsTheDragAndATypedTextEndsWithEnter()
    {
        var screen = Show("""
            { "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1] }, "children": [
              { "name": "Slider", "rect": { "anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "size": [100, 20] },
                "components": [ { "type": "Image" }, { "type": "Slider", "max": 10, "wholeNumbers": true, "fill": "#fill" } ],
                "children": [ { "id": "fill", "components": [ { "type": "Image" } ] } ] },
              { "name": "Field", "rect": { "anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "position": [0, 100], "size": [100, 20] },
                "components": [ { "type": "Image" }, { "type": "InputField", "characterLimit": 3, "text": "#text" } ],
                "children": [ { "id": "text", "components": [ { "type": "Text" } ] } ] } ] }
            """);
        var slider = screen.GetComponentInChildren<Slider>()!;
        Click(new Vector2(20, 10), new Vector2(68, 10));
        Assert.Equal(7, slider.Value);
        Assert.Equal(new Vector4(0, 0, 70, 20), Bounds(screen, "Slider/fill"));

        var field = screen.GetComponentInChildren<InputField>()!;
        var ended = "";
        field.Ended.AddListener(value => ended = value);
        Click(new Vector2(20, 110), new Vector2(20, 110));
        foreach (var letter in "abcd") _runtime.Input.Type(letter);
        _runtime.Step(0.1);
        Assert.Equal(("abc", "abc", ""), (field.Value, field.Text!.Value, ended));
        _runtime.Input.SetKey(Key.Backspace, true);
        _runtime.Input.SetKey(Key.Enter, true);
        _runtime.Step(0.1);
        Assert.Equal("ab", ended);
    }

    [Fact]
    public void PulledContentSpringsBackToItsEnd()
    {
        var screen = Show("""
            { "rect": { "anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "size": [100, 100] },
              "components": [ { "type": "InputArea" }, { "type": "ScrollView", "content": "#content", "horizontal": false } ],
              "children": [ { "id": "content", "rect": { "anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0.5, 1], "size": [0, 300] } } ] }
            """);
        var view = screen.GetComponent<ScrollView>()!;
        Assert.Equal(1, view.NormalizedPosition.Y);
        Click(new Vector2(50, 80), new Vector2(90, 30));
        Assert.InRange(view.Content!.AnchoredPosition.Y, -40, -5);
        Assert.Equal(0, view.Content.AnchoredPosition.X);
        for (var frame = 0; frame < 40; frame++) _runtime.Step(0.05);
        Assert.Equal(0, view.Content.AnchoredPosition.Y, 0.6f);
        view.NormalizedPosition = new Vector2(0, 0);
        Assert.Equal(200, view.Content.AnchoredPosition.Y, 0.01f);
    }

    [Fact]
    public void FramesWithoutChangesAllocateNothing()
    {
        var screen = Show("""
            { "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1] }, "components": [ { "type": "ColumnLayout" } ], "children": [
              { "name": "A", "components": [ { "type": "Text", "value": "some words" }, { "type": "Button" } ] },
              { "name": "B", "components": [ { "type": "Image" }, { "type": "ScrollView" } ] } ] }
            """);
        Sequence.New().Alpha(screen.GetComponentInChildren<Image>()!, 0, 0.1f).With.RotateBy(screen.Transform, new Vector3(0, 0, 360), 1)
            .Loop(-1, true);
        for (var frame = 0; frame < 100; frame++) _runtime.Step(0.05);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < 100; frame++) _runtime.Step(0.05);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private void Click(Vector2 from, Vector2 to)
    {
        _runtime.Input.MoveMouse(from, Vector2.Zero);
        _runtime.Input.SetKey(Key.MouseLeft, true);
        _runtime.Step(0.02);
        _runtime.Input.MoveMouse(to, to - from);
        _runtime.Step(0.02);
        _runtime.Input.SetKey(Key.MouseLeft, false);
        _runtime.Step(0.02);
    }
}
