/*
 * Regen lets the arrow rise once from 50 below its rest place to 50 above, fading in and out on
 * the way.
 */
using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>One of the arrows that rise while the creature heals.</summary>
public sealed class RegenAnimation : Component
{
    private static readonly Vector2 Rise = new(0, 50);

    private readonly SequenceSlot _sequence = new();
    private Vector2 _initPos;

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _canvas = null!;

    [Authored]
    private float _interval = 0;

    /// <summary>Does nothing while the arrow still rises.</summary>
    public void Regen()
    {
        if (_sequence.IsPlaying) return;
        _rect.AnchoredPosition = _initPos - Rise;
        _canvas.Alpha = 0;
        // The interval delays the rise, so arrows with different values follow each other. With 0,
        // it is fully visible at 0.1 and fades from 0.4 to 1.
        _sequence.Restart()
            .Wait(_interval).Position(_rect, _initPos + Rise, 1).With.Alpha(_canvas, 1, 0.1f)
            .At(0.4f).Alpha(_canvas, 0, 0.6f);
    }

    protected override void OnCreated()
    {
        // Taken once, before any rise has moved the arrow.
        _initPos = _rect.AnchoredPosition;
        _canvas.Alpha = 0;
    }

    protected override void OnEnabled() => _canvas.Alpha = 0;

    /// <summary>
    /// Ends a rise cut off halfway, so the next Regen is not refused.
    /// </summary>
    protected override void OnDisabled() => _sequence.Kill();
}
