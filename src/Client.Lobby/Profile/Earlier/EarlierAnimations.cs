using System.Numerics;
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

// Movements that no screen of today asks for. Templates may carry them.

/// <summary>A number that counts to another with a flash, and settles in the colour of a rank.</summary>
public sealed class TharnPowerUpAnimation : UiAnimation
{
    private const int Worse = 5;
    private const int Better = 6;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Text _currentValue = null!;

    [Authored]
    private ColorStyleComponent _currentValueColor = null!;

    [Authored]
    private ColorStyleComponent _iconColor = null!;

    private float _value;

    public void UpdateStat(float value, float newValue, int rank)
    {
        if (MathF.Abs(value - newValue) < 0.01f) return;
        _value = value;
        var (isWhole, look, number) = (newValue % 1 == 0, newValue > value ? Better : Worse, _currentValue.Transform);
        var sequence = Restart(_sequence)
            .Number(() => _value, shown => Write(isWhole ? MathF.Round(_value = shown) : _value = shown), newValue, 0.3f, this);
        _currentValueColor.To(sequence.With, look, 0.5f);
        _iconColor.To(sequence.With, look, 0.5f).With.Scale(number, 1.1f, 0.5f).Ease(EaseKind.OutQuad)
            .Call(() => Write(_value = newValue)).Scale(number, 1, 0.5f).Ease(EaseKind.InQuad);
        _currentValueColor.To(sequence.With, rank, 0.5f);
        _iconColor.To(sequence.With, rank, 0.5f);
    }

    private void Write(float value) => _currentValue.Value = NumericFormatExtension.Format(Math.Round((double)value, 2));
}

/// <summary>Two triangles breathe where a level can be bought.</summary>
public sealed class LevelUpSlotAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _bigTriangle = null!;

    [Authored]
    private Image _smallTriangle = null!;

    [Authored]
    private RectTransform _rect = null!;

    protected override void OnEnabled() => Restart(_sequence).Unscaled()
        .Call(() =>
        {
            _bigTriangle.Alpha = 0.25f;
            _smallTriangle.Color = _bigTriangle.Color with { A = 0.15f };
            _rect.AnchoredPosition = Vector2.Zero;
        })
        .Alpha(_smallTriangle, 0.45f, 0.8f).Ease(EaseKind.InOutSine).With.Y(_rect, 5, 0.8f).With.Alpha(_bigTriangle, 0.35f, 0.4f)
        .Ease(EaseKind.OutSine)
        .At(0.8f).Alpha(_smallTriangle, 0.15f, 0.8f).Ease(EaseKind.InOutSine).With.Y(_rect, 0, 0.8f)
        .At(0.4f).Alpha(_bigTriangle, 0.15f, 0.8f).Ease(EaseKind.InOutSine).At(1.2f).Alpha(_bigTriangle, 0.25f, 0.4f).Ease(EaseKind.InSine)
        .Loop();
}

/// <summary>A button that leads to the creature's film, small beside it or wide below its story.</summary>
public sealed class WatchPreviewProfileAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private SceneObject _separator = null!;

    [Authored]
    private SceneObject _text = null!;

    [Authored]
    private CanvasGroup _canvas = null!;

    public void Show() => Come(isWide: false, new Vector2(140, 140), new Vector2(716, -80), 764);

    public void Hide() => Go(716);

    public void ShowTharnInfoState() => Come(isWide: true, new Vector2(588, 140), new Vector2(-305, -332), 28);

    public void HideTharnInfoState() => Go(-305);

    private void Come(bool isWide, Vector2 size, Vector2 from, float x)
    {
        (_rect.SizeDelta, _rect.AnchoredPosition, _rect.SceneObject.Active, _canvas.Alpha) = (size, from, true, 0);
        _separator.Active = _text.Active = isWide;
        Restart(_sequence).Wait(0.3f).X(_rect, x, 0.15f).Ease(EaseKind.OutQuad).With.Alpha(_canvas, 1, 0.15f).Ease(EaseKind.OutQuad);
    }

    private void Go(float x) => Restart(_sequence)
        .X(_rect, x, 0.15f).Ease(EaseKind.OutQuad).With.Alpha(_canvas, 0, 0.15f).Ease(EaseKind.OutQuad).Hide(_rect.SceneObject);
}

/// <summary>A row that unfolds to its height and folds away again, and lets its words fade in when they change.</summary>
public sealed class FactionStatAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    /// <summary>Unfolded.</summary>
    [Authored]
    private float _height = 56;

    public void Enable()
    {
        (_rect.SizeDelta, _canvasGroup.Alpha, SceneObject.Active) = (_rect.SizeDelta with { Y = 0 }, 0, true);
        Restart(_sequence).Size(_rect, _rect.SizeDelta with { Y = _height }, 0.3f).Ease(EaseKind.OutQuad).With.Alpha(_canvasGroup, 1, 0.3f);
    }

    public void Hide(Action? hidden = null) => Restart(_sequence)
        .Size(_rect, _rect.SizeDelta with { Y = 0 }, 0.3f).Ease(EaseKind.InQuad).With.Alpha(_canvasGroup, 0, 0.2f).Call(() =>
        {
            SceneObject.Active = false;
            hidden?.Invoke();
        });

    public void ChangeFaction()
    {
        _canvasGroup.Alpha = 0;
        Restart(_sequence).Alpha(_canvasGroup, 1, 0.3f).Ease(EaseKind.InQuad);
    }

    public void Clear() => _canvasGroup.Alpha = 1;
}

/// <summary>A mark appears and pushes the words beside it aside, or takes its place back.</summary>
public sealed class RenewWidgetTextAnimation : UiAnimation
{
    private const float Room = 23;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Text _text = null!;

    [Authored]
    private Image _triangle = null!;

    public void MoveText(bool appear)
    {
        var sequence = Restart(_sequence);
        // Whatever was under way, it begins at one of its two ends.
        _text.Margins = new Vector4(appear ? 0 : Room, 0, 0, 0);
        if (appear)
        {
            _text.SceneObject.Active = true;
            sequence.Alpha(_triangle, 1, 0.15f).Call(SetUpright)
                .Margins(_text, new Vector4(Room, 0, 0, 0), 0.25f).With.Alpha(_text, 1, 0.1f);
            return;
        }

        _text.Alpha = 0;
        sequence.RotateLocal(_triangle.Transform, new Vector3(0, 0, 180), 0.1f)
            .Margins(_text, Vector4.Zero, 0.25f).With.Alpha(_triangle, 0, 0.3f).Call(SetUpright).Hide(_text.SceneObject);
    }

    protected override void OnEnabled()
    {
        SetUpright();
        (_triangle.Alpha, _text.Alpha, _text.Margins) = (0, 0, Vector4.Zero);
    }

    private void SetUpright() => _triangle.Transform.LocalEulerAngles = Vector3.Zero;
}
