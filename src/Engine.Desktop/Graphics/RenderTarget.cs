namespace Engine.Desktop;

public enum TargetFormat
{
    Color,

    /// <summary>Five bits for red and blue, six for green.</summary>
    Rgb565,

    /// <summary>A depth texture that shaders compare with.</summary>
    ShadowMap,

    /// <summary>A plain depth texture.</summary>
    Depth,
}

/// <summary>What a target should be. Equal plans share pooled targets.</summary>
public readonly record struct TargetPlan(string Name, int Width, int Height, TargetFormat Format, bool HasDepth = false);

/// <summary>Something to draw into: the screen's picture, a camera's texture, a shadow map. Its device derives from it.</summary>
public class RenderTarget(TargetPlan plan)
{
    public TargetPlan Plan { get; } = plan;

    public int Width => Plan.Width;

    public int Height => Plan.Height;
}

/// <summary>In pixels from the lower left corner.</summary>
public readonly record struct Viewport(int X, int Y, int Width, int Height);
