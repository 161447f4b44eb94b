using System.Numerics;
using Client.View.Animation;
using Engine;

namespace Client.Battle.Hud;

/// <summary>Lets the fire stick pulse while the player is to learn it.</summary>
public sealed class FirestickAnimation : UiAnimation
{
    private static readonly Vector2 Growth = new(113);

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    private Vector2 _size;

    protected override void OnEnabled()
    {
        _size = _rect.SizeDelta;
        Restart(_sequence).Size(_rect, _size + Growth, 0.6f).Ease(EaseKind.InOutQuad).Loop(-1, true);
    }

    protected override void OnHidden()
    {
        base.OnHidden();
        // Else it would grow with every showing.
        _rect.SizeDelta = _size;
    }
}

/// <summary>Base of the two ways in which the move stick sways.</summary>
public abstract class MovestickAnimation : UiAnimation
{
    private protected const float Way = 42;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    private Vector2 _place;

    /// <summary>From the rest place to where it starts.</summary>
    private protected abstract Vector2 Start { get; }

    protected override void OnEnabled()
    {
        _place = _rect.AnchoredPosition;
        _rect.AnchoredPosition = _place + Start;
        Restart(_sequence)
            .Position(_rect, _place - Start, 0.35f).Ease(EaseKind.InOutQuad).Wait(0.25f)
            .Position(_rect, _place + Start, 0.35f).Ease(EaseKind.InOutQuad).Wait(0.25f)
            .Loop();
    }

    protected override void OnHidden()
    {
        base.OnHidden();
        _rect.AnchoredPosition = _place;
    }
}

public sealed class MovestickHorizontalAnimation : MovestickAnimation
{
    private protected override Vector2 Start => new(-Way, 0);
}

public sealed class MovestickVerticalAnimation : MovestickAnimation
{
    private protected override Vector2 Start => new(0, Way);
}

/// <summary>Lets the three layers of a background drift at three speeds.</summary>
public sealed class ParallaxAnimation : UiAnimation
{
    private const float Drift = 8;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _background = null!;

    [Authored]
    private RectTransform _midground = null!;

    [Authored]
    private RectTransform _foreground = null!;

    protected override void OnEnabled()
    {
        var sequence = Restart(_sequence);
        Move(sequence, 1).Wait(2);
        Move(sequence, -1).Wait(1).Loop(-1, true);
    }

    // It drifts on while it is hidden, so that it never jumps.
    protected override void OnHidden()
    {
    }

    private Sequence Move(Sequence sequence, float side) => sequence
        .X(_background, 30 * side, Drift).Ease(EaseKind.InOutQuad)
        .With.X(_midground, 70 * side, Drift).Ease(EaseKind.InOutQuad)
        .With.X(_foreground, 150 * side, Drift).Ease(EaseKind.InOutQuad);
}
