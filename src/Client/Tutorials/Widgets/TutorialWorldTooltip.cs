using System.Numerics;
using Engine;

namespace Client.Tutorials;

/// <summary>A hint that is pinned to a place in the world.</summary>
public sealed class TutorialWorldTooltip : TutorialTooltipWidget
{
    /// <summary>
    /// What stays free beside the plate, and how far from the upper and lower edge it stays, as shares of the screen's height: the map, the
    /// hints' switch and the creature's states stand at the side, and a place at the player's feet lies out of view.
    /// </summary>
    private static readonly Vector2 Margin = new(0.32f, 0.3f);

    [Authored]
    private RectTransform _plate = null!;

    /// <summary>Sits on the plate's edge.</summary>
    [Authored]
    private RectTransform _pointer = null!;

    /// <summary>Once a frame while the hint is up.</summary>
    public void UpdateWidget(Vector3 position, Camera? currentCam, bool active)
    {
        var point = active && currentCam.IsAlive() ? currentCam.WorldToScreen(position) : -Vector3.UnitZ;
        SceneObject.Active = point.Z >= 0;
        if (point.Z < 0) return;
        var screen = Runtime.Screen.Size;
        var place = new Vector2(point.X, point.Y);
        var plate = _plate.ScreenBounds;
        var margin = (screen.Y * Margin) + new Vector2((plate.Z - plate.X) / 2, 0);
        Transform.Position = new Vector3(Vector2.Clamp(place, margin, screen - margin), 0);
        Point(place);
    }

    /// <summary>Where the hint can't follow, its pointer still shows the way.</summary>
    private void Point(Vector2 place)
    {
        var way = _plate.ScreenToLocal(place) / Vector2.Max(_plate.Size, Vector2.One);
        _pointer.AnchorMin = _pointer.AnchorMax = MathF.Abs(way.X) > 0.5f
            ? new Vector2(way.X > 0 ? 1 : 0, 0.5f)
            : new Vector2(Math.Clamp(0.5f + way.X, 0.1f, 0.9f), way.Y < 0 ? 0 : 1);
    }
}
