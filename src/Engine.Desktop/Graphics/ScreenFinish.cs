using System.Numerics;

namespace Engine.Desktop;

/// <summary>Brings the finished picture onto the window: bright things glow, stair-steps along edges are smoothed.</summary>
internal sealed class ScreenFinish(GlDevice device)
{
    /// <summary>Of the window's width and height.</summary>
    private const int GlowShare = 8;

    private static readonly int StepId = NameId.Of("_Step");
    private static readonly int GlowId = NameId.Of("_GlowPicture");

    private readonly Material _bright = new("bright");
    private readonly Material _blur = new("blur");
    private readonly Material _finish = new("finish");

    /// <param name="resolution">The share of the window's width and height in which the scene was drawn: its stairs are that much
    /// wider.</param>
    /// <param name="scale">How many times larger the picture is than the window. It glows as far.</param>
    public void Present(float resolution, int scale)
    {
        var screen = device.Screen;
        var (wide, high) = (Math.Max(1, screen.Width / scale / GlowShare), Math.Max(1, screen.Height / scale / GlowShare));
        var sharp = device.TakeTarget(new TargetPlan("Glow", wide, high, TargetFormat.Color));
        var soft = device.TakeTarget(new TargetPlan("Glow", wide, high, TargetFormat.Color));
        Draw(_bright, screen, sharp, new Vector4(2f * scale / screen.Width, 2f * scale / screen.Height, 0, 0));
        Draw(_blur, sharp, soft, new Vector4(1f / wide, 1f / high, 0, 0));
        device.SetGlobalTexture(GlowId, soft);
        Draw(
            _finish, screen, device.Window, new Vector4(screen.Width, screen.Height, MathF.Round(1 / Math.Clamp(resolution, 0.25f, 1)), 0));
        device.ReturnTarget(sharp);
        device.ReturnTarget(soft);
    }

    private void Draw(Material material, RenderTarget from, RenderTarget to, Vector4 step)
    {
        device.SetTarget(to);
        device.SetViewport(new Viewport(0, 0, to.Width, to.Height));
        material.Properties.SetVector(StepId, step);
        device.DrawScreen(material, from);
    }
}
