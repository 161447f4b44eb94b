using System.Numerics;

namespace Engine;

/// <summary>A part of a texture for the interface. A content field of this type also takes a picture file as a whole.</summary>
public sealed class Sprite : Asset
{
    public Texture? Texture;

    /// <summary>Left, bottom, width and height in dots of the texture; all zero for the whole.</summary>
    public Vector4 Part;

    /// <summary>Widths of the frame that keeps its size when the picture is stretched: left, bottom, right, top.</summary>
    public Vector4 Border;

    /// <summary>Pixels of the picture for one unit of the canvas.</summary>
    public float PixelsPerUnit = 1;

    public Sprite()
    {
    }

    public Sprite(Texture texture)
    {
        Texture = texture;
        Name = texture.Name;
    }

    public Vector2 Size => Part.Z > 0 ? new Vector2(Part.Z, Part.W) / PixelsPerUnit
        : Texture is null ? Vector2.Zero : new Vector2(Texture.Width, Texture.Height) / (Texture.Density * PixelsPerUnit);
}
