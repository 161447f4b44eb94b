using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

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
