using Engine;

namespace Workshop;

/// <summary>
/// Paints the ground as seen from above. The colours are those of the bare soil; alpha tells how overgrown it is, so that the shader can
/// draw the edges of meadows sharper than this picture is.
/// </summary>
internal sealed class GroundPainter(ArenaPlan plan, Terrain terrain)
{
    /// <summary>Where grass begins, as in the land's shader.</summary>
    public const float GrassEdge = 0.4f;

    private const int Side = 1024;

    /// <summary>The land in so many squares in both directions, each with what stands near it.</summary>
    private const int Squares = 64;

    private readonly GroundPaints _paints = plan.Paints;
    private readonly List<(Vector2 At, float Reach)>[] _shelters = FindShelters(plan.Half, terrain);

    /// <summary>Soil and grass together, for pictures that are painted without the shader.</summary>
    public static Vector3 ColorAt(Texture ground, ArenaPlan plan, Vector3 at)
    {
        var share = Vector2.Clamp(((new Vector2(at.X, at.Z) / plan.Half) + Vector2.One) / 2, Vector2.Zero, new Vector2(0.9999f));
        var green = ground.Pixels[((((int)(share.Y * Side) * Side) + (int)(share.X * Side)) * 4) + 3] / 255f;
        var grass = Vector3.Lerp(plan.Paints.Dry.ToVector(), plan.Paints.Moss.ToVector(), Math.Clamp((green - 0.45f) * 1.8f, 0, 1));
        return Vector3.Lerp(Daylight.Sample(ground, share.X, share.Y), grass, Solids.Step(GrassEdge - 0.05f, GrassEdge + 0.03f, green));
    }

    public Texture Draw() =>
        Pixels.Paint(Side, Side, (u, v) => At(((u * 2) - 1) * plan.Half, ((v * 2) - 1) * plan.Half), hasMipmaps: false);

    private Vector4 At(float x, float z)
    {
        var (at, fine) = (new Vector2(x, z), Noise.Layers(new Vector3(x * 0.7f, 1, z * 0.7f), 2));
        var broad = Noise.Layers(new Vector3(x * 0.13f, 5, z * 0.13f), 3);
        var green = terrain.Meadow(x, z) + (fine * 0.16f);
        // Soil is darker where the grass is near.
        var color = Vector3.Lerp(_paints.Sand.ToVector(), _paints.Rock.ToVector(), Solids.Step(-0.1f, 0.75f, green + (broad * 0.6f)));
        foreach (var plaza in terrain.Plazas)
            color = Vector3.Lerp(color, _paints.Joint.ToVector(), Solids.Step(0, 3.5f, plaza.Radius - Vector2.Distance(plaza.At, at)));
        var depth = plan.Water - terrain.Height(x, z);
        color = Vector3.Lerp(color, _paints.Wet.ToVector(), Solids.Step(-0.35f, -0.05f, depth + (fine * 0.15f)) * 0.7f);
        color = Vector3.Lerp(color, _paints.Bed.ToVector(), Solids.Step(0, 0.35f, depth));
        foreach (var spot in plan.Scorches)
        {
            var burnt = Solids.Step(spot.Radius, spot.Radius * 0.3f, Vector2.Distance(spot.At, at) + (fine * 1.6f));
            (color, green) = (Vector3.Lerp(color, _paints.Soot.ToVector(), burnt * 0.6f), green * (1 - burnt));
        }

        // At the feet of things the soil lies in shade and the grass grows deep.
        var shelter = Shelter(at);
        return new Vector4(color * (1 + (0.1f * fine)) * (1 - (0.25f * shelter)), green * (1 + (0.7f * shelter)));
    }

    private float Shelter(Vector2 at)
    {
        var most = 0f;
        foreach (var (middle, reach) in _shelters[(SquareOf(at.Y, plan.Half) * Squares) + SquareOf(at.X, plan.Half)])
            most = MathF.Max(most, 1 - (Vector2.Distance(middle, at) / reach));
        return Solids.Step(0, 0.7f, most);
    }

    private static List<(Vector2 At, float Reach)>[] FindShelters(float half, Terrain terrain)
    {
        var squares = new List<(Vector2, float)>[Squares * Squares];
        for (var square = 0; square < squares.Length; square++) squares[square] = [];
        foreach (var (at, radius) in terrain.Obstacles)
        {
            var reach = (radius * 1.5f) + 0.5f;
            for (var row = SquareOf(at.Y - reach, half); row <= SquareOf(at.Y + reach, half); row++)
            {
                for (var column = SquareOf(at.X - reach, half); column <= SquareOf(at.X + reach, half); column++)
                    squares[(row * Squares) + column].Add((at, reach));
            }
        }

        return squares;
    }

    private static int SquareOf(float along, float half) => Math.Clamp((int)((along + half) / (2 * half) * Squares), 0, Squares - 1);
}
