namespace Workshop;

/// <summary>
/// A hard-edged thing that somebody built, such as a weapon or a tower: painted parts on a few bones. Measures are metres.
/// </summary>
public sealed record AssemblyPlan
{
    /// <summary>The first one is the root. A bone without a parent hangs on the one before it.</summary>
    public BonePlan[] Bones { get; init; } = [];

    /// <summary>
    /// A weapon's usual foot; it brings the bones "Base", "Turntable", "Barrel" and "Muzzle". Parts without a bone sit on the barrel.
    /// </summary>
    public CradlePlan? Cradle { get; init; }

    public required PartPlan[] Parts { get; init; }

    /// <summary>A weapon that is carried twice, side by side.</summary>
    public bool IsPair { get; init; }

    /// <summary>Further numbers for whoever shows the thing, such as a weapon's recoil.</summary>
    public Dictionary<string, float> Numbers { get; init; } = [];

    /// <summary>The plan with its cradle written out.</summary>
    public AssemblyPlan Whole() =>
        Cradle is null ? this : this with { Cradle = null, Bones = Cradle.Bones(Bones), Parts = Cradle.Parts(Parts) };
}

public sealed record BonePlan(string Name, string? Parent = null, Vector3 At = default);

/// <summary>One form, or several alike: mirrored to the other side, or repeated in steps or around an axis.</summary>
public sealed record PartPlan
{
    /// <summary>The bone that carries this part and the following ones.</summary>
    public string? Bone { get; init; }

    public Finish? Finish { get; init; }

    public Paint? Paint { get; init; }

    public float Gloss { get; init; } = 0.2f;

    public float Glow { get; init; }

    /// <summary>The share of the owner's team colour.</summary>
    public float Team { get; init; }

    /// <summary>Hits count more here. Only boxes can be weak.</summary>
    public bool Weak { get; init; }

    public bool Mirror { get; init; }

    public int Count { get; init; } = 1;

    /// <summary>From one copy to the next.</summary>
    public Vector3 Step { get; init; }

    /// <summary>Degrees around the axis from one copy to the next.</summary>
    public float Turn { get; init; }

    /// <summary>Degrees around the axis of the first copy.</summary>
    public float Start { get; init; }

    /// <summary>The axis to turn around; without it the vertical one.</summary>
    public Vector3? Around { get; init; }

    /// <summary>A place on the axis.</summary>
    public Vector3 Pivot { get; init; }

    public BoxForm? Box { get; init; }

    public TurnedForm? Turned { get; init; }

    public TubeForm? Tube { get; init; }

    public BeamForm? Beam { get; init; }

    public SlabForm? Slab { get; init; }

    public BallForm? Ball { get; init; }

    /// <summary>From where its measures count.</summary>
    internal Vector3 Origin { get; init; }
}

public sealed record BoxForm(Vector3 At, Vector3 Size, float Chamfer = 0, float Taper = 0);

/// <summary>Pairs of distance along the axis and radius there, as from a lathe.</summary>
public sealed record TurnedForm(Vector2[] Profile, int Sides = 8, Vector3 From = default, Vector3? Axis = null, bool Smooth = false);

/// <summary>The last radius holds for the rest of the path.</summary>
public sealed record TubeForm(Vector3[] Path, float[] Radius, int Sides = 5);

/// <summary>A plate with a convex outline of pairs z and y, its width, and its middle across.</summary>
public sealed record SlabForm(Vector2[] Outline, float Width, float X = 0, float Bevel = 0.018f);

[Row]
public readonly record struct BallForm(float X, float Y, float Z, float Radius);

/// <summary>A square beam that rises along a path: half its width, and its depth at each point.</summary>
public sealed record BeamForm(Vector3[] Path, float[] Width, float[] Depth);
