using Engine;

namespace Workshop;

/// <summary>The surfaces of rivers and of the falls that feed them.</summary>
internal sealed class Waters(ArenaPlan plan, Terrain terrain)
{
    /// <summary>How far falling water gets ahead.</summary>
    private const float Throw = 1.6f;

    /// <summary>The surface follows the river; its openness channel holds the depth below.</summary>
    public Mesh River(RiverPlan river)
    {
        const int across = 14;
        var pen = new MeshPen();
        foreach (var line in terrain.RiverLines)
        {
            Sheet(pen, line.Length, across + 1, (index, step) =>
            {
                var along = Vector2.Normalize(line[Math.Min(index + 1, line.Length - 1)] - line[Math.Max(index - 1, 0)]);
                var at = line[index] + (new Vector2(-along.Y, along.X) * river.Width * ((step / (float)across * 2) - 1));
                pen.Surface = Surface.Of(open: (plan.Water - terrain.Height(at.X, at.Y)) / 0.95f);
                pen.Add(new Vector3(at.X, plan.Water, at.Y), Vector3.UnitY);
            });
        }

        return pen.ToMesh("Water.River");
    }

    /// <summary>Half a pipe, so that it shows from the side too. Its hide channel runs across and its gloss channel down.</summary>
    public Mesh Fall(FallPlan fall)
    {
        const int down = 8, across = 4;
        var (pen, ahead, foot) = (new MeshPen(), Ahead(fall), Foot(fall));
        var side = Vector3.Cross(Vector3.UnitY, ahead);
        Sheet(pen, down + 1, across + 1, (row, step) =>
        {
            var (fallen, (sine, cosine)) = (row / (float)down, MathF.SinCos(step * MathF.PI / across));
            var middle = new Vector3(fall.X, Solids.Mix(fall.Height, foot.Y - 0.2f, fallen * fallen), fall.Z) + (ahead * Throw * fallen);
            pen.Surface = Surface.Of(step / (float)across, fallen);
            var outward = (side * cosine) + (ahead * sine * fallen * 0.7f);
            pen.Add(middle + (outward * fall.Width * (0.5f + (0.2f * fallen))), ahead + Vector3.UnitY);
        });
        return pen.ToMesh("Fall");
    }

    /// <summary>Where a fall lands.</summary>
    public Vector3 Foot(FallPlan fall)
    {
        var at = new Vector3(fall.X, 0, fall.Z) + (Ahead(fall) * Throw);
        return at with { Y = MathF.Max(plan.Water, terrain.Height(at.X, at.Z)) };
    }

    private static Vector3 Ahead(FallPlan fall) => Rotations.Forward(Rotations.Yaw(fall.Turn));

    private static void Sheet(MeshPen pen, int rows, int columns, Action<int, int> addCorner)
    {
        var first = pen.Vertices.Count;
        for (var corner = 0; corner < rows * columns; corner++)
        {
            var (row, column) = Math.DivRem(corner, columns);
            addCorner(row, column);
            if (row == 0 || column == 0) continue;
            var last = first + corner;
            pen.Triangle(last - columns - 1, last - columns, last);
            pen.Triangle(last - columns - 1, last, last - 1);
        }
    }
}
