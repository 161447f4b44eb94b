namespace Workshop;

/// <summary>The colours of an arena's ground, rock and water.</summary>
public sealed record GroundPaints
{
    /// <summary>The heart of a meadow.</summary>
    public Paint Moss { get; init; } = 0x335430;

    /// <summary>The edge of a meadow.</summary>
    public Paint Dry { get; init; } = 0x5C6C36;

    /// <summary>How much of the ground is overgrown, from 0 to 1.</summary>
    public float Cover { get; init; } = 0.8f;

    public Paint Sand { get; init; } = 0x8C7054;

    public Paint Rock { get; init; } = 0x705C44;

    public Paint Wet { get; init; } = 0x574A38;

    /// <summary>Under the water.</summary>
    public Paint Bed { get; init; } = 0x8C8A68;

    public Paint Shallow { get; init; } = 0x48B49C;

    public Paint Deep { get; init; } = 0x0A5870;

    /// <summary>What ruins and paving are made of.</summary>
    public Paint Slab { get; init; } = 0x9C8E7E;

    /// <summary>The coloured rings in the paving.</summary>
    public Paint Inlay { get; init; } = 0x4E7A78;

    public Paint Joint { get; init; } = 0x4A4636;

    public Paint Soot { get; init; } = 0x2C2725;

    /// <summary>The beds of the cliffs, and the boulders that fell from them: two that take turns, pale caps and dark seams.</summary>
    public CliffPaints Cliff { get; init; } = new(0x9C7654, 0x725E62, 0xB49C78, 0x4C3C4C);
}

public sealed record CliffPaints(Paint Warm, Paint Cool, Paint Cap, Paint Seam);
