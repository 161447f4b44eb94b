namespace Workshop;

/// <summary>The colours of an animal: three that flow into each other from back to belly, and the marks laid over them in order.</summary>
public sealed record HidePlan
{
    public required Paint Back { get; init; }

    public required Paint Flank { get; init; }

    public required Paint Belly { get; init; }

    public MarkPlan[] Marks { get; init; } = [];

    public Paint Horn { get; init; } = 0xD8C7A0;

    public Paint Eye { get; init; } = 0xFFC13B;
}

public enum HidePattern
{
    Bands,
    Blotches,
    Spots,
    Net,
    Streaks,

    /// <summary>One line along the trunk.</summary>
    Stripe,

    /// <summary>Covers all that it reaches.</summary>
    Coat,

    /// <summary>A band through the eyes.</summary>
    Mask,
    Socks,
}

/// <summary>One layer of marks. Where they come to the end of their reach they grow thinner, not paler.</summary>
public sealed record MarkPlan(HidePattern Pattern, Paint Paint)
{
    /// <summary>Marks along a metre, or so.</summary>
    public float Density { get; init; } = 1;

    /// <summary>From 0 for thin and few to 1 for broad.</summary>
    public float Cover { get; init; } = 0.5f;

    /// <summary>Number of the rib where they begin. The head counts as one more span after the nape.</summary>
    public float From { get; init; } = -9;

    public float To { get; init; } = 99;

    /// <summary>Degrees down from the spine: where a stripe runs, and how far other marks reach.</summary>
    public float Angle { get; init; } = 112;

    /// <summary>An outline around each mark.</summary>
    public Paint? Rim { get; init; }

    public float Glow { get; init; }
}
