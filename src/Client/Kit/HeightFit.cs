using System.Numerics;
using Engine;

namespace Client.Kit;

/// <summary>Keeps what is laid out for one height as it is, and makes all of it smaller where the window is lower, or too narrow.</summary>
public sealed class HeightFit : Component
{
    [Authored]
    private RectTransform _inside = null!;

    public float Height = 576;

    /// <summary>What it takes at least. Zero for a list, which can be narrow.</summary>
    public float Width;

    protected override void OnEnabled() => Fit();

    protected override void OnRectChanged() => Fit();

    private void Fit()
    {
        if (Rect is not { Height: > 0 } rect) return;
        var scale = Math.Min(rect.Height / Height, Width > 0 ? Math.Min(rect.Width / Width, 1) : 1);
        _inside.LocalScale = new Vector3(scale);
        _inside.SizeDelta = new Vector2(rect.Width / scale, Height);
    }
}
