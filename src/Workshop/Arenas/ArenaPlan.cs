using System.Numerics;

namespace Workshop;

/// <summary>
/// The description of a basin to fight in: a walled piece of land with a river, plateaus, towers and what somebody left behind.
/// Places are metres from its middle, east and north; angles are degrees.
/// </summary>
public sealed record ArenaPlan
{
    /// <summary>Half of its side.</summary>
    public float Half { get; init; } = 78;

    public float Water { get; init; } = -0.95f;

    public RiverPlan? River { get; init; }

    public required RimPlan Rim { get; init; }

    public PlateauPlan[] Plateaus { get; init; } = [];

    /// <summary>Rock towers in layers.</summary>
    public StackPlan[] Stacks { get; init; } = [];

    public required TowerPlan[] Towers { get; init; }

    /// <summary>Trodden ways: from, to.</summary>
    public PathPlan[] Paths { get; init; } = [];

    public SpotPlan[] Scorches { get; init; } = [];

    public RuinPlan[] Ruins { get; init; } = [];

    /// <summary>How many boulders to scatter.</summary>
    public int Boulders { get; init; } = 100;

    public GrovePlan[] Trees { get; init; } = [];

    public int Ferns { get; init; } = 120;

    public int Grass { get; init; } = 11000;

    public GroundPaints Paints { get; init; } = new();
}

/// <summary>Runs smoothly through its points, from one edge to another.</summary>
public sealed record RiverPlan(Vector2[] Points, float Width = 9.5f, float Depth = 3);

/// <summary>The cliffs around the arena; they open where the river runs.</summary>
public sealed record RimPlan(float Radius, float Height, float Ragged = 6);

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
    public Vector2 At => new(X, Z);
}

[Row]
public readonly record struct PathPlan(float FromX, float FromZ, float ToX, float ToZ);

[Row]
public readonly record struct SpotPlan(float X, float Z, float Radius);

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

    /// <summary>The ribs of something larger than anything that lives here now.</summary>
    Ribs,
}

/// <summary>A piece that stands on the ground at a place, sunk by some metres.</summary>
public sealed record RuinPlan(RuinKind Kind, Vector2 At, float Turn = 0, float Sink = 0, float Size = 1);

/// <summary>Umbrella trees of one colour.</summary>
public sealed record GrovePlan(int Count, Paint Light, Paint Dark);

public sealed record GroundPaints
{
    public Paint Moss { get; init; } = 0x3F5A38;

    public Paint Dry { get; init; } = 0x6B7240;

    public Paint Sand { get; init; } = 0xA08464;

    public Paint Rock { get; init; } = 0x857A78;

    public Paint Wet { get; init; } = 0x4E4636;

    public Paint Bed { get; init; } = 0x86A08A;

    public Paint Slab { get; init; } = 0x9C9188;

    public Paint Joint { get; init; } = 0x554B48;

    public Paint Soot { get; init; } = 0x2C2725;
}
