using System.Numerics;

namespace Workshop;

/// <summary>
/// A hard-edged thing that somebody built, such as a weapon or a tower: painted parts on a few bones. Measures are metres.
/// </summary>
public sealed record AssemblyPlan
{
    /// <summary>The first one is the root. A bone without a parent hangs on the one before it.</summary>
    public required BonePlan[] Bones { get; init; }

    public required PartPlan[] Parts { get; init; }

    /// <summary>A weapon that is carried twice, side by side.</summary>
    public bool IsPair { get; init; }

    /// <summary>Further numbers for whoever shows the thing, such as a weapon's recoil.</summary>
    public Dictionary<string, float> Numbers { get; init; } = [];
}

public sealed record BonePlan(string Name, string? Parent = null, Vector3 At = default);

/// <summary>One form, or several alike: mirrored to the other side, or repeated in steps or around the vertical axis.</summary>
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

    /// <summary>Degrees around the vertical axis from one copy to the next.</summary>
    public float Turn { get; init; }

    /// <summary>Degrees around the vertical axis of the first copy.</summary>
    public float Start { get; init; }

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
