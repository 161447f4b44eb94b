/*
 * Loops a two-beat pulse from each enabling on, with all sizes reckoned from the one that the
 * frame had at creation.
 */
using System.Numerics;
using Client.View.Animation;
using Engine;

namespace Client.Kit;

/// <summary>A frame around what the player should press: it grows, and as it shrinks again a second one spreads and fades.</summary>
public sealed class PointerAnimation : UiAnimation
{
    private const float Grow = 0.75f;
    private const float Shrink = 0.55f;

    private static readonly Vector2 Wider = new(12);
    private static readonly Vector2 Spread = new(44);

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _frame = null!;

    [Authored]
    private RectTransform _ripple = null!;

    [Authored]
    private Image _rippleImage = null!;

    /// <summary>
    /// Taken once, before the pulse first changes the frame: read on each enabling, it could be a
    /// size from mid-pulse.
    /// </summary>
    private Vector2 _rest;

    protected override void OnCreated() => _rest = _frame.SizeDelta;

    protected override void OnEnabled()
    {
        (_frame.SizeDelta, _ripple.SizeDelta, _rippleImage.Alpha) = (_rest, _rest + Wider, 0);
        // Steps joined by With run together, so a round takes 0.75 + 0.55 = 1.3 seconds; the
        // ripple stays unseen until the frame has grown.
        Restart(_sequence).Unscaled()
            .Size(_frame, _rest + Wider, Grow).Ease(EaseKind.InOutQuad)
            .Alpha(_rippleImage, 0.6f, 0)
            .Size(_frame, _rest, Shrink).Ease(EaseKind.InOutQuad)
            .With.Size(_ripple, _rest + Spread, Shrink).Ease(EaseKind.OutQuad)
            .With.Alpha(_rippleImage, 0, Shrink)
            .Loop();
    }
}
