using Engine;

namespace Workshop;

/// <summary>Writes colours from 0 to 1 into picture bytes.</summary>
internal static class Pixels
{
    /// <summary>Asks for the middle of each pixel, in shares of width and height, on all cores.</summary>
    public static Texture Paint(int width, int height, Func<float, float, Vector4> paint, bool repeats = false, bool hasMipmaps = true)
    {
        var pixels = new byte[width * height * 4];
        Parallel.For(0, height, row =>
        {
            for (var column = 0; column < width; column++)
            {
                var color = paint((column + 0.5f) / width, (row + 0.5f) / height);
                Set(pixels, (row * width) + column, color.AsVector3(), color.W);
            }
        });
        return new Texture(width, height, pixels) { Repeats = repeats, HasMipmaps = hasMipmaps };
    }

    public static void Set(byte[] pixels, int index, Vector3 color, float alpha = 1)
    {
        pixels[index * 4] = Byte(color.X);
        pixels[(index * 4) + 1] = Byte(color.Y);
        pixels[(index * 4) + 2] = Byte(color.Z);
        pixels[(index * 4) + 3] = Byte(alpha);
    }

    private static byte Byte(float value) => (byte)(Math.Clamp(value, 0, 1) * 255);
}
