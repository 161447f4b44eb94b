using System.Numerics;
using Engine;

namespace Client.Screens;

/// <summary>A panel with an arrow that points at an item, near the window's edge.</summary>
public static class PointedPanel
{
    /// <summary>Between the panel and the window's edge.</summary>
    private const float Gap = 8;

    /// <summary>Of the panel's edge, at both ends: there it has no room for the arrow.</summary>
    private const float Corner = 0.1f;

    /// <summary>Slides the panel along the item's edge until the window has all of it. The arrow stays with the item.</summary>
    /// <param name="panel">Placed by its pivot, at the item.</param>
    /// <param name="arrow">A child of the panel, held by its anchors.</param>
    /// <param name="pivot">Where the panel touches the item if there is room.</param>
    /// <param name="axis">0 for one above or below its item, 1 for one beside it.</param>
    public static void StayInside(RectTransform panel, RectTransform arrow, Vector2 pivot, int axis)
    {
        var (size, place) = (panel.Size[axis] * panel.Parent!.WorldScale[axis], panel.Position[axis]);
        if (size <= 0) return;
        var (most, least) = ((place - Gap) / size, 1 - ((Runtime.Current.Screen.Size[axis] - Gap - place) / size));
        pivot[axis] = Math.Max(least, Math.Min(most, pivot[axis]));
        panel.Pivot = pivot;
        var anchor = arrow.AnchorMin;
        anchor[axis] = Math.Clamp(pivot[axis], Corner, 1 - Corner);
        (arrow.AnchorMin, arrow.AnchorMax) = (anchor, anchor);
    }
}
