namespace Workshop;

/// <summary>
/// A piece that players fit to their creatures, told in such a way that it fits all of them. Places along the trunk are counted in half
/// saddles from the middle of the saddle, forwards above 0; a creature's own harness ends at 2. Angles are degrees around the trunk from
/// the middle of the back. Measures are metres on an animal of middle size.
/// </summary>
public sealed record ArmorPlan
{
    public PlatePlan[] Plates { get; init; } = [];

    public FixturePlan[] Fixtures { get; init; } = [];
}

/// <summary>Bent to the skin below it.</summary>
public sealed record PlatePlan
{
    /// <summary>From and to.</summary>
    public required Vector2 Along { get; init; }

    /// <summary>From the upper edge to the lower one.</summary>
    public required Vector2 Angle { get; init; }

    /// <summary>Over each other like tiles.</summary>
    public int Lames { get; init; } = 1;

    /// <summary>Behind each other like ribs.</summary>
    public int Count { get; init; } = 1;

    public Paint Paint { get; init; } = 0x727882;

    /// <summary>Of the lower edge; without it that looks like the rest.</summary>
    public Paint? Hem { get; init; }

    public float Gloss { get; init; } = 0.5f;

    /// <summary>The share of the owner's team colour.</summary>
    public float Team { get; init; }

    public float Lift { get; init; } = 0.03f;

    /// <summary>How much further the lower edge stands off.</summary>
    public float Flare { get; init; }

    /// <summary>Degrees by which the lower edge comes to a point.</summary>
    public float Point { get; init; }

    public bool Mirror { get; init; }
}

/// <summary>A hard-edged thing that sits on the skin: its y axis points outwards, its z axis forwards.</summary>
public sealed record FixturePlan
{
    public required float Along { get; init; }

    public float Angle { get; init; }

    public bool Mirror { get; init; }

    public int Count { get; init; } = 1;

    /// <summary>Along the trunk from one copy to the next.</summary>
    public float Step { get; init; }

    public required PartPlan[] Parts { get; init; }
}
