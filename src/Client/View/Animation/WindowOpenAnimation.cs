using System.Numerics;
using Engine;

namespace Client.View;

/// <summary>Lets a popup grow to its size while title, text and buttons slide to their places.</summary>
public sealed class WindowOpenAnimation : UiAnimation
{
    private const float TextWay = 54;
    private const float ButtonWay = -18;
    private const float Slide = 0.2f;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform? _rect;

    [Authored]
    private Text? _header;

    [Authored]
    private Text? _text;

    [Authored]
    private RectTransform? _button1;

    [Authored]
    private RectTransform? _button2;

    [Authored]
    private float _startScale = 0.92f;

    private Vector2 _headerPos;
    private Vector2 _textPos;
    private Vector2 _button1Pos;
    private Vector2 _button2Pos;
    private float _textAlpha = 1;

    protected override void OnCreated()
    {
        _headerPos = _header?.Rect?.AnchoredPosition ?? default;
        _textPos = _text?.Rect?.AnchoredPosition ?? default;
        _button1Pos = _button1?.AnchoredPosition ?? default;
        _button2Pos = _button2?.AnchoredPosition ?? default;
        _textAlpha = _text?.Alpha ?? 1;
    }

    protected override void OnEnabled()
    {
        var sequence = Restart(_sequence).Unscaled();
        if (_rect is not null)
        {
            _rect.LocalScale = new Vector3(_startScale);
            sequence.Scale(_rect, 1, Slide).Ease(EaseKind.OutBack);
        }

        Drop(sequence, _header, _headerPos, 1);
        Drop(sequence, _text, _textPos, _textAlpha);
        Rise(sequence, _button1, _button1Pos, 0.1f);
        Rise(sequence, _button2, _button2Pos, 0.15f);
    }

    private static void Drop(Sequence sequence, Text? text, Vector2 rest, float alpha)
    {
        if (text?.Rect is not { } rect) return;
        rect.AnchoredPosition = rest + new Vector2(0, TextWay);
        text.Alpha = 0;
        sequence.At(0.1f).Y(rect, rest.Y, Slide).Ease(EaseKind.OutQuad).At(0.1f).Alpha(text, alpha, Slide);
    }

    private static void Rise(Sequence sequence, RectTransform? button, Vector2 rest, float at)
    {
        if (button is null) return;
        button.AnchoredPosition = rest + new Vector2(0, ButtonWay);
        sequence.At(at).Y(button, rest.Y, Slide).Ease(EaseKind.OutQuad);
    }
}
