using Client.View;
using Engine;

namespace Client.Battle;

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
