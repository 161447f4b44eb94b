using Engine;

namespace Client.Battle;

/// <summary>Settings of the frame around the crosshair; <see cref="CrosshairWidget"/> closes it in on an enemy in range.</summary>
public sealed class TargetBoxWidget : Component
{
    public Image TargetBox = null!;
    public new RectTransform Rect = null!;
    public Color OnRangeColor = Color.White;
    public Color OutRangeColor = Color.White;
}
