using Client.Kit;
using Client.Testing;
using Client.View;
using Engine;

namespace Client.Lobby.Tests;

/// <summary>Movements of the lobby at the times that make their feel, on made-up elements.</summary>
public sealed class AnimationTests : IDisposable
{
    private readonly ScreenFixture _fixture = new();

    private static readonly Movement[] Movements =
    [
        Movement.Of<ShopBottomTabAnimation>("rises", Show, "0 _rect.y -100", "0.3 _rect.y 0", "0.3 _canvasGroup.alpha 1"),
        Movement.Of<BlackMarketOpenAnimation>("opens", Show, "0 _rect.scale 0.9", "0 _rectTutor.y -100", "0.3 _rect.scale 1",
            "0.3 _rectTutor.y 0"),
        Movement.Of<LobbyTeamslotsAnimation>("spreads", Show, "0 _content.x -224", "0 _layoutContainer.x -224", "0 _layout.width -184",
            "0.3 _content.x 0", "0.3 _layoutContainer.x 0", "0.3 _layout.width 300"),
        Movement.Of<InboxButtonBlockAnimation>("fades in", Show, "0 _buttonCanvasGroup.alpha 0", "0.2 _buttonCanvasGroup.alpha 1"),
        Movement.Of<TabDecoSliderAnimation>("slides", a => a.MoveToButton(At(a, 80), false), "0.1 _deco.x 60", "0.2 _deco.x 80"),
        Movement.Of<TabDecoSliderAnimation>("jumps", a => { a.MoveToButton(At(a, 80), false); a.MoveToButton(At(a, 30), true); },
            "0 _deco.x 30", "0.2 _deco.x 30"),
        Movement.Of<ProfileADBannerAnimation>("comes and shrinks", a => a.ShowActive(), "0.3 _bannerLayout.x -60",
            "0.45 _bannerLayout.x 0", "0.6 _bannerCanvasGroup.alpha 1", "2.6 _bannerLayout.width 417", "2.9 _text.alpha 0",
            "3.01 _bannerLayout.width 147", "3.2 _canvasExp.alpha 1", "5.2 _canvasVideo.alpha 1", "7.3 _canvasExp.alpha 1"),
        Movement.Of<ProfileADBannerAnimation>("runs out of videos as it comes", a => { a.ShowActive(); a.ShowDisabled(); },
            "0 _bannerLayout.width 147", "0 _canvasExp.alpha 1", "5.5 _canvasExp.alpha 1", "5.5 _glare.active 0"),
        Movement.Of<ProfileADBannerAnimation>("leaves", a => { a.ShowDisabled(); a.Hide(); }, "0.31 _bannerCanvasGroup.alpha 0"),
        Movement.Of<RenewWidgetTextAnimation>("makes room", a => a.MoveText(true), "0.15 _triangle.alpha 1", "0.25 _text.alpha 1"),
        Movement.Of<RenewWidgetTextAnimation>("turns back in the middle", a => { a.MoveText(true); a.MoveText(false); },
            "0 _text.alpha 0", "0.05 _text.active 1", "0.41 _triangle.angle 0", "0.41 _text.active 0"),
        Movement.Of<TharnLevelUpAnimation>("sweeps once more at the last level", a => { a.SetUpgrade(false); a.StopGlareAnimations(); },
            "0.25 _glare.active 1", "0.25 _glare.alpha 1", "0.25 _glare.x 180", "0.75 _glare.alpha 0"),
        Movement.Of<TharnLevelUpAnimation>("has nothing to tell at the last level", a => { a.GlareAnimation(); a.StopGlareAnimations(); },
            "0.3 _glare.alpha 0"),
        Movement.Of<InventoryContentAnimation>("grows", a => a.SetFullSize(true), "0 _rect.height 40", "0.2 _rect.height 140"),
        Movement.Of<InventoryContentAnimation>("grows and is back at once", a => { a.SetFullSize(true); a.SetFullSize(false); },
            "0.2 _rect.height 40"),
    ];

    public static TheoryData<string> Names => [.. Movements.Select(movement => movement.Title)];

    public void Dispose() => _fixture.Dispose();

    [Theory]
    [MemberData(nameof(Names))]
    public void MovesAsItsTimesSay(string name) => Movements.Single(movement => movement.Title == name).Check(_fixture);

    [Fact]
    public void AToggleStaysGrownWhileItIsChosenAndShrinksUnderAPress()
    {
        var toggle = new SceneObject("Card").AddComponent<UniversalToggleWidget>();
        Assert.Equal(0.875f, After(() => toggle.OnPointerDown(new PointerEvent())));
        Assert.Equal(1, After(() => toggle.OnPointerUp(new PointerEvent())));
        Assert.Equal(1.14f, After(() => toggle.OnPointerEnter(new PointerEvent())));
        Assert.Equal(1, After(() => toggle.OnPointerExit(new PointerEvent())));
        Assert.Equal(1.14f, After(toggle.Select));
        Assert.Equal(1.14f, After(() => toggle.OnPointerExit(new PointerEvent())));
        Assert.Equal(1, After(toggle.Deselect));

        float After(Action happening)
        {
            happening();
            for (var frame = 0; frame < 10; frame++) _fixture.Runtime.Step(0.02);
            return toggle.Transform.LocalScale.X;
        }
    }

    /// <summary>In the very frame in which it begins, as when two things happen at once, or in the middle of it.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.15)]
    public void WhatIsCoveredOnItsWayHasArrivedWhenItComesBack(double moment)
    {
        var happened = new List<string>();
        var banner = Cover<OfferBannerAnimation>(banner => banner.Hide());
        Cover<QuestAnimation>(quest => quest.Hide(() => happened.Add("the quest has left")));
        var league = Cover<LobbyLeagueWidget>(league =>
        {
            league.SetDefault(0.9f, 1190, null);
            league.Up = true;
            league.LeagueUpdate(0.9f, 0.15f, 1210, null);
        });
        var container = Cover<GachaKeyContainerAnimation>(container => container.OpenContainer([], () => happened.Add("the container is open")));

        Assert.False(banner.SceneObject.Active);
        Assert.Equal(["the quest has left", "the container is open"], happened);
        Assert.Contains(league.GetComponentsInChildren<Slider>(), static bar => MathF.Abs(bar.Value - 0.15f) < 0.01f);
        Assert.False(container.IsOpening);
        Assert.Empty(_fixture.Errors);

        T Cover<T>(Action<T> begin) where T : Component
        {
            var screen = new SceneObject("Screen", _fixture.UiRoot.Transform);
            var part = BareTemplates.Make(typeof(T)).Instantiate(screen.Transform).GetComponent<T>()!;
            begin(part);
            for (var time = 0.0; time < moment; time += 0.05) _fixture.Runtime.Step(0.05);
            screen.Active = false;
            _fixture.Runtime.Step(0.05);
            screen.Active = true;
            return part;
        }
    }

    private static RectTransform At(Component component, float x)
    {
        var button = new SceneObject("Button").AddComponent<RectTransform>();
        button.SetParent(component.Transform, false);
        button.AnchoredPosition = new(x, 0);
        return button;
    }

    private static void Show(Component component)
    {
        // It plays whenever it is shown.
    }
}
