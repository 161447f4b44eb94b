using System.Numerics;
using Engine;

namespace Client.View;

/// <summary>Keeps a panel out of what notches and rounded corners cover.</summary>
public sealed class SafeAreaBehaviour : Component
{
    private const float SideOffset = 56;
    private const float BotOffset = 7;

    /// <param name="inset">Left, top, width and height as shares of the screen.</param>
    public void ApplySafeInset(Vector4 inset)
    {
        if (Rect is not { } rect) return;
        var (x, width, height) = (inset.X, inset.Z, inset.W);
        if (width < 1) rect.Pivot = new Vector2((((width + ((2 * x) - 1)) * 0.5f) / (1 - width)) + 0.5f, 1);
        else if (height >= 1) return;
        rect.Pivot = rect.Pivot with { Y = 1 };
        rect.SizeDelta = new Vector2(((width - 1) * 0.5f * rect.Width) - SideOffset, ((height - 1) * 0.5f * rect.Height) + BotOffset);
    }

    protected override void OnEnabled() => Apply();

    protected override void OnRectChanged() => Apply();

    private void Apply()
    {
        var (screen, area) = (Runtime.Screen.Size, Runtime.Screen.SafeArea);
        ApplySafeInset(new Vector4(area.X / screen.X, 1 - ((area.Y + area.W) / screen.Y), area.Z / screen.X, area.W / screen.Y));
    }
}
