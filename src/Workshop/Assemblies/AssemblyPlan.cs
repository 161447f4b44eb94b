using System.Numerics;

namespace Workshop;

/// <summary>
/// A hard-edged thing that somebody built, such as a weapon or a tower: painted parts on a few bones. Measures are metres.
/// </summary>
public sealed record AssemblyPlan
{
    /// <summary>The first one is the root. A bone without a parent hangs on the one before it.</summary>
    public BonePlan[] Bones { get; init; } = [];

    /// <summary>A weapon's usual foot; it brings the bones "Base", "Turntable", "Barrel" and "Muzzle". Parts without a bone sit on the barrel.</summary>
    public CradlePlan? Cradle { get; init; }

    public required PartPlan[] Parts { get; init; }

    /// <summary>A weapon that is carried twice, side by side.</summary>
    public bool IsPair { get; init; }

    /// <summary>Further numbers for whoever shows the thing, such as a weapon's recoil.</summary>
    public Dictionary<string, float> Numbers { get; init; } = [];

    /// <summary>The plan with its cradle written out.</summary>
    public AssemblyPlan Whole() => Cradle is null ? this : this with
    {
        Cradle = null,
        Bones = [new("Base"), new("Turntable"), new("Barrel", At: new(0, Cradle.High, 0)), new("Muzzle", At: Cradle.Muzzle), .. Bones],
        Parts = [.. Cradle.Parts(), .. Parts.Take(1).Select(part => part with { Bone = part.Bone ?? "Barrel" }), .. Parts.Skip(1)],
    };
}

/// <summary>A base ring, a turntable, and two cheeks that hold a barrel between them.</summary>
/// <param name="Wide">From the middle to a cheek.</param>
/// <param name="High">Where the barrel tips.</param>
/// <param name="Muzzle">Where shots leave.</param>
public sealed record CradlePlan(float Wide, float High, Vector3 Muzzle)
{
    private static readonly Paint Dark = 0x2A2C31;

    internal PartPlan[] Parts() =>
    [
        new()
        {
            Bone = "Base", Paint = Dark, Gloss = 0.5f,
            Turned = new([new(0, 0.44f), new(0.1f, 0.44f), new(0.15f, 0.38f), new(0.15f, 0)], 12, new(0, -0.05f, 0)),
        },
        new()
        {
            Bone = "Turntable", Paint = 0x62656B, Gloss = 0.6f,
            Turned = new([new(0, 0.33f), new(0.11f, 0.33f), new(0.16f, 0.27f), new(0.16f, 0)], 12, new(0, 0.1f, 0)),
        },
        new()
        {
            Paint = 0xD9D2C0, Gloss = 0.35f, Team = 0.85f, Mirror = true,
            Box = new(new(Wide, (High * 0.58f) + 0.035f, -0.02f), new(0.09f, (High * 0.95f) + 0.057f, 0.42f), 0.025f, 0.35f),
        },
        new()
        {
            Paint = Dark, Gloss = 0.6f, Mirror = true,
            Turned = new([new(0, 0.1f), new(0.12f, 0.1f), new(0.12f, 0)], 8, new(Wide - 0.04f, High, 0), Vector3.UnitX),
        },
    ];
}

public sealed record BonePlan(string Name, string? Parent = null, Vector3 At = default);

/// <summary>One form, or several alike: mirrored to the other side, or repeated in steps or around an axis.</summary>
public sealed record PartPlan
{
    /// <summary>The bone that carries this part and the following ones.</summary>
    public string? Bone { get; init; }

    public Paint Paint { get; init; } = 0xFFFFFF;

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
}

public sealed record BoxForm(Vector3 At, Vector3 Size, float Chamfer = 0, float Taper = 0);

/// <summary>Pairs of distance along the axis and radius there, as from a lathe.</summary>
public sealed record TurnedForm(Vector2[] Profile, int Sides, Vector3 From = default, Vector3? Axis = null, bool Smooth = false);

public sealed record TubeForm(Vector3[] Path, float[] Radius, int Sides);

/// <summary>A square beam that rises along a path: half its width, and its depth at each point.</summary>
public sealed record BeamForm(Vector3[] Path, float[] Width, float[] Depth);
