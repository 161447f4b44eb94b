using System.Numerics;
using Client.Kit;
using Engine;

namespace Client.Lobby.Tests;

/// <summary>Four panels of 300 in a window of 400: one for amber, two for premium, one for offers.</summary>
public sealed class StoreScrollTests : IDisposable
{
    private const string Template = """
        { "id": "view", "rect": { "size": [400, 200] },
          "components": [{ "type": "InputArea" }, { "type": "SmartScrollWidget", "Content": "#content", "Vertical": false, "_layoutGroup": "#content", "_snappingOnSelect": true, "_returnToSelectedItem": true, "_timeToReturn": 0.5 },
            { "type": "ScrollSnapping", "_smartScroll": "#view" }],
          "children": [{ "id": "content", "rect": { "anchorMin": [0, 0], "anchorMax": [0, 1], "pivot": [0, 0.5], "size": [1200, 0] },
            "components": [{ "type": "RowLayout", "ControlsWidth": false }], "children": [
              { "rect": { "size": [300, 200] } }, { "rect": { "size": [300, 200] } }, { "rect": { "size": [300, 200] } }, { "rect": { "size": [300, 200] } } ] }] }
        """;

    private readonly Runtime _runtime = new();
    private readonly ScrollSnapping _tabs;

    public StoreScrollTests()
    {
        var canvas = new SceneObject("Canvas").AddComponent<RectTransform>();
        canvas.AddComponent<Canvas>();
        var types = new TypeCatalog(typeof(SmartScrollWidget).Assembly, typeof(ScrollSnapping).Assembly);
        _tabs = new ContentLibrary(types, new TextSource { ["store.prefab"] = Template }).Load<SceneObject>("store.prefab")
            .Instantiate(canvas)
            .GetComponent<ScrollSnapping>()!;
        var panels = _tabs.Content.Children.ToArray().Cast<RectTransform>().ToArray();
        _tabs.AddScreen(StoreTab.RealOffers, panels[3..], null);
        _tabs.AddScreen(StoreTab.Premium, panels[1..3], null);
        _tabs.AddScreen(StoreTab.Bank, panels[..1], null);
        _tabs.Initialize();
    }

    public void Dispose() => _runtime.Dispose();

    [Theory]
    [InlineData(StoreTab.Bank, 0, StoreTab.Bank, 0, 0)]
    [InlineData(StoreTab.Premium, 1, StoreTab.Premium, 1, -550)]
    [InlineData(StoreTab.RealOffers, 7, StoreTab.RealOffers, 0, -800)]
    [InlineData(StoreTab.AdOffers, 0, StoreTab.Bank, 0, 0)]
    public void ATabLeadsToItsPanelsAndFollowsTheScroll(StoreTab chosen, int item, StoreTab shown, int active, float place)
    {
        _tabs.SelectScreen(chosen, item);
        for (var frame = 0; frame < 100; frame++) _runtime.Step(0.02);
        Assert.Equal((shown, active), (_tabs.GetGetCurrentScreenType(), _tabs.GetActiveItemIndexInScreen()));
        Assert.Equal(place, _tabs.Content.AnchoredPosition.X, 0.5f);
    }

    [Theory]
    [InlineData(20)]
    [InlineData(240)]
    public void AListGlidesAsFastOnAnyScreen(int rate)
    {
        _tabs.SelectScreen(StoreTab.RealOffers, 0);
        for (var frame = 0; frame < rate / 5; frame++) _runtime.Step(1.0 / rate);
        Assert.Equal(-660, _tabs.Content.AnchoredPosition.X, 15f);
    }

    /// <summary>A wheel that turns while the list still glides to the chosen tab.</summary>
    [Fact]
    public void TheHandEndsAGlide()
    {
        _tabs.SelectScreen(StoreTab.RealOffers, 0);
        _runtime.Step(0.02);
        _runtime.Input.MoveMouse(_runtime.Screen.Size / 2, default);
        for (var notch = 0; notch < 20; notch++)
        {
            _runtime.Input.TurnWheel(new Vector2(0, 1));
            _runtime.Step(0.02);
        }

        for (var frame = 0; frame < 100; frame++) _runtime.Step(0.02);
        Assert.Equal(0, _tabs.Content.AnchoredPosition.X, 0.5f);
    }

    /// <summary>The way back to the chosen panel, which is due after a drag, waits for the end of the next one.</summary>
    [Fact]
    public void NothingPullsAtAListThatIsHeld()
    {
        _tabs.SelectScreen(StoreTab.Bank, 0);
        Drag(100);
        _runtime.Input.SetKey(Key.MouseLeft, false);
        _runtime.Step(0.02);
        Drag(100);
        var held = _tabs.Content.AnchoredPosition.X;
        for (var frame = 0; frame < 50; frame++) _runtime.Step(0.02);
        Assert.Equal(held, _tabs.Content.AnchoredPosition.X);
        _runtime.Input.SetKey(Key.MouseLeft, false);
        for (var frame = 0; frame < 150; frame++) _runtime.Step(0.02);
        Assert.Equal(0, _tabs.Content.AnchoredPosition.X, 0.5f);

        void Drag(int way)
        {
            var start = _runtime.Screen.Size / 2;
            _runtime.Input.MoveMouse(start, default);
            _runtime.Input.SetKey(Key.MouseLeft, true);
            for (var step = 0; step <= way; step += 20)
            {
                _runtime.Input.MoveMouse(start - new Vector2(step, 0), default);
                _runtime.Step(0.02);
            }
        }
    }

    /// <summary>Also while it is still on its way there. What a hand has moved stays where it is.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(100)]
    public void TheChosenPanelKeepsTheMiddleInAnotherWindow(int framesBefore)
    {
        _tabs.SelectScreen(StoreTab.Premium, 1);
        for (var frame = 0; frame < framesBefore; frame++) _runtime.Step(0.02);
        Resize(600);
        Assert.Equal(-450, _tabs.Content.AnchoredPosition.X, 0.5f);

        _runtime.Input.MoveMouse(_runtime.Screen.Size / 2, default);
        _runtime.Input.TurnWheel(new Vector2(0, 2));
        _runtime.Step(0.02);
        var moved = _tabs.Content.AnchoredPosition.X;
        Resize(500);
        Assert.Equal((true, moved), (moved > -400, _tabs.Content.AnchoredPosition.X));

        void Resize(int width)
        {
            _tabs.Rect!.SizeDelta = new Vector2(width, 200);
            for (var frame = 0; frame < 100; frame++) _runtime.Step(0.02);
        }
    }

    /// <summary>Nothing can be brought to the middle, and the pressed tab is marked all the same.</summary>
    [Fact]
    public void InAWideWindowTheChosenTabIsTheOneThatIsShown()
    {
        _tabs.Rect!.SizeDelta = new Vector2(1150, 200);
        _tabs.Initialize();
        foreach (var tab in new[] { StoreTab.Premium, StoreTab.Bank, StoreTab.RealOffers, StoreTab.Bank })
        {
            _tabs.SelectScreen(tab, 0);
            for (var frame = 0; frame < 50; frame++) _runtime.Step(0.02);
            Assert.Equal(tab, _tabs.GetGetCurrentScreenType());
        }
    }
}
