using System.Numerics;
using Engine;

namespace Client.Kit;

/// <summary>
/// Makes all that is inside smaller where there is less room than it was laid out for. Where there is more, it gets the room.
/// </summary>
public sealed class RoomFit : Component
{
    [Authored]
    private RectTransform _inside = null!;

    /// <summary>0 for a side that does not matter.</summary>
    public Vector2 Size;

    /// <summary>So small it may get; what has no room then goes on below, for a list that scrolls.</summary>
    public float Smallest;

    protected override void OnEnabled() => Fit();

    protected override void OnRectChanged() => Fit();

    private void Fit()
    {
        if (Rect is not { Width: > 0, Height: > 0 } rect) return;
        var scale = Math.Min(1, Math.Min(Size.X > 0 ? rect.Width / Size.X : 1, Size.Y > 0 ? rect.Height / Size.Y : 1));
        scale = Math.Max(scale, Smallest);
        _inside.LocalScale = new Vector3(scale);
        _inside.SizeDelta = Vector2.Max(rect.Size / scale, Smallest > 0 ? Size : Vector2.Zero);
    }
}
