/*
 * Gives the scale from which a panel opens and to which it closes: 0 along the way it moves and 1
 * elsewhere, or 0 on all axes by default.
 */
using System.Numerics;

namespace Client.Screens;

/// <summary>Along which way a small panel opens.</summary>
public enum AutoHidePopupAnimation
{
    XYScale = 0,
    XScale = 1,
    YScale = 2,
}

internal static class AutoHideScales
{
    public static Vector3 Closed(this AutoHidePopupAnimation animation) => animation switch
    {
        AutoHidePopupAnimation.XScale => new Vector3(0, 1, 1),
        AutoHidePopupAnimation.YScale => new Vector3(1, 0, 1),
        _ => Vector3.Zero,
    };
}
