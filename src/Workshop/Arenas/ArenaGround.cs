using Engine;

namespace Workshop;

/// <summary>
/// The shape of an arena before it is painted: its land and all that stands on it. What is drawn and what the simulation knows
/// both come from here.
/// </summary>
internal sealed class ArenaGround
{
    private const float Cell = 0.62f;
    private const int Triangles = 13000;

    private readonly Task<Shape> _land;

    public ArenaGround(ArenaPlan plan)
    {
        Plan = plan.Whole();
        Starts = Plan.Start is { } start ? [start, start with { X = -start.X, Z = -start.Z }] : [];
        Terrain = new Terrain(Plan);
        // Nothing that stands around changes the land.
        _land = Task.Run(ShapeLand);
        var scenery = new Scenery(Terrain, Scenery, Plan.Doubled);
        new Ruins(scenery, Terrain, Plan.Paints).Add(Plan.Ruins);
        new Boulders(scenery, Terrain, Plan).Add();
        new Plants(scenery, Terrain, Plan).Add();
        scenery.Finish();
    }

    /// <summary>Both halves written out.</summary>
    public ArenaPlan Plan { get; }

    /// <summary>One for each team.</summary>
    public StartPlan[] Starts { get; }

    public Terrain Terrain { get; }

    /// <summary>Takes longer than the rest: whoever needs it last waits least.</summary>
    public Shape Land => _land.GetAwaiter().GetResult();

    /// <summary>Kinds of things that stand around, with their copies.</summary>
    public Model Scenery { get; } = new();

    /// <summary>People look at the ground that they walk on, not at the tops of cliffs.</summary>
    public bool IsWalked(Vector3 point) => new Vector2(point.X / Plan.Rim.Stretch, point.Z).Length() < Plan.Rim.Radius * 0.8f;

    private Shape ShapeLand()
    {
        Solid solid = Terrain.Solid;
        var half = Plan.Half;
        // The middle lies on a corner of the cells, so that both halves get the same ones.
        var cell = half / MathF.Round(half / Cell);
        var skin = solid.Skin(new Vector3(-half, -5, -half), new Vector3(half, Terrain.Ceiling, half), cell, 2.2f, finest: 8);
        return Plan.Doubled
            ? WithOpposite(Thinner.Thin(TakeHalf(skin, cell), Triangles / 2, Care, point => MathF.Abs(point.X) < 2 * cell))
            : Thinner.Thin(skin, Triangles, Care);

        float Care(Vector3 point) => IsWalked(point) ? 2.2f : 1;
    }

    /// <summary>
    /// Of each two opposite faces the eastern one. Thinned as a whole, the halves would differ: a gap would let somebody through on one
    /// side only.
    /// </summary>
    private static Shape TakeHalf(Shape skin, float cell)
    {
        var (half, points, corners) = (new Shape(), skin.Points, skin.Triangles);
        LevelSeam(points, cell);
        half.Points.AddRange(points);
        // A skin consists of faces with four corners: two triangles each.
        for (var face = 0; face < corners.Count; face += 6)
        {
            var fourth = corners[face + 4] == corners[face + 2] ? corners[face + 5] : corners[face + 4];
            var sum = points[corners[face]] + points[corners[face + 1]] + points[corners[face + 2]] + points[fourth];
            var side = MathF.Abs(sum.X) > 0.001f ? sum.X : sum.Z;
            // The face in the very middle is opposite to itself: its triangles are to each other.
            var isMiddle = MathF.Abs(sum.X) < 0.001f && MathF.Abs(sum.Z) < 0.001f;
            if (isMiddle || side > 0) half.Triangles.AddRange(corners.GetRange(face, isMiddle ? 3 : 6));
        }

        return half;
    }

    /// <summary>Where the halves meet, opposite corners differ by what the skin is inexact: a crack, if they stayed so.</summary>
    private static void LevelSeam(List<Vector3> points, float cell)
    {
        var seam = Enumerable.Range(0, points.Count).Where(index => MathF.Abs(points[index].X) < 2 * cell).ToArray();
        foreach (var index in seam)
        {
            var opposite = Opposite(points[index]);
            var twin = seam.MinBy(other => Vector3.DistanceSquared(points[other], opposite));
            if (Vector3.Distance(points[twin], opposite) > cell / 4) continue;
            points[index] = (points[index] + Opposite(points[twin])) / 2;
            points[twin] = Opposite(points[index]);
        }
    }

    private static Vector3 Opposite(Vector3 point) => new(-point.X, point.Y, -point.Z);

    private static Shape WithOpposite(Shape half)
    {
        var count = half.Points.Count;
        half.Points.AddRange(half.Points.ConvertAll(Opposite));
        half.Triangles.AddRange(half.Triangles.ConvertAll(corner => corner + count));
        return half;
    }
}
