using System.Numerics;
using Engine;

namespace Client.View;

/// <summary>
/// Lets a popup grow to its height while its text slides into place. For templates of a fixed height above 250; today's popups swell as a
/// whole.
/// </summary>
public sealed class PopupOpenAnimation : UiAnimation
{
    private const float Low = 250;
    private const float Time = 0.2f;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private RectTransform _text = null!;

    [Authored]
    private CanvasGroup _textCanvasGroup = null!;

    [Authored]
    private CanvasGroup? _canvasGroup;

    private Vector2 _textPos;
    private float _deltaY;

    protected override void OnCreated() => (_textPos, _deltaY) = (_text.AnchoredPosition, _rect.SizeDelta.Y);

    protected override void OnEnabled()
    {
        _text.AnchoredPosition = _textPos + new Vector2(0, 54);
        _rect.SizeDelta = _rect.SizeDelta with { Y = Low };
        _textCanvasGroup.Alpha = 0;
        var sequence = Restart(_sequence).Unscaled()
            .Size(_rect, _rect.SizeDelta with { Y = _deltaY }, Time).With.Position(_text, _textPos, Time).With
            .Alpha(_textCanvasGroup, 1, Time);
        if (_canvasGroup is null) return;
        _canvasGroup.Alpha = 0;
        sequence.With.Alpha(_canvasGroup, 1, Time);
    }
}

/// <summary>A way to close that shows up late.</summary>
public sealed class CloseAppearAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _image = null!;

    protected override void OnEnabled()
    {
        _image.Alpha = 0;
        Restart(_sequence).Wait(3).Alpha(_image, 0.5f, 0.3f).Ease(EaseKind.OutQuad);
    }
}

/// <summary>Shows a picture only when a wait lasts.</summary>
public sealed class TharnSpinnerAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _image = null!;

    protected override void OnEnabled()
    {
        _image.Alpha = 0;
        Restart(_sequence).Unscaled().Wait(3).Alpha(_image, 0.35f, 1);
    }
}

/// <summary>A short message that stands for a while and floats away.</summary>
public sealed class RenewFloatingMessageAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    [Authored]
    private Text _header = null!;

    [Authored]
    private Text _text = null!;

    [Authored]
    private float _interval = 3;

    /// <summary>It grows from this.</summary>
    [Authored]
    private Vector2 _scale = new(0, 1);

    public void Play()
    {
        SceneObject.Active = true;
        _rect.AnchoredPosition = Vector2.Zero;
        _rect.LocalScale = _header.Transform.LocalScale = _text.Transform.LocalScale = new Vector3(_scale, 0);
        _canvasGroup.Alpha = 1;
        Restart(_sequence)
            .Scale(_rect, 1, 0.15f).Ease(EaseKind.InOutQuad)
            .At(0.08f).Scale(_header.Transform, 1, 0.1f).Ease(EaseKind.OutBack)
            .Wait(_interval).Y(_rect, 300, 0.2f).With.Alpha(_canvasGroup, 0, 0.2f)
            .At(0.08f).Scale(_text.Transform, 1, 0.1f).Ease(EaseKind.OutBack)
            .Hide(SceneObject);
    }
}

/// <summary>A mark that flashes every few seconds.</summary>
public sealed class RenewNotifyIdleAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _image = null!;

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private Color _colorStart = new(1, 0.95f, 0);

    [Authored]
    private Color _colorFinish = new(1, 0.94f, 0.55f);

    protected override void OnEnabled()
    {
        (_rect.LocalScale, _image.Color) = (Vector3.One, _colorStart);
        Restart(_sequence).Wait(8)
            .Scale(_rect, 1.4f, 0.4f).Ease(Ease.Flash(4, 0.5f)).With.Color(_image, _colorFinish, 0.4f).Ease(Ease.Flash(4, 0.5f)).Loop();
    }
}

/// <summary>A picture that swings upright as it grows.</summary>
public sealed class TearAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _tear = null!;

    /// <summary>Degrees.</summary>
    [Authored]
    private float _startRotation = 0;

    protected override void OnEnabled()
    {
        (_tear.Transform.LocalEulerAngles, _tear.Transform.LocalScale) = (new Vector3(0, 0, _startRotation), Vector3.Zero);
        Restart(_sequence).RotateLocal(_tear.Transform, Vector3.Zero, 0.3f).With.Scale(_tear.Transform, 1, 0.5f).Ease(EaseKind.OutBack);
    }
}
