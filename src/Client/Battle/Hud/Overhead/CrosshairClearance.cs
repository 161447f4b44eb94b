using System.Numerics;
using Engine;

namespace Client.Battle.Hud;

/// <summary>Lets the bar over a creature step up over the crosshair, where it would cover it.</summary>
public sealed class CrosshairClearance : Component
{
    /// <summary>The share of the way that it goes in a second.</summary>
    private const float Speed = 14;

    /// <summary>A bar is in the way while its foot is this near to the middle of the screen, across and up or down.</summary>
    [Authored]
    private Vector2 _zone = new(90, 56);

    /// <param name="fromMiddle">Where the bar would stand, in canvas units from the middle of the screen.</param>
    public void Follow(Vector2 fromMiddle)
    {
        var isInTheWay = MathF.Abs(fromMiddle.X) < _zone.X && MathF.Abs(fromMiddle.Y) < _zone.Y;
        var rise = isInTheWay ? _zone.Y - fromMiddle.Y : 0;
        Rect!.AnchoredPosition = new Vector2(0, float.Lerp(Rect.AnchoredPosition.Y, rise, Math.Min(Clock.DeltaTime * Speed, 1)));
    }
}
