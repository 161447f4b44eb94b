using Engine;

namespace Workshop;

/// <summary>
/// The atlas from which smoke, fire, sparks and marks are drawn: eight stamps in two rows of four, bottom row first. Colours are
/// premultiplied, so one blend mode serves light and smoke.
/// </summary>
public static class EffectStamps
{
    private const int Side = 128;

    /// <summary>From left to right, the lower row first.</summary>
    public static readonly string[] Names = ["Puff", "Glow", "Spark", "Ring", "Triangle", "Circle", "Flare", "Solid"];

    public static Texture Draw() => Draw(2, At);

    /// <summary>An atlas of so many rows of four; each picture is asked for its points from -1 to 1.</summary>
    internal static Texture Draw(int rows, Func<int, float, float, (float Alpha, float Shade)> at)
    {
        const int width = Side * 4;
        var pixels = new byte[width * Side * rows * 4];
        for (var y = 0; y < Side * rows; y++)
        {
            for (var x = 0; x < width; x++)
            {
                var (u, v) = (((x % Side) + 0.5f) / (Side / 2) - 1, ((y % Side) + 0.5f) / (Side / 2) - 1);
                var (alpha, shade) = at((x / Side) + (y / Side * 4), u, v);
                Pixels.Set(pixels, (y * width) + x, new Vector3(Math.Clamp(alpha * shade, 0, 1)), alpha);
            }
        }

        return new Texture(width, Side * rows, pixels) { HasMipmaps = false };
    }

    private static (float Alpha, float Shade) At(int stamp, float u, float v)
    {
        var away = MathF.Sqrt((u * u) + (v * v));
        switch (stamp)
        {
            case 0:
                var cloud = Noise.Layers(new Vector3(u * 2.3f, v * 2.3f, 4), 4);
                var light = 0.66f + (0.95f * Noise.Layers(new Vector3(u * 2.6f, (v * 2.6f) + 0.4f, 9), 4)) + (0.14f * v);
                return (Solids.Step(0.92f, 0.25f, away + (cloud * 0.55f)) * Solids.Step(1, 0.8f, away), Math.Clamp(light, 0.22f, 1));
            case 1:
                return (MathF.Pow(MathF.Max(0, 1 - away), 2), 1);
            case 2:
                var spark = MathF.Max(0, 1 - MathF.Abs(v)) * MathF.Pow(MathF.Max(0, 1 - MathF.Abs(u)), 1.6f);
                return (spark * spark, 1);
            case 3:
                return (Solids.Step(0.14f, 0, MathF.Abs(away - 0.82f)), 1);
            case 4:
                var side = MathF.Max((MathF.Abs(u) * 0.866f) - (v * 0.5f), v) - 0.52f;
                return (Solids.Step(0.04f, -0.02f, MathF.Abs(side + 0.10f) - 0.10f), 1);
            case 5:
                return (Solids.Step(0.04f, -0.02f, MathF.Abs(away - 0.60f) - 0.12f), 1);
            case 6:
                var star = 0.30f + (0.70f * MathF.Pow(MathF.Abs(MathF.Cos((MathF.Atan2(v, u) * 2.5f) + 0.3f)), 5));
                return (MathF.Pow(Math.Clamp(1 - (away / star), 0, 1), 1.3f), 1);
            default:
                return (Solids.Step(0.02f, -0.02f, MathF.Max((MathF.Abs(u) * 0.9f) - (v * 0.45f), (v * 0.8f) - (u * 0.2f)) - 0.5f), 1);
        }
    }
}
