using Client.Testing;
using Engine;

namespace Client.Battle.Tests;

/// <summary>Every movement of the HUD at the times that make its feel, on made-up elements.</summary>
public sealed class AnimationTests : IDisposable
{
    private readonly ScreenFixture _fixture = new();

    private static readonly Movement[] Movements =
    [
        Movement<MarkAnimation>("appears", a => a.SetEnabled(true), "0.2 _rect.scale 1"),
        Movement<MarkAnimation>("applied", a => a.MarkApplied(),
            "0.25 _glow.alpha 1", "0.6 _text.alpha 0", "0.6 _text.y 132", "0.7 _circle.scale 3", "0.7 _circleCanvas.alpha 0"),
        Movement<PowerShieldRegenAnimation>("whole again", a => a.Regen(), "0.3 _canvas.alpha 1", "0.6 _canvas.alpha 0"),
        Movement<PowerShieldRegenAnimation>("broken", a => a.Broken(), "0 _text.alpha 1", "0.6 _text.y 118", "0.6 _text.alpha 0"),
        Movement<RageAnimation>("breaks out", a => a.SetRageActive(true),
            "0.2 _text.scale 2", "0.3 _glow.alpha 0.55", "0.8 _text.alpha 0", "0.8 _glow.alpha 0.35"),
        Movement<RegenAnimation>("rises", a => a.Regen(), "0 _rect.y -50", "0.1 _canvas.alpha 1", "1 _rect.y 50", "1 _canvas.alpha 0"),
        Movement<VignetteWidget>("tints", a => a.SetData(HUDGradientColor.Rage, 0.75f, 2, false),
            "0 _canvas.alpha 0.25", "0.2 _canvas.alpha 0.75", "1.7 _canvas.alpha 0.75", "2 _canvas.alpha 0.25"),
        Movement<CrosshairWidget>("focus", a => a.OnFocusPlay(true),
            "0.2 _crosshair.angle 315", "0.2 _crosshairCanvas.alpha 1", "0.2 _killFeedback.angle 0"),
        Movement<CrosshairWidget>("hit", a => a.ShootFeedbackPlay(),
            "0 _shootingFeedbackLight.alpha 0.7", "0.3 _shootingFeedbackLight.alpha 0", "0.3 _shootingFeedbackMedium.scale 1.4"),
        Movement<CrosshairWidget>("kill", a => a.OnKillFeedback(),
            "0 _killFeedbackUL.y 120", "0.45 _killFeedbackUL.y 18", "0.45 _killFeedbackLL.x -18", "0.6 _killFeedback.alpha 0"),
        Movement<HitmarkersWidget>("bite", a => a.KusPlay(),
            "0.1 _kus.alpha 0.7", "1.2 _kus.alpha 0.7", "1.4 _kus.scale 2", "1.5 _kus.active 0"),
        Movement<HitmarkersWidget>("sweep", a => a.AoePlay(), "0.5 _aoe.alpha 0.7", "1.25 _aoe.alpha 0"),
        Movement<HitmarkersWidget>("ram", a => a.CarnoAbilityPlay(),
            "0.1 _carnoAbility.alpha 1", "1 _carnoAbility.scale 3", "1.1 _carnoAbility.alpha 0"),
        Movement<CantDamageAnAllyWidget>("hint", a => a.Play(), "0.2 _icon.scale 1.1", "2.2 _text.scale 1", "2.45 _text.scale 0"),
        Movement<DistanceAnimation>("near", a => a.SetActive(), "0.15 _layout.alpha 1", "0.15 _text.alpha 1"),
        Movement<DistanceAnimation>("far", a => a.SetDefault(), "0.15 _layout.alpha 0.35", "0.15 _text.alpha 0.5"),
        Movement<TokensWidget>("more", a => a.AddToken(5, 2),
            "0.4 _addTokens.x 18", "0.8 _tokens.scale 1.1", "1.4 _addTokens.x 0", "1.4 _tokens.scale 1"),
        Movement<TokensWidget>("fewer", a => a.SubToken(3, -2), "0.3 _subTokens.alpha 1", "1 _subTokens.y -90", "1.3 _subTokens.active 0"),
        Movement<PointEventWidget>("begins", a => a.StartPlay(),
            "0 PointStatus.x -230", "0.18 PointStatus.x 0", "0.62 PointStatus.scale 1.1", "1.4 AnimationPointStatus.scale 1.4"),
        Movement<PointEventWidget>("captured", a => a.PointCapturedPlay(),
            "0.18 PointStatus.x -14", "2.18 PointStatus.x 14", "2.36 PointStatus.alpha 0"),
        Movement<VictoryPointAnimation>("points", a => a.Show(),
            "0.1 _text.scale 1.5", "0.2 _canvasGroup.alpha 1", "0.2 _icon.y 0", "2.1 _canvasGroup.alpha 1", "2.4 _canvasGroup.alpha 0"),
        Movement<ModeTipsAnimation>("unfolds", Show, "0.2 _deco.scale 0", "0.4 _deco.scale 1", "0.6 _rect.scale 1", "0.7 _text.alpha 1"),
        Movement<SniperCrosshairAnimation>("opens", a => a.Activate(),
            "0.1 _layout.alpha 1", "0.2 _leftSideRect.scaleY -1", "0.2 _vignette.alpha 0.5", "0.3 _zoomPointers13.angle 0"),
        Movement<SniperCrosshairAnimation>("closes", a => a.Deactivate(),
            "0.1 _zoomPointers24.angle 14", "0.15 _layout.alpha 0", "0.2 _rightSideRect.scale 0"),
        Movement<SniperCrosshairAnimation>("warns", a => a.AbilityEndWarning(),
            "0.125 _layout.alpha 0.1", "0.25 _layout.alpha 1", "2 _layout.alpha 1"),
        Movement<ArtilleryCrosshairAnimation>("opens", a => a.Activate(),
            "0.2 _layout.scaleY 1", "0.3 _markersLeft.alpha 1", "0.35 _markersRightRect.x 580", "0.4 _enemyMarkers.active 1"),
        Movement<LittleSniperAnimation>("opens", a => a.Activate(), "0.15 _risk.y 68", "0.15 _risk.alpha 0.25", "0.2 _layout.alpha 1"),
        Movement<KillcamAnimation>("death", a => a.OnDeath(),
            "0.4 _death.alpha 1", "0.4 _killedByText.x -50", "1.9 _killedByText.x 50", "2 _killerText.x 30", "2.2 _killerText.scale 3",
            "2.2 _death.alpha 0"),
        Movement<JockerAnimation>("reward", a => a.OnADWatched(),
            "0.4 _rewardCanvasGroup.alpha 1", "0.5 _rewardLayout.scale 1", "0.6 _jockerCanvasGroup.alpha 0"),
        Movement<PostCombatADAnimation>("pulses", Show,
            "0.6 _bigArrow.alpha 0.2", "1.2 _gradient.alpha 0.15", "1.3 _bigArrow.alpha 1", "2 _bigArrow.alpha 0.44"),
        Movement<GlareAnimation>("sweeps", Show, "0.15 _badge.scale 1.15", "0.325 _highlight.alpha 0.5", "0.8 _badge.scale 1"),
        Movement<FirestickAnimation>("pulses", Show, "0 _rect.width 300", "0.6 _rect.width 413", "1.2 _rect.width 300"),
        Movement<MovestickHorizontalAnimation>("sways", Show, "0 _rect.x -42", "0.5 _rect.x 42", "1.1 _rect.x -42"),
        Movement<MovestickVerticalAnimation>("sways", Show, "0 _rect.y 42", "0.5 _rect.y -42"),
        Movement<ParallaxAnimation>("drifts", Show,
            "8 _foreground.x 150", "10 _midground.x 70", "18 _background.x -30", "20 _foreground.x -150"),
    ];

    public static TheoryData<string> Names => [.. Movements.Select(movement => movement.Title)];

    public void Dispose() => _fixture.Dispose();

    [Theory]
    [MemberData(nameof(Names))]
    public void MovesAsItsTimesSay(string name) => Movements.Single(movement => movement.Title == name).Check(_fixture);

    private static Movement Movement<T>(string name, Action<T> start, params string[] looks) where T : Component =>
        Testing.Movement.Of(name, start, looks);

    private static void Show(Component component)
    {
        // It plays whenever it is shown.
    }
}
