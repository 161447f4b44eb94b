using System.Numerics;
using Engine;

namespace Client.View;

/// <summary>A shine that sweeps across an element again and again; a mask around it hides it between two sweeps.</summary>
public sealed class UIGradientAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    /// <summary>Seconds between two sweeps.</summary>
    [Authored]
    private float _interval = 2;

    protected override void OnEnabled()
    {
        _rect.Pivot = new Vector2(-0.5f, 0.5f);
        Restart(_sequence).Pivot(_rect, new Vector2(1.5f, 0.5f), 3.5f).Ease(EaseKind.InOutQuad).Wait(_interval).Loop();
    }
}
