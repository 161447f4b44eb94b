using System.Numerics;
using Engine;

namespace Client.Tutorials;

/// <summary>A hint that is pinned to a place in the world.</summary>
public sealed class TutorialWorldTooltip : TutorialTooltipWidget
{
    /// <summary>Once a frame while the hint is up.</summary>
    public void UpdateWidget(Vector3 position, Camera? currentCam, bool active)
    {
        var point = active && currentCam.IsAlive() ? currentCam.WorldToScreen(position) : -Vector3.UnitZ;
        SceneObject.Active = point.Z >= 0;
        if (point.Z >= 0) Transform.Position = point with { Z = 0 };
    }
}
