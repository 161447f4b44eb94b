using System.Numerics;
using Engine;

namespace Client.Kit;

/// <summary>Gives a popup the size that it wants, or what the window has room for. Sits on what fills the window.</summary>
public sealed class PopupBody : Component
{
    [Authored]
    private RectTransform _body = null!;

    public Vector2 Size = new(552, 328);

    /// <summary>What stays free beside and above it at least.</summary>
    public float Margin = 16;

    protected override void OnEnabled() => Fit();

    protected override void OnRectChanged() => Fit();

    private void Fit() => _body.SizeDelta = Vector2.Min(Size, Rect!.Size - new Vector2(2 * Margin));
}
