using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>A button hops when it does something else from now on.</summary>
public sealed class HopAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rectSlot = null!;

    public void Play()
    {
        _rectSlot.AnchoredPosition = Vector2.Zero;
        Restart(_sequence).Y(_rectSlot, 21, 0.1f).Ease(EaseKind.InQuad).Y(_rectSlot, 0, 0.15f).Ease(EaseKind.OutBack);
    }
}
