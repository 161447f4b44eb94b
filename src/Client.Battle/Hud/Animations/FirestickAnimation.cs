using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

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
