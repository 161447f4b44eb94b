using Client.Screens;
using Client.Testing;
using Engine;
using Tharn.Common;

namespace Client.Battle.Tests;

/// <summary>Every movement of what lies over the fight, at the times that make its feel.</summary>
public sealed class OverlayAnimationTests : IDisposable
{
    private readonly ScreenFixture _fixture = new();

    private static readonly Movement[] Movements =
    [
        Movement.Of<AttackButtonWidget>("scope", a => a.StartGlow(), "0.35 _glow.alpha 0.5", "0.7 _glow.alpha 0", "0.7 _blurRing.scale 3",
            "0.9 _blurRing.alpha 0", "1.01 _blurRing.alpha 1"),
        Movement.Of<AbilityButtonWidget>("glare", a => a.GlarePlay(), "0.2 Button.scale 1.1", "0.4 Button.scale 1"),
        Movement.Of<AbilityButtonWidget>("runs", a => a.StartGlow(), "0.7 _blurRing.scale 2", "1.5 _blurRing.alpha 0",
            "1.56 _blurRing.alpha 1"),
        Movement.Of<TharnCardWidget>("opens", Show, "0 Group.alpha 0", "0.2 Group.alpha 1"),
        Movement.Of<TharnCardTokensWidget>("gets free", a => { a.InitPrice(2); a.UpdatePrice(0); }, "0.05 TharnTimerRect.active 0",
            "0.1 TharnFreeRect.scale 1", "0.25 Highlight.alpha 0.2", "0.9 Highlight.alpha 0.2", "1.25 Highlight.alpha 0"),
        Movement.Of<DamageNumberWidget>("flies", a => a.PlayDamage(486, DamageNumberColor.Default), "0.1 Canvas.alpha 1",
            "0.3 Rect.scale 1", "0.5 Rect.scale 0", "0.6 Rect.x -49"),
        Movement.Of<SpecialDamageNumberWidget>("flies", a => a.PlayDamage(1240, SpecialDamageColor.Crit), "0.2 Rect.scale 1",
            "0.4 Canvas.alpha 1", "0.6 Canvas.alpha 0", "0.7 Rect.y -56"),
        Movement.Of<KillLogMessageWidget>("passes", a => a.Open(static _ => { }), "0 _rect.scale 0", "0.2 _group.alpha 1",
            "0.3 _rect.scale 1", "3.3 _rect.scale 1", "3.5 _rect.scale 0"),
        Movement.Of<DeathWidget>("five seconds", a => a.Play(5, "Nadir", true, false), "0.4 _deathEvent.x -850",
            "0.4 _killerText.x -850", "1 _death.alpha 1", "1 _deathEvent.x -50", "1 _killerText.x -90",
            "4 _deathEvent.x 50", "4 _killerText.x 30", "4.5 _deathEvent.x 800", "4.5 _death.alpha 0"),
        Movement.Of<KillCamWidget>("opens", Show, "0.2 _spectator.alpha 1", "0.4 _buttons.scale 1"),
        Movement.Of<RingWidgetAnimation>("pulses", Show, "0.3 _ring.alpha 0.5", "0.7 _ring.alpha 0.5", "0.99 _ring.scale 2",
            "1.3 _ring.alpha 0.5"),
        Movement.Of<LoadingMapNameAnimation>("appears", Show, "0 _text.alpha 0", "0.1 _text.alpha 1"),
        Movement.Of<SpawnButtonAnimation>("can be pressed", a => a.EnableButton(), "0.2 _buttonRect.scale 1"),
        Movement.Of<ArrowsAnimation>("take turns", Show, "0 _rect1.y 0", "0.6 _rect1.y 49", "0.6 _arrow2.alpha 1", "1.2 _rect1.y 0",
            "1.2 _arrow1.alpha 1"),
        Movement.Of<ArrowsAnimation>("come back", a => { a.Runtime.Step(0.3); a.SceneObject.Active = false; a.SceneObject.Active = true; },
            "0 _rect1.y 0", "0.6 _rect1.y 49"),
        Movement.Of<ArrowsIdleAnimation>("run", Show, "0.3 _arrow3.alpha 0", "0.45 _arrow2.alpha 1", "0.6 _arrow1.alpha 1",
            "0.9 _arrow2.alpha 0", "1.05 _arrow3.alpha 1", "1.2 _arrow4.alpha 1"),
        Movement.Of<PostсombatButtonsAnimation>("to the table", a => a.PlayToStatistic(), "0.3 _layoutExit.minWidth 140",
            "0.3 _layoutStat.minWidth 490", "0.3 _statButton.active 1"),
        Movement.Of<PostсombatButtonsAnimation>("to the rewards", a => a.PlayToRewards(), "0.2 _statButton.active 1",
            "0.31 _statButton.active 0", "0.31 _resultButton.active 1"),
        Movement.Of<PostCombatAfterADAnimation>("breathes", Show, "1.95 _image.alpha 0.35", "3.9 _image.alpha 0"),
        Movement.Of<MatchEndAlertAnimation>("warns", Show, "0.09 _rect.width 0", "0.4 _rect.width 1656", "0.4 _canvasGroup.alpha 1",
            "5.56 _image.alpha 0.6", "6.01 _image.alpha 0"),
        Movement.Of<MatchEndMessageAnimation>("passes", Show, "0.1 _eventContainerCanvas.alpha 0", "0.4 _rect.scale 1",
            "3.4 _text.alpha 1", "3.7 _eventContainerCanvas.alpha 1", "3.75 _rect.active 0"),
        Movement.Of<ResultScoreAnimation>("builds up", Show, "0.95 _icon.scale 3", "1.15 _icon.scale 1", "1.25 _canvasGroup.alpha 1",
            "1.45 _arrow.width 707", "1.55 _textCanvas.alpha 1"),
        Movement.Of<WeakSpotWidget>("opens", a => a.PlayOpen(), "0.3 _progressRect.scale 1", "0.3 _circleCrit.scale 2.5",
            "0.6 _circleCrit.alpha 0.6", "2 _circleIdle.scale 0", "2.69 _circleIdle.scale 7"),
        Movement.Of<MatchResultWidget>("victory", a => a.Play(2, 2, MatchEndReason.Score), "0.9 _resultText.scale 4",
            "1.5 _screenGroup.alpha 1", "1.7 _resultText.scale 1", "1.98 _resultText.y 0", "2.3 _resultText.y 264", "2.3 _vs.alpha 1",
            "2.45 _boxDescription.scale 1"),
        Movement.Of<AutoHideTooltip>("passes", Show, "0.1 _rect.scaleY 1", "0.3 _rect.scale 1", "0.5 _header.alpha 1",
            "0.6 _text.alpha 0.5", "5.6 _rect.scale 1", "5.8 _rect.scale 0"),
    ];

    public static TheoryData<string> Names => [.. Movements.Select(movement => movement.Title)];

    public void Dispose() => _fixture.Dispose();

    [Theory]
    [MemberData(nameof(Names))]
    public void MovesAsItsTimesSay(string name) => Movements.Single(movement => movement.Title == name).Check(_fixture);

    private static void Show(Component component)
    {
        // It plays whenever it is shown.
    }
}
