using System.Buffers.Binary;

namespace Engine;

/// <summary>
/// A picture as plain data: four bytes for each pixel (red, green, blue, alpha), bottom row first. Headless processes carry it
/// like any other asset; the window copies it to the graphics card when it is first drawn.
/// </summary>
public class Texture : Asset
{
    public int Width { get; private set; }

    public int Height { get; private set; }

    /// <summary>Empty once a picture that <see cref="IsOnlyDrawn"/> is on the graphics card.</summary>
    public byte[] Pixels { get; private set; } = [];

    public bool Repeats { get; set; }

    /// <summary>Smaller copies for far away; off for pictures that are drawn at their own size.</summary>
    public bool HasMipmaps { get; set; } = true;

    /// <summary>Pixels for each dot of the picture's own size; above 1 for pictures kept sharp for large screens.</summary>
    public float Density { get; init; } = 1;

    /// <summary>Nobody reads or changes its pixels after it was first drawn, so they need not be kept beside the card's copy.</summary>
    public bool IsOnlyDrawn { get; init; }

    /// <summary>Rises with every change: who keeps a copy sees by it that it is old.</summary>
    public int Version { get; private set; }

    public Texture()
    {
    }

    public Texture(int width, int height, byte[] pixels) => SetPixels(width, height, pixels);

    /// <summary>A picture that nobody draws: a PNG file's size, without pixels.</summary>
    internal static Texture Unread(ReadOnlySpan<byte> file)
    {
        var texture = new Texture();
        if (file.Length >= 24 && file[1..4].SequenceEqual("PNG"u8))
            texture.Resize(BinaryPrimitives.ReadInt32BigEndian(file[16..]), BinaryPrimitives.ReadInt32BigEndian(file[20..]));
        return texture;
    }

    public void SetPixels(int width, int height, byte[] pixels)
    {
        if (pixels.Length != width * height * 4)
            throw new ArgumentException($"{width}x{height} pixels take {width * height * 4} bytes, not {pixels.Length}.", nameof(pixels));
        (Width, Height, Pixels) = (width, height, pixels);
        Version++;
    }

    /// <summary>For whoever draws it, when he has a copy that lasts.</summary>
    public void ReleasePixels()
    {
        if (IsOnlyDrawn) Pixels = [];
    }

    private protected void Resize(int width, int height)
    {
        (Width, Height) = (width, height);
        Version++;
    }
}
