using System.Numerics;
using Client.View;
using Engine;

namespace Client.Kit;

/// <summary>Draws the eye to something: it swells and shrinks back, and a frame spreads from it and fades.</summary>
public sealed class FrameAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private RectTransform _frame = null!;

    [Authored]
    private Image _frameImage = null!;

    /// <summary>By which both grow.</summary>
    [Authored]
    private Vector2 _reach = new(50);

    private Vector2 _size;
    private Vector2 _frameSize;

    protected override void OnEnabled()
    {
        (_size, _frameSize, _frameImage.Alpha) = (_rect.SizeDelta, _frame.SizeDelta, 0);
        // Each round begins with the values of the first one.
        Restart(_sequence)
            .Call(this, static self => self._frameImage.Alpha = 0)
            .Size(_rect, _size + _reach, 0.6f).Ease(EaseKind.InOutQuad)
            .Call(this, static self => (self._frame.SizeDelta, self._frameImage.Alpha) = (self._frameSize - self._reach, 0.4f))
            .Size(_rect, _size, 0.45f).Ease(EaseKind.InOutQuad)
            .With.Size(_frame, _frameSize + _reach, 0.5f).Ease(EaseKind.InOutQuad).With.Alpha(_frameImage, 0, 0.5f).Ease(EaseKind.InQuart)
            .Loop();
    }

    protected override void OnHidden()
    {
        base.OnHidden();
        (_rect.SizeDelta, _frame.SizeDelta) = (_size, _frameSize);
    }
}
