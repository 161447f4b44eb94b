using System.Numerics;
using Engine;

namespace Client.View;

/// <summary>Keeps a picture that fills its rectangle in shape: what does not fit reaches over the edges.</summary>
public sealed class CoveringPicture : Component
{
    /// <summary>The picture's width over its height.</summary>
    public float Aspect = 16f / 9;

    protected override void OnEnabled() => OnRectChanged();

    protected override void OnRectChanged()
    {
        if (Rect is not { Size: { X: > 0, Y: > 0 } size }) return;
        var stretch = Aspect * size.Y / size.X;
        Transform.LocalScale = new Vector3(MathF.Max(1, stretch), MathF.Max(1, 1 / stretch), 1);
    }
}
