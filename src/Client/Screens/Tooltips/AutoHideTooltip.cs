/*
 * Plays one sequence each time the object is enabled: the panel unfolds, the header and the
 * optional text slide in, and after a wait all of it folds again. OnEnabled first puts every part
 * at its starting state, because the last run left them folded and faded. At the end Hide is
 * raised and the object switches itself off.
 */
using System.Numerics;
using Engine;

namespace Client.Screens;

/// <summary>A few words that unfold, stay a while and fold again.</summary>
public sealed class AutoHideTooltip : Component
{
    private const float TextWay = 56;
    private const float HeaderWay = -36;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private Text _header = null!;

    [Authored]
    private Text? _text = null;

    [Authored]
    private float _duration = 5;

    [Authored]
    private float _delay = 0;

    private Vector2 _textPos;

    public event Action? Hide;

    /// <summary>
    /// Remembered once, before OnEnabled moves the text by TextWay; reading it there instead would
    /// add 56 more after a run cut short.
    /// </summary>
    protected override void OnCreated() => _textPos = _text?.Rect?.AnchoredPosition ?? default;

    protected override void OnEnabled()
    {
        _rect.LocalScale = Vector3.Zero;
        _header.Alpha = 0;
        _header.Margins = new Vector4(0, HeaderWay, 0, 0);
        var text = _text?.Rect;
        if (_text is not null && text is not null)
        {
            _text.Alpha = 0;
            text.AnchoredPosition = _textPos + new Vector2(0, TextWay);
        }

        var sequence = _sequence.Restart()
            .Wait(_delay)
            .ScaleY(_rect, 1, 0.1f).Ease(EaseKind.OutBack).With.ScaleX(_rect, 0.2f, 0.1f).Ease(EaseKind.OutBack)
            .ScaleX(_rect, 1, 0.2f).Ease(EaseKind.OutBack)
            .Alpha(_header, 1, 0.2f).With.Margins(_header, Vector4.Zero, 0.2f);
        if (_text is not null && text is not null) sequence.Alpha(_text, 0.5f, 0.1f).With.Y(text, _textPos.Y, 0.1f);
        // A duration of 0 folds it at once, unlike in AutoHidePopup, where 0 keeps the panel open.
        sequence.Wait(_duration).ScaleX(_rect, 0, 0.2f).Ease(EaseKind.InQuart).With.Alpha(_header, 0, 0.1f);
        if (_text is not null) sequence.With.Alpha(_text, 0, 0.1f);
        sequence.OnComplete(() =>
        {
            Hide?.Invoke();
            SceneObject.Active = false;
        });
    }

    protected override void OnDisabled() => _sequence.Kill();
}
