using System.Numerics;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>The crosshair: closes in on a target in range, opens while the weapon fires, and flashes at hits and kills.</summary>
public sealed class CrosshairWidget : Component
{
    private const float RestTolerance = 0.01f;
    private const float OpenBoxScale = 1.3f;

    private readonly SequenceSlot _focusSequence = new();
    private readonly SequenceSlot _feedbackSequence = new();
    private readonly SequenceSlot _killSequence = new();

    [Authored]
    private float _focusAlpha = 1;

    [Authored]
    private float _unfocusAlpha = 0.6f;

    [Authored]
    private CanvasGroup _crosshairCanvas = null!;

    [Authored]
    private RectTransform _topPart = null!;

    [Authored]
    private RectTransform _botPart = null!;

    [Authored]
    private RectTransform _leftPart = null!;

    [Authored]
    private RectTransform _rightPart = null!;

    [Authored]
    private SceneObject _crosshair = null!;

    [Authored]
    private CanvasGroup _shootingFeedbackLight = null!;

    [Authored]
    private CanvasGroup _shootingFeedbackMedium = null!;

    [Authored]
    private CanvasGroup _killFeedback = null!;

    [Authored]
    private RectTransform _killFeedbackUR = null!;

    [Authored]
    private RectTransform _killFeedbackUL = null!;

    [Authored]
    private RectTransform _killFeedbackLR = null!;

    [Authored]
    private RectTransform _killFeedbackLL = null!;

    [Authored]
    private float _focusDuration = 0.2f;

    [Authored]
    private float _feedbackDuration = 0.3f;

    /// <summary>Marks a target in range; where the template has none, only the strokes turn.</summary>
    [Authored]
    private TargetBoxWidget? _targetBox = null;

    private float _dispersionProcess;
    private bool _dispersion;
    private bool _antiDispersion;
    private Strokes _default;

    public void OnFocusPlay(bool isFocused)
    {
        var angle = isFocused ? -45f : 0;
        var sequence = _focusSequence.Restart()
            .RotateLocal(_crosshair.Transform, new Vector3(0, 0, angle), _focusDuration)
            .At(0).Alpha(_crosshairCanvas, isFocused ? _focusAlpha : _unfocusAlpha, _focusDuration)
            .At(0).RotateLocal(_shootingFeedbackLight.Transform, new Vector3(0, 0, angle - 45), _focusDuration)
            .At(0).RotateLocal(_shootingFeedbackMedium.Transform, new Vector3(0, 0, angle - 45), _focusDuration)
            .At(0).RotateLocal(_killFeedback.Transform, new Vector3(0, 0, angle + 45), _focusDuration);
        if (_targetBox is not { } box) return;
        sequence
            .At(0).Color(box.TargetBox, isFocused ? box.OnRangeColor : box.OutRangeColor, _focusDuration)
            .At(0).Scale(box.Rect, isFocused ? 1 : OpenBoxScale, _focusDuration);
    }

    public void ShootFeedbackPlay()
    {
        _shootingFeedbackLight.Alpha = 0.7f;
        _shootingFeedbackLight.Transform.LocalScale = _shootingFeedbackMedium.Transform.LocalScale = Vector3.One;
        _feedbackSequence.Restart()
            .Alpha(_shootingFeedbackMedium, 1, _feedbackDuration * 0.125f).Ease(EaseKind.OutExpo)
            .Alpha(_shootingFeedbackMedium, 0, _feedbackDuration / 1.5f).Ease(EaseKind.OutExpo)
            .With.Scale(_shootingFeedbackMedium.Transform, 1.4f, _feedbackDuration / 1.5f).Ease(EaseKind.OutExpo)
            .At(0).Alpha(_shootingFeedbackLight, 0, _feedbackDuration);
    }

    public void OnKillFeedback()
    {
        _killFeedback.Alpha = 1;
        _killFeedbackUL.AnchoredPosition = new Vector2(0, 120);
        _killFeedbackUR.AnchoredPosition = new Vector2(120, 0);
        _killFeedbackLR.AnchoredPosition = new Vector2(0, -120);
        _killFeedbackLL.AnchoredPosition = new Vector2(-120, 0);
        var duration = _feedbackDuration * 1.5f;
        _killSequence.Restart()
            .X(_killFeedbackUR, 18, duration).Ease(EaseKind.OutQuad)
            .With.Y(_killFeedbackUL, 18, duration).Ease(EaseKind.OutQuad)
            .With.Y(_killFeedbackLR, -18, duration).Ease(EaseKind.OutQuad)
            .With.X(_killFeedbackLL, -18, duration).Ease(EaseKind.OutQuad)
            .Alpha(_killFeedback, 0, 0.15f);
    }

    /// <summary>Moves the strokes. Call it each frame.</summary>
    /// <param name="unprocessedShots">Since the last frame; several open the crosshair as much as one.</param>
    /// <param name="settings">The creature's.</param>
    /// <param name="laser">A beam draws the strokes together instead.</param>
    public void HandleDispersion(int unprocessedShots, TharnCameraSettings settings, bool laser)
    {
        if (unprocessedShots >= 1)
        {
            _dispersion = true;
            _dispersionProcess += settings.DispersionCoof;
        }
        else if (!_dispersion && !_antiDispersion)
        {
            return;
        }

        var strokes = new Strokes(
            _topPart.LocalPosition.Y, _botPart.LocalPosition.Y, _leftPart.LocalPosition.X, _rightPart.LocalPosition.X);
        if (_dispersion) strokes = Spread(strokes, settings, laser);
        if (_antiDispersion) strokes = Contract(strokes, settings, laser);
        _topPart.LocalPosition = new Vector3(0, strokes.Top, 0);
        _botPart.LocalPosition = new Vector3(0, strokes.Bottom, 0);
        _leftPart.LocalPosition = new Vector3(strokes.Left, 0, 0);
        _rightPart.LocalPosition = new Vector3(strokes.Right, 0, 0);
    }

    protected override void OnCreated() =>
        _default = new Strokes(_topPart.LocalPosition.Y, _botPart.LocalPosition.Y, _leftPart.LocalPosition.X, _rightPart.LocalPosition.X);

    /// <summary>The lower bound counts first, whatever the upper one is.</summary>
    private static float Clamp(float value, float low, float high) => value < low ? low : value > high ? high : value;

    private Strokes Spread(Strokes now, TharnCameraSettings settings, bool laser)
    {
        var (way, limit) = (settings.DispersionSpeedPlus * Clock.DeltaTime, settings.DispersionLimit);
        // Settings that were made for guns serve a beam too: it draws the strokes in by the factor by which a gun would spread them.
        if (laser && limit > _default.Top) limit = _default.Top * _default.Top / limit;
        _dispersionProcess -= way;
        if (_dispersionProcess <= 0)
        {
            _dispersionProcess = 0;
            (_dispersion, _antiDispersion) = (false, true);
        }

        return laser
            ? new Strokes(
                Clamp(now.Top - way, limit, _default.Top), Clamp(now.Bottom + way, _default.Bottom, -limit),
                Clamp(now.Left + way, _default.Left, -limit), Clamp(now.Right - way, limit, _default.Right))
            : new Strokes(
                Clamp(now.Top + way, _default.Top, limit), Clamp(now.Bottom - way, -limit, _default.Bottom),
                Clamp(now.Left - way, -limit, _default.Left), Clamp(now.Right + way, _default.Right, limit));
    }

    private Strokes Contract(Strokes now, TharnCameraSettings settings, bool laser)
    {
        var way = settings.DispersionSpeedMinus * Clock.DeltaTime * (laser ? -1 : 1);
        var strokes = new Strokes(now.Top - way, now.Bottom + way, now.Left + way, now.Right - way);
        var isAtRest = laser ? strokes.Top >= _default.Top - RestTolerance : strokes.Top <= _default.Top - RestTolerance;
        if (!isAtRest) return strokes;
        _antiDispersion = false;
        return _default;
    }

    private readonly record struct Strokes(float Top, float Bottom, float Left, float Right);
}
