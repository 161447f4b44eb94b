using System.Numerics;
using Engine;

namespace Client.Kit;

/// <summary>Keeps what is laid out for one height as it is, and makes all of it smaller where the window is lower.</summary>
public sealed class HeightFit : Component
{
    [Authored]
    private RectTransform _inside = null!;

    public float Height = 576;

    protected override void OnEnabled() => Fit();

    protected override void OnRectChanged() => Fit();

    private void Fit()
    {
        if (Rect is not { Height: > 0 } rect) return;
        var scale = Math.Min(rect.Height / Height, 1);
        _inside.LocalScale = new Vector3(scale);
        _inside.SizeDelta = new Vector2(rect.Width / scale, Height);
    }
}
