using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Base of what is pinned over a place in the world.</summary>
public abstract class WorldBattleWidget : Component
{
    private const float Lift = 0.2f;

    /// <summary>Away while its place lies behind the camera. Keep it below the widget's own object, so that the widget lives on.</summary>
    [Authored]
    private CanvasGroup _group = null!;

    [Authored]
    private RectTransform _rect = null!;

    protected CanvasGroup Group => _group;

    protected RectTransform Place => _rect;

    public void SetPosition(Vector3 playerPosition, Camera? camera, float height)
    {
        var point = camera.IsGone() ? new Vector3(0, 0, -1) : camera.WorldToScreen(playerPosition + new Vector3(0, height, 0));
        _group.SceneObject.Active = point.Z >= 0;
        if (point.Z >= 0) _rect.Position = new Vector3(point.X, point.Y + Lift, _rect.Position.Z);
    }
}
