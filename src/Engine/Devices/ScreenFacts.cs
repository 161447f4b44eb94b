using System.Numerics;

namespace Engine;

/// <summary>The window's size; its owner writes it. Pixels count from the lower left corner.</summary>
public sealed class ScreenFacts
{
    public int Width { get; private set; } = 1280;

    public int Height { get; private set; } = 720;

    /// <summary>Pixels per inch; 0 where the window does not know.</summary>
    public float Density { get; set; } = 250;

    public Vector2 Size => new(Width, Height);

    /// <summary>Left, bottom, width and height of what no notch covers; on a desktop the whole window.</summary>
    public Vector4 SafeArea => new(0, 0, Width, Height);

    public void Resize(int width, int height)
    {
        // A minimised window reports nothing; keep the last real size.
        if (width > 0 && height > 0) (Width, Height) = (width, height);
    }
}
