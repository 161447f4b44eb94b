using System.Numerics;

namespace Workshop;

/// <summary>Writes colours from 0 to 1 into picture bytes.</summary>
internal static class Pixels
{
    public static void Set(byte[] pixels, int index, Vector3 color, float alpha = 1)
    {
        pixels[index * 4] = Byte(color.X);
        pixels[(index * 4) + 1] = Byte(color.Y);
        pixels[(index * 4) + 2] = Byte(color.Z);
        pixels[(index * 4) + 3] = Byte(alpha);
    }

    private static byte Byte(float value) => (byte)(Math.Clamp(value, 0, 1) * 255);
}
