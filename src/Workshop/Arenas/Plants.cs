namespace Workshop;

/// <summary>Sows an arena: each kind of plant where it likes to grow.</summary>
internal sealed class Plants(Scenery scenery, Terrain terrain, ArenaPlan plan)
{
    private const int TriesForEach = 60;

    public void Add()
    {
        for (var number = 0; number < plan.Plants.Length; number++)
        {
            var growth = plan.Plants[number];
            Sow($"{growth.Kind}{number}", HabitOf(growth, number, false), growth.Count, number * 20, 0, 1);
            if (growth.Above == 0) continue;
            var far = HabitOf(growth, number, true);
            far = far with { Likes = IsOnCliff, Size = far.Size * 1.35f };
            Sow($"Far{growth.Kind}{number}", far, growth.Above, (number * 20) + 10, 1.1f, 1.3f);
        }
    }

    private Habit HabitOf(GrowthPlan growth, int number, bool isFar) => growth.Kind switch
    {
        GrowthKind.Umbrella => new("Tree", Trees.Umbrella(growth, isFar), 220, 1, RoomForTree, Blocks: 0.8f),
        GrowthKind.Palm => new("Palm", Trees.Palm(growth, isFar), 220, 1.1f, RoomForTree, Blocks: 0.8f),
        GrowthKind.Fern => new("Fern", Herbs.Fern(growth), 62, 1.15f, at => IsGreen(at) ? 0.25f + Shelter(at) : 0),
        GrowthKind.Agave => new("Fern", Herbs.Agave(growth), 75, 1, at => IsOpen(at) ? 0.2f + Shelter(at) : 0),
        GrowthKind.Flower => new("Flower", Herbs.Flowers(growth), 42, 1, at => IsGreen(at) ? Drift(at, number) : 0),
        GrowthKind.Grass => new("Grass", Herbs.Tuft(), 25, 1.15f, at => IsGreen(at) ? 1 : 0),
        GrowthKind.Reed => new("Flower", Herbs.Reeds(growth), 58, 1, at => IsCalm(at, -0.15f, 0.3f) ? Drift(at, number) : 0),
        GrowthKind.Lily => new("Flower", Herbs.Lilies(growth), 48, 1, at => IsCalm(at, 0.35f, 0.8f) ? Drift(at, number) : 0, Floats: true),
        _ => new("Lit", Herbs.Crystals(growth), 200, 1.1f, at => IsOpen(at) && terrain.Steepness(at.X, at.Y, 2.4f) > 3 ? 1 : 0),
    };

    /// <summary>Between two distances from the middle, in shares of the rim's.</summary>
    private void Sow(string kind, Habit habit, int count, int seed, float inner, float outer)
    {
        var name = $"{habit.Shader}.{kind}";
        scenery.AddKind(name, habit.Mesh, habit.Range);
        for (var index = 0; index < count * TriesForEach && scenery.CountOf(name) < count; index++)
        {
            var (sine, cosine) = MathF.SinCos(Chance(1) * MathF.Tau);
            var at = terrain.Stretch(new Vector2(cosine, sine) * plan.Rim.Radius * Solids.Mix(inner, outer, MathF.Sqrt(Chance(2))));
            if (MathF.Max(MathF.Abs(at.X), MathF.Abs(at.Y)) > plan.Half - 3 || Chance(3) >= habit.Likes(at)) continue;
            var sink = habit.Floats ? -Depth(at) - 0.03f : 0.04f;
            var (size, shade) = (habit.Size * (0.72f + (0.56f * Chance(4))), 0.88f + (0.24f * Chance(5)));
            scenery.Scatter(name, at, sink, size, index * 2.4f, shade, index % 1000, habit.Blocks);

            float Chance(int draw) => Noise.Hash(index, seed + draw, 41);
        }
    }

    /// <summary>Patches a few metres across, other ones for each plant.</summary>
    private static float Drift(Vector2 at, int number) =>
        Solids.Step(0.15f, 0.4f, Noise.At(new Vector3(at.X * 0.17f, number * 7, at.Y * 0.17f)));

    private float Depth(Vector2 at) => plan.Water - terrain.Height(at.X, at.Y);

    private bool IsCalm(Vector2 at, float least, float most) => Depth(at) > least && Depth(at) < most && !terrain.IsKeptFree(at, 2);

    private bool IsLevel(Vector2 at) => Depth(at) < -0.22f && terrain.Steepness(at.X, at.Y, 0.6f) < 0.7f;

    private bool IsGreen(Vector2 at) => IsLevel(at) && terrain.Meadow(at.X, at.Y) > GroundPainter.GrassEdge;

    private bool IsOpen(Vector2 at) =>
        IsLevel(at) && !IsHigh(at) && terrain.Worn(at.X, at.Y) < 0.3f && !terrain.IsKeptFree(at, 1);

    private bool IsHigh(Vector2 at) => terrain.Height(at.X, at.Y) > 6;

    private float IsOnCliff(Vector2 at) => IsHigh(at) && terrain.Steepness(at.X, at.Y, 1.5f) < 1.2f ? 1 : 0;

    /// <summary>Nobody treads on what grows beside rocks and walls.</summary>
    private float Shelter(Vector2 at) => terrain.Obstacles.Any(thing => Vector2.Distance(thing.At, at) < thing.Radius + 1.2f) ? 1 : 0;

    /// <summary>Away from where fights begin and end, and with a way left between it and the next thing.</summary>
    private float RoomForTree(Vector2 at) =>
        IsOpen(at) && at.Length() > plan.Rim.Radius * 0.4f && !terrain.IsKeptFree(at, 7) && !IsBeforeNiche(at)
        && terrain.Obstacles.All(thing => Vector2.Distance(thing.At, at) > thing.Radius + 4.5f) ? 1 : 0;

    /// <summary>Cliffs on more than a quarter of its sides: large creatures would get in behind a tree, and not out again.</summary>
    private bool IsBeforeNiche(Vector2 at)
    {
        const int sides = 16;
        return Enumerable.Range(0, sides).Count(IsCliff) > sides / 4;

        bool IsCliff(int side)
        {
            var (sine, cosine) = MathF.SinCos(side * MathF.Tau / sides);
            return IsHigh(at + (new Vector2(cosine, sine) * 5.5f));
        }
    }

    /// <summary>How a kind is drawn and how far it shows, and the chance that it takes root in a place.</summary>
    private sealed record Habit(
        string Shader, MeshPen Mesh, float Range, float Size, Func<Vector2, float> Likes, float Blocks = 0, bool Floats = false);
}
