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

    protected override void OnEnabled() => Fit();

    protected override void OnRectChanged() => Fit();

    private void Fit()
    {
        if (Rect is not { Width: > 0, Height: > 0 } rect) return;
        var scale = Math.Min(1, Math.Min(Size.X > 0 ? rect.Width / Size.X : 1, Size.Y > 0 ? rect.Height / Size.Y : 1));
        _inside.LocalScale = new Vector3(scale);
        _inside.SizeDelta = new Vector2(rect.Width, rect.Height) / scale;
    }
}
