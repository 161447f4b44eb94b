using System.Runtime.CompilerServices;

namespace Common.Packer;

/// <summary>
/// Turns floats into whole steps and back, exactly as both ends of a match do it: a repacked value is the very value that a
/// receiver decodes. Every operation rounds to single precision on its own, halves go to the even neighbour, and nothing is clamped.
/// </summary>
public static class Quantiser
{
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static uint Encode(float value, float offset, float scale)
    {
        var steps = Math.Round((double)((value + offset) * scale));
        return steps < 0 ? (uint)(int)steps : (uint)steps;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static float Decode(uint steps, float offset, float scale) => DecodeStep(steps, offset, (float)(1.0 / scale));

    public static float Repack(float value, float offset, float scale) => Decode(Encode(value, offset, scale), offset, scale);

    public static Vector2 Repack(Vector2 value, float offset, float scale) =>
        new(Repack(value.X, offset, scale), Repack(value.Y, offset, scale));

    public static Vector3 Repack(Vector3 value, float offset, float scale) =>
        new(Repack(value.X, offset, scale), Repack(value.Y, offset, scale), Repack(value.Z, offset, scale));

    /// <summary>Whether a receiver decodes this number, and not one that has the same last bits.</summary>
    public static bool Fits(float value, float offset, float scale, int bits) =>
        Math.Round((double)((value + offset) * scale)) is >= 0 and var steps && steps < 1L << bits;

    /// <inheritdoc cref="Fits(float, float, float, int)"/>
    public static bool Fits(long value, int bits) => value >= 0 && value < 1L << bits;

    public static bool Fits(uint[]? values, int bits) => Array.TrueForAll(values ?? [], value => Fits(value, bits));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal static float DecodeStep(uint steps, float offset, float step) => steps * step - offset;
}
