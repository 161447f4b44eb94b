using System.Numerics;

namespace Engine.Tests;

public sealed class ScrollingTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly RectTransform _page;
    private readonly RectTransform _list;

    /// <summary>A list 200 high with 300 of content, on a page 400 high with 1000 of content.</summary>
    public ScrollingTests()
    {
        var canvas = new SceneObject("Canvas").AddComponent<RectTransform>();
        canvas.AddComponent<Canvas>();
        _page = AddList(canvas, 400, 1000);
        _list = AddList(_page, 200, 300);
        _runtime.Step(0.1);
    }

    public void Dispose() => _runtime.Dispose();

    private static RectTransform AddList(Transform parent, float height, float content)
    {
        var view = Add("View", parent, height);
        view.AddComponent<InputArea>();
        var inner = Add("Content", view, content);
        var scroll = view.AddComponent<ScrollView>();
        (scroll.Content, scroll.Horizontal, scroll.Movement, scroll.HasInertia) = (inner, false, ScrollMovement.Clamped, false);
        scroll.WheelStep = 40;
        return inner;
    }

    private static RectTransform Add(string name, Transform parent, float height)
    {
        var rect = new SceneObject(name, parent).AddComponent<RectTransform>();
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new Vector2(0.5f, 1);
        (rect.AnchoredPosition, rect.SizeDelta) = (Vector2.Zero, new Vector2(300, height));
        return rect;
    }

    [Fact]
    public void TheWheelMovesTheListAndThenWhatIsAroundIt()
    {
        _runtime.Input.MoveMouse(new Vector2(640, 650), default);
        for (var turn = 0; turn < 4; turn++)
        {
            _runtime.Input.TurnWheel(new Vector2(0, -1));
            _runtime.Step(0.02);
        }

        Assert.Equal((100f, 40f), (_list.AnchoredPosition.Y, _page.AnchoredPosition.Y));
    }

    /// <summary>Towards oneself with a plain wheel, or to the right with one that also tilts.</summary>
    [Theory]
    [InlineData(0, -1, -40)]
    [InlineData(-1, 0, -40)]
    [InlineData(0, 1, 0)]
    public void AListThatGoesSidewaysGoesOnwards(float tilt, float turn, float place)
    {
        var row = AddList(_page.Parent!, 700, 700);
        var scroll = row.Parent!.SceneObject.GetComponent<ScrollView>()!;
        (scroll.Horizontal, scroll.Vertical) = (true, false);
        (row.AnchorMin, row.AnchorMax, row.Pivot) = (new Vector2(0, 1), new Vector2(0, 1), new Vector2(0, 1));
        row.SizeDelta = new Vector2(900, 700);
        _runtime.Step(0.02);
        _runtime.Input.MoveMouse(new Vector2(640, 650), default);
        _runtime.Input.TurnWheel(new Vector2(tilt, turn));
        _runtime.Step(0.02);
        Assert.Equal(place, row.AnchoredPosition.X);
    }

    [Theory]
    [InlineData(50, 50, 0)]
    [InlineData(-50, 0, 0)]
    public void ADragMovesTheListWhereItCan(float way, float list, float page)
    {
        Drag(way);
        Assert.Equal((list, page), (_list.AnchoredPosition.Y, _page.AnchoredPosition.Y));
    }

    [Fact]
    public void ADragAtTheEndMovesWhatIsAroundTheList()
    {
        Drag(150);
        Drag(60);
        Assert.Equal((100f, 60f), (_list.AnchoredPosition.Y, _page.AnchoredPosition.Y));
    }

    private void Drag(float way)
    {
        var start = new Vector2(640, 600);
        _runtime.Input.MoveMouse(start, default);
        _runtime.Input.SetKey(Key.MouseLeft, true);
        _runtime.Step(0.02);
        for (var step = 1; step <= 10; step++)
        {
            _runtime.Input.MoveMouse(start + new Vector2(0, way * step / 10), default);
            _runtime.Step(0.02);
        }

        _runtime.Input.SetKey(Key.MouseLeft, false);
        _runtime.Step(0.02);
    }
}
