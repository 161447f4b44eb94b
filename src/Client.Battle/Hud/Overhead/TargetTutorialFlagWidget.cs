using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>
/// Frames a creature or a tower that a tutorial hint is about. It keeps within its parent, which leaves out the letters of the towers and
/// the player's health: framed, they would seem to be meant.
/// </summary>
public sealed class TargetTutorialFlagWidget : Component, ITargetTutorialFlagWidget
{
    private const float SmallestSide = 182;
    private const float LargestSide = 400;

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _group = null!;

    private bool _isActive;

    public float Height { get; set; }

    public void UpdateWidget(Vector3 playerPos, Vector3 selfPlayerPos, Camera currentCam, bool pivotInCenter)
    {
        if (currentCam.IsGone()) return;
        var top = currentCam.WorldToScreen(playerPos + new Vector3(0, pivotInCenter ? Height / 2 : Height, 0));
        if (top.Z < 0)
        {
            SceneObject.Active = false;
            return;
        }

        _rect.Position = currentCam.WorldToScreen(playerPos + new Vector3(0, pivotInCenter ? -Height / 2 : 0, 0)) with { Z = 0 };
        var low = _rect.AnchoredPosition.Y;
        _rect.Position = top with { Z = 0 };
        var high = _rect.AnchoredPosition;
        _rect.AnchoredPosition = high with { Y = (low + high.Y) / 2 };
        _rect.Size = new Vector2(Math.Clamp(high.Y - low, SmallestSide, LargestSide));
        var centre = _rect.Position;
        SceneObject.Active = _rect.Parent is not RectTransform area || area.ContainsScreenPoint(new Vector2(centre.X, centre.Y));
    }

    public void SetActive(bool active)
    {
        if (active == _isActive) return;
        _isActive = active;
        _group.Alpha = active ? 1 : 0;
    }

    public void Dispose() => SceneObject.Destroy();
}
