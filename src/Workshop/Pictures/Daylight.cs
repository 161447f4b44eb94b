using Engine;

namespace Workshop;

/// <summary>The light of the painted pictures, as near to the game's own as they need.</summary>
internal static class Daylight
{
    private static readonly Vector3 Sunlight = new(3.05f, 2.12f, 1.24f);
    private static readonly Vector3 Sky = new(0.30f, 0.43f, 0.72f);
    private static readonly Vector3 Bounce = new(0.34f, 0.26f, 0.20f);

    public static Vector3 Light(Vector3 normal, Vector3 sun, float open) =>
        (Sunlight * MathF.Max(0, Vector3.Dot(normal, sun))) + (Vector3.Lerp(Bounce, Sky, (normal.Y / 2) + 0.5f) * open);

    /// <summary>The filmic curve, and back to the colours that screens show.</summary>
    public static Vector3 Finish(Vector3 light)
    {
        var (above, below) = (light * ((2.51f * light) + new Vector3(0.03f)),
            (light * ((2.43f * light) + new Vector3(0.59f))) + new Vector3(0.14f));
        var curved = above / below;
        return Vector3.SquareRoot(Vector3.Clamp(curved, Vector3.Zero, Vector3.One));
    }

    /// <summary>The light that looks like a colour once it is finished.</summary>
    public static Vector3 Unfinish(Vector3 color)
    {
        return new Vector3(Back(color.X), Back(color.Y), Back(color.Z));

        // Solves the curve for the light.
        static float Back(float shown)
        {
            var y = MathF.Min(shown * shown, 0.98f);
            var (a, b, c) = (2.51f - (2.43f * y), 0.03f - (0.59f * y), -0.14f * y);
            return (-b + MathF.Sqrt(MathF.Max(0, (b * b) - (4 * a * c)))) / (2 * a);
        }
    }

    public static Vector3 Sample(Texture picture, float u, float v)
    {
        var (x, y) = ((Math.Clamp(u, 0, 1) * picture.Width) - 0.5f, (Math.Clamp(v, 0, 1) * picture.Height) - 0.5f);
        var (column, row) = (Math.Clamp((int)x, 0, picture.Width - 2), Math.Clamp((int)y, 0, picture.Height - 2));
        var (right, up) = (Math.Clamp(x - column, 0, 1), Math.Clamp(y - row, 0, 1));
        var lower = Vector3.Lerp(At(column, row), At(column + 1, row), right);
        return Vector3.Lerp(lower, Vector3.Lerp(At(column, row + 1), At(column + 1, row + 1), right), up);

        Vector3 At(int atX, int atY)
        {
            var pixel = picture.Pixels.AsSpan(((atY * picture.Width) + atX) * 4, 3);
            return new Vector3(pixel[0], pixel[1], pixel[2]) / 255;
        }
    }
}
