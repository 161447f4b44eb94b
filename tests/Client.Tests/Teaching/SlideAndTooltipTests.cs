using System.Numerics;
using Client.Screens;
using Client.Testing;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Tests.Teaching;

/// <summary>The game's own slide shows and tooltips, under keys and mouse.</summary>
public sealed class SlideAndTooltipTests : IDisposable
{
    private const string Welcome =
        """
        { "name": "Welcome", "rect": { "size": [1280, 720] },
          "components": [{ "type": "WelcomeTutorialWidget", "_slides": [{ "Slide": "#first" }, { "Slide": "#second" }],
            "_paginator": ["#dot1", "#dot2"], "ButtonNext": ["#next"] }],
          "children": [
            { "id": "first", "use": "slide.prefab" },
            { "id": "second", "components": [{ "type": "HowToPlaySlideWidget", "_header": "#part", "_slideContent": "#part",
                "_tharn": "#tharn", "_endPos": [100, 0], "_duration": 0.5, "_animator": "#tharn", "_animatorParameter": "Wave" }],
              "children": [{ "id": "part", "components": [{ "type": "CanvasGroup" }] },
                { "id": "tharn", "components": [{ "type": "TutorTharnAnimation", "_tharn": "#tharn" }, { "type": "Animator" }] }] },
            { "id": "dot1", "use": "paginator.prefab" }, { "id": "dot2", "use": "paginator.prefab" },
            { "id": "next", "components": [{ "type": "Button" }] }] }
        """;

    private readonly ScreenFixture _fixture = new();
    private readonly ContentLibrary _library;
    private readonly WindowFactory _factory;

    public SlideAndTooltipTests()
    {
        var (content, photos) = (FolderSource.FindAbove("content"), new TextSource { ["welcome.prefab"] = Welcome });
        // Photos are grown when the content is built.
        foreach (var creature in Directory.EnumerateFiles(Path.Combine(content.Folder, "creatures")))
            photos[Path.GetFileNameWithoutExtension(creature) + "_photo.png"] = "";
        _library = new ContentLibrary(_fixture.Types, content, photos);
        var templates = new PrefabsProvider(new DirectResourceProvider(_library, Runtime));
        _factory = new WindowFactory(_fixture.Types.Assemblies, true, templates, _fixture, new PoolManager("Dots", false));
    }

    private Runtime Runtime => _fixture.Runtime;

    private TutorialWidget Show => _fixture.UiRoot.GetComponentInChildren<TutorialWidget>(true)!;

    /// <summary>The numbers of the slides that are switched on.</summary>
    private IEnumerable<int> Seen => Show.Slides.Index().Where(slide => slide.Item.Slide.IsActiveAndEnabled).Select(slide => slide.Index);

    public void Dispose()
    {
        Assert.Empty(_fixture.Errors);
        _fixture.Dispose();
    }

    [Theory]
    [InlineData(FactionType.Green, new[] { 2, 0, 2 }, 2)]
    [InlineData(FactionType.Default, new[] { 1, 2, 3, 0 }, 4)]
    public void AFactionOpensAtItsSlideAndGoesRound(FactionType faction, int[] order, int dots)
    {
        var popup = Open<IFactionTutorialWindow>();
        popup.Show(FactionType.Blue);
        popup.Show(faction);
        Assert.Equal(dots, Show.GetComponentsInChildren<PaginatorWidget>().Count);
        foreach (var slide in order)
        {
            Assert.Equal([slide], Seen);
            // The second press comes while the slide is on its way.
            Press(Key.Right);
            Press(Key.Right);
            Wait(1);
        }
    }

    [Fact]
    public void ASlideOpenedWhileItIsLeavingStays()
    {
        var popup = Open<IShardsTutorialWindow>();
        popup.Show(0);
        Press(Key.Left);
        popup.Show(0);
        popup.Show(2);
        Wait(1);
        Assert.Equal([0], Seen);
        Press(Key.Left);
        Wait(1);
        Assert.Equal([1], Seen);
    }

    [Theory]
    [InlineData(new[] { -30, -30, -30 }, 1)]
    [InlineData(new[] { 30, 30 }, 2)]
    [InlineData(new[] { -30, -30, 30, 30 }, 0)]
    public void ADragTurnsOneSlideAndMayBeTakenBack(int[] moves, int slide)
    {
        Open<ITutorialWindow>().Show();
        Drag(moves);
        Wait(1);
        Assert.Equal([slide], Seen);
    }

    [Fact]
    public void StartingAShowTwiceLeavesOneDotAndOneTurnForEachSlide()
    {
        _library.Load<SceneObject>("tutorscreen.prefab").Instantiate(_fixture.UiRoot.Transform);
        var slides = new SlidesController(new PoolManager("Dots", false), Show, _library.Load<SceneObject>("paginator.prefab"));
        slides.Init();
        slides.Init();
        Assert.Equal(3, Show.GetComponentsInChildren<PaginatorWidget>(true).Count);
        slides.Clear();
        Press(Key.Right);
        Assert.Empty(Show.GetComponentsInChildren<PaginatorWidget>(true));
        Assert.Equal([0], Seen);
    }

    [Fact]
    public void AWelcomeLeadsOnSlideBySlideAndItsCreatureComesAlong()
    {
        var made = _library.Load<SceneObject>("welcome.prefab").Instantiate(_fixture.UiRoot.Transform);
        var (welcome, tharn) = (made.GetComponent<WelcomeTutorialWidget>()!, made.GetComponentInChildren<TutorTharnAnimation>(true)!);
        var slides = made.GetComponentsInChildren<SlideWidget>(true);
        welcome.PresetSlides();
        Assert.DoesNotContain(slides, static slide => slide.IsActiveAndEnabled);
        welcome.SetSlide(0);
        welcome.SetSlide(2);
        Assert.Equal([true, false], slides.Select(static slide => slide.IsActiveAndEnabled));

        welcome.ButtonNext[0].Click();
        Wait(1);
        Assert.Equal([false, true], slides.Select(static slide => slide.IsActiveAndEnabled));
        Assert.Equal(100, tharn.Rect!.AnchoredPosition.X, 0.01f);
        Assert.True(tharn.GetComponent<Animator>()!.GetBool(NameId.Of("Wave")));

        // The second press comes while the slide is on its way.
        welcome.ButtonNext[0].Click();
        welcome.ButtonNext[0].Click();
        Wait(1);
        Assert.Equal([true, false], slides.Select(static slide => slide.IsActiveAndEnabled));
    }

    [Theory]
    [InlineData(400, 179, 0, 1)]
    [InlineData(100, 179, 1, 1)] // there is no room to the left
    [InlineData(100, 180, 1, 0)]
    [InlineData(640, 540, -1, 0)]
    [InlineData(900, 541, 0, -1)]
    public void ATooltipOpensTowardsTheMiddleAndFollowsItsItem(float x, float y, int right, int up)
    {
        var (popup, item) = (Open<ICommonTooltipPopup>(), Item(x, y));
        popup.ShowSmallTooltip(item, _library.Load<WindowTooltipOrientationSettings>("windowtooltips.asset"));
        item.Position += new Vector3(5, 5, 0);
        Wait(0.5);
        var panel = popup.SmallTooltip.TooltipRect.ScreenBounds;
        var way = new Vector2(panel.X + panel.Z, panel.Y + panel.W) / 2 - new Vector2(x + 5, y + 5);
        Assert.Equal((right, up), (Math.Sign(Math.Round(way.X)), Math.Sign(Math.Round(way.Y))));
        Assert.True(panel is { X: > 0, Y: > 0, Z: < 1280, W: < 720 }, $"{panel} is cut by the window's edge");
    }

    [Fact]
    public void OneTooltipReplacesAnotherAndAPressBesideItClosesIt()
    {
        var (popup, sides) = (Open<ICommonTooltipPopup>(), _library.Load<WindowTooltipOrientationSettings>("windowtooltips.asset"));
        foreach (var show in new[] { popup.ShowPremiumTooltip, popup.ShowShardTooltip })
        {
            popup.ShowPremiumTooltip(Item(100, 300), sides);
            Wait(0.5);
            show(Item(100, 400), sides);
            Wait(0.5);
            var open = _fixture.UiRoot.GetComponentsInChildren<ItemTooltipBase>().Where(tooltip => tooltip.TooltipRect.SceneObject.Active);
            Assert.Single(open);
            _fixture.Click(new Vector2(1200, 50), static () => { });
            Wait(0.1);
            Assert.False(popup.IsShown);
        }
    }

    [Fact]
    public void APanelThatWasClosedSaysNothingWhenItsTimeIsUp()
    {
        var rect = new SceneObject("Panel", _fixture.UiRoot.Transform).AddComponent<RectTransform>();
        var (panel, hidden) = (rect.AddComponent<AutoHideMultiButtonPopup>(), 0);
        panel.Hide += () => hidden++;
        Wait(1);
        panel.SceneObject.Active = false;
        Wait(6);
        Assert.Equal(0, hidden);
        panel.SceneObject.Active = true;
        Wait(6);
        Assert.Equal((1, false), (hidden, panel.SceneObject.Active));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(0.1f, 3)]
    public void ACreatureThatIsLetGoSwingsBackOrTurnsOn(float baseSpeed, float degreesAFrame)
    {
        var area = _library.Load<SceneObject>("swipearea.prefab").Instantiate(_fixture.UiRoot.Transform);
        var view = new SwipeView(area.GetComponent<SwipeProfileWidget>()!) { BaseRotation = 40, BaseSpeed = baseSpeed };
        Drag([-30, -30]);
        Assert.InRange(view.Rotation, 70, 100);
        Runtime.Step(0.02);
        Assert.False(view.Tap.TryGet(), "Who turns a creature has not tapped it.");
        Wait(2);
        var before = view.Rotation;
        Runtime.Step(0.02);
        Assert.Equal(degreesAFrame, view.Rotation - before, 0.01);
        if (baseSpeed == 0) Assert.Equal(40, before, 0.01);

        // A slow frame takes it as far as two quick ones.
        before = view.Rotation;
        Runtime.Step(0.04);
        Assert.Equal(2 * degreesAFrame, view.Rotation - before, 0.01);

        Drag([]);
        Runtime.Step(0.02);
        Assert.True(view.Tap.TryGet());
    }

    /// <summary>A mouse tells of its moves 125 times a second, whatever the screen does.</summary>
    [Theory]
    [InlineData(20)]
    [InlineData(60)]
    [InlineData(240)]
    public void ACreatureTurnsAsFarAsTheHandOnAnyScreen(int rate)
    {
        var area = _library.Load<SceneObject>("swipearea.prefab").Instantiate(_fixture.UiRoot.Transform);
        var view = new SwipeView(area.GetComponent<SwipeProfileWidget>()!) { BaseSpeed = 0.03f };
        Drag([]);
        Runtime.Input.SetKey(Key.MouseLeft, true);
        Runtime.Step(0.02);
        var before = view.Rotation;
        var start = Runtime.Input.MousePosition;
        for (var frame = 1; frame <= rate / 2; frame++)
        {
            Runtime.Input.MoveMouse(start - new Vector2(MathF.Floor(frame * 125f / rate) * 4, 0), default);
            Runtime.Step(1.0 / rate);
        }

        Assert.Equal(122, view.Rotation - before, 3f);
    }

    private T Open<T>() where T : class, IExtendedWindow
    {
        var window = _factory.CreateWindow<T>()!;
        for (var frame = 0; frame < 100 && !((IWindow)window).IsReady; frame++) Runtime.Step(0.02);
        return (T)window;
    }

    private RectTransform Item(float x, float y)
    {
        var item = new SceneObject("Item").AddComponent<RectTransform>();
        item.SetParent(_fixture.UiRoot.Transform, false);
        item.Position = new Vector3(x, y, 0);
        return item;
    }

    private void Wait(double seconds)
    {
        for (; seconds > 0; seconds -= 0.02) Runtime.Step(0.02);
    }

    private void Press(Key key)
    {
        Runtime.Input.SetKey(key, true);
        Runtime.Step(0.02);
        Runtime.Input.SetKey(key, false);
        Runtime.Step(0.02);
    }

    /// <summary>From the middle of the screen, so many pixels sideways in each frame.</summary>
    private void Drag(int[] moves)
    {
        Runtime.Step(0.02);
        Runtime.Input.MoveMouse(new Vector2(640, 360), default);
        Runtime.Input.SetKey(Key.MouseLeft, true);
        Runtime.Step(0.02);
        foreach (var move in moves)
        {
            Runtime.Input.MoveMouse(Runtime.Input.MousePosition + new Vector2(move, 0), default);
            Runtime.Step(0.02);
        }

        Runtime.Input.SetKey(Key.MouseLeft, false);
    }
}
