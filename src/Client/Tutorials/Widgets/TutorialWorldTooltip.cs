using System.Numerics;
using Engine;

namespace Client.Tutorials;

/// <summary>A hint that is pinned to a place in the world.</summary>
public sealed class TutorialWorldTooltip : TutorialTooltipWidget
{
    /// <summary>The share of the screen that it keeps from each edge: a place at the player's feet lies out of view.</summary>
    private static readonly Vector2 Margin = new(0.18f, 0.3f);

    /// <summary>Once a frame while the hint is up.</summary>
    public void UpdateWidget(Vector3 position, Camera? currentCam, bool active)
    {
        var point = active && currentCam.IsAlive() ? currentCam.WorldToScreen(position) : -Vector3.UnitZ;
        SceneObject.Active = point.Z >= 0;
        if (point.Z < 0) return;
        var screen = Runtime.Screen.Size;
        Transform.Position = new Vector3(Vector2.Clamp(new Vector2(point.X, point.Y), screen * Margin, screen - (screen * Margin)), 0);
    }
}
