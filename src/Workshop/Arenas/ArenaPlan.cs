namespace Workshop;

/// <summary>
/// The description of a basin to fight in: a walled piece of land with a river, plateaus, towers and what somebody left behind.
/// Places are metres from its middle, east and north; angles are degrees.
/// </summary>
public sealed record ArenaPlan
{
    /// <summary>Everything described here stands once more on the other side, turned by half a turn: fair for both teams.</summary>
    public bool Doubled { get; init; }

    /// <summary>Half of its side.</summary>
    public float Half { get; init; } = 78;

    public float Water { get; init; } = -0.95f;

    public RiverPlan? River { get; init; }

    public required RimPlan Rim { get; init; }

    public PlateauPlan[] Plateaus { get; init; } = [];

    /// <summary>Rock towers in layers.</summary>
    public StackPlan[] Stacks { get; init; } = [];

    public TowerPlan[] Towers { get; init; } = [];

    /// <summary>What else is paved, as the ground around towers is.</summary>
    public SpotPlan[] Plazas { get; init; } = [];

    /// <summary>Where the first team starts; the other team starts opposite.</summary>
    public StartPlan? Start { get; init; }

    /// <summary>Thickets that hide whoever is small enough.</summary>
    public BushPlan[] Bushes { get; init; } = [];

    /// <summary>Hot springs that rise and hurt, and sink again.</summary>
    public SpotPlan[] Springs { get; init; } = [];

    /// <summary>The springs hold lava in place of water.</summary>
    public bool IsVolcanic { get; init; }

    /// <summary>Barriers that can be broken.</summary>
    public BarrierPlan[] Barriers { get; init; } = [];

    /// <summary>Where bots pass their time, and where those with long guns do.</summary>
    public SpotPlan[] Haunts { get; init; } = [];

    public SpotPlan[] Lookouts { get; init; } = [];

    /// <summary>Trodden ways: from, to.</summary>
    public PathPlan[] Paths { get; init; } = [];

    public SpotPlan[] Scorches { get; init; } = [];

    public RuinPlan[] Ruins { get; init; } = [];

    /// <summary>How many boulders to scatter.</summary>
    public int Boulders { get; init; } = 100;

    /// <summary>All that grows. Only the trunks of trees stand in the way.</summary>
    public GrowthPlan[] Plants { get; init; } = [];

    public FallPlan[] Falls { get; init; } = [];

    public GroundPaints Paints { get; init; } = new();

    /// <summary>Its own sky and light; without them it has those of a clear evening.</summary>
    public AirPlan? Air { get; init; }

    /// <summary>The plan with both halves written out.</summary>
    public ArenaPlan Whole() => !Doubled ? this : this with
    {
        Plateaus = Both(Plateaus, plateau => plateau.At, plateau => plateau with { At = -plateau.At, Ramp = -plateau.Ramp }),
        Stacks = Both(Stacks, stack => new Vector2(stack.X, stack.Z), stack => stack with { X = -stack.X, Z = -stack.Z }),
        Towers = Both(Towers, tower => tower.At, tower => tower with { X = -tower.X, Z = -tower.Z, Turn = 180 }),
        Plazas = Both(Plazas, spot => spot.At, spot => spot.Opposite),
        Paths = Both(Paths, _ => new Vector2(99), path => new PathPlan(-path.FromX, -path.FromZ, -path.ToX, -path.ToZ)),
        Scorches = Both(Scorches, spot => spot.At, spot => spot.Opposite),
        Springs = Both(Springs, spot => spot.At, spot => spot.Opposite),
        Haunts = Both(Haunts, spot => spot.At, spot => spot.Opposite),
        Lookouts = Both(Lookouts, spot => spot.At, spot => spot.Opposite),
        Bushes = Both(Bushes, bush => bush.At, bush => bush with { At = -bush.At }),
        Barriers = Both(
            Barriers, barrier => new Vector2(barrier.X, barrier.Z),
            barrier => new BarrierPlan(-barrier.X, -barrier.Z, barrier.Turn + 180)),
        Falls = Both(Falls, fall => new Vector2(fall.X, fall.Z), fall => fall with { X = -fall.X, Z = -fall.Z, Turn = fall.Turn + 180 }),
        Ruins = Both(Ruins, ruin => ruin.At, ruin => ruin with { At = -ruin.At, Turn = ruin.Turn + 180 }),
    };

    /// <summary>What stands in the middle is its own other half.</summary>
    private static T[] Both<T>(T[] items, Func<T, Vector2> at, Func<T, T> turn) =>
        [.. items.SelectMany(item => at(item).Length() < 0.5f ? [item] : new[] { item, turn(item) })];
}

/// <summary>Runs smoothly through its points, from one edge to another.</summary>
public sealed record RiverPlan(Vector2[] Points, float Width = 9.5f, float Depth = 3);

/// <summary>The cliffs around the arena; they open where the river runs.</summary>
/// <param name="Radius">From the middle to their foot.</param>
/// <param name="Height">Of their tops.</param>
/// <param name="Ragged">How far they stand out and back.</param>
/// <param name="Stretch">How much longer the arena is from west to east.</param>
public sealed record RimPlan(float Radius, float Height, float Ragged = 6, float Stretch = 1);

/// <summary>Flat ground at a height, round, with an optional ramp towards one side.</summary>
public sealed record PlateauPlan
{
    public required Vector2 At { get; init; }

    public required float Height { get; init; }

    /// <summary>Flat up to here.</summary>
    public required float Inner { get; init; }

    /// <summary>Down on the plain from here.</summary>
    public required float Outer { get; init; }

    /// <summary>Where the ramp points.</summary>
    public Vector2 Ramp { get; init; }

    public float RampLength { get; init; }

    public float Ragged { get; init; }
}

[Row]
public readonly record struct StackPlan(float X, float Z, float Radius, float Height);

/// <summary>A tower to capture, and the radius of its zone.</summary>
[Row]
public readonly record struct TowerPlan(float X, float Z, float Radius)
{
    /// <summary>In degrees: its weak spots look the same way for both teams.</summary>
    public float Turn { get; init; }

    public Vector2 At => new(X, Z);
}

[Row]
public readonly record struct PathPlan(float FromX, float FromZ, float ToX, float ToZ);

[Row]
public readonly record struct SpotPlan(float X, float Z, float Radius)
{
    public Vector2 At => new(X, Z);

    public SpotPlan Opposite => this with { X = -X, Z = -Z };
}

/// <summary>Where a team comes into the fight: its middle, and how far it heals and protects.</summary>
[Row]
public readonly record struct StartPlan(float X, float Z, float Radius)
{
    public Vector2 At => new(X, Z);
}

/// <summary>The sizes of creatures, numbered as scenes count them.</summary>
public enum BushSize { S = 1, M, L, XL }

/// <summary>A thicket, and the largest creatures that it hides. Players tell that by its width.</summary>
public sealed record BushPlan(Vector2 At, BushSize Hides)
{
    private static readonly float[] Radii = [3.6f, 4, 4.5f, 5.2f];

    public float Radius => RadiusFor((int)Hides);

    public static float RadiusFor(int size) => Radii[size - 1];
}

/// <summary>A barrier across a way; angle in degrees.</summary>
[Row]
public readonly record struct BarrierPlan(float X, float Z, float Turn);

public enum RuinKind
{
    /// <summary>A wheel of cast stone, half sunk, a fifth of it fallen away.</summary>
    Ring,

    /// <summary>One arch of an aqueduct with its pier.</summary>
    Bay,

    /// <summary>The same, having lost its far half.</summary>
    BrokenBay,

    /// <summary>A low wall to fight behind.</summary>
    Wall,

    /// <summary>A dam across a river, to end a valley where nobody should go on.</summary>
    Weir,

    /// <summary>A pillar that carries nothing any more.</summary>
    Pillar,

    /// <summary>The ribs of something larger than anything that lives here now.</summary>
    Ribs,
}

/// <summary>A piece that stands on the ground at a place, sunk by some metres.</summary>
public sealed record RuinPlan(RuinKind Kind, Vector2 At, float Turn = 0, float Sink = 0, float Size = 1);

/// <summary>Water that leaves a ruin at a height and falls; angle in degrees.</summary>
[Row]
public readonly record struct FallPlan(float X, float Z, float Height, float Turn, float Width);
