namespace Workshop;

public enum GrowthKind
{
    /// <summary>A tree with flat crowns.</summary>
    Umbrella,
    Palm,
    Fern,

    /// <summary>A rosette of stiff blades, on bare ground.</summary>
    Agave,

    /// <summary>In drifts over the meadows.</summary>
    Flower,

    /// <summary>Takes the colour of the ground below it.</summary>
    Grass,

    /// <summary>Along the banks.</summary>
    Reed,

    /// <summary>Floats on still water.</summary>
    Lily,

    /// <summary>Glows at the foot of cliffs, and lights them.</summary>
    Crystal,
}

/// <summary>Plants of one kind and colour.</summary>
/// <param name="Kind">Also decides where they grow.</param>
/// <param name="Count">How many stand in the arena.</param>
/// <param name="Light">Tips, blossoms and sunny sides.</param>
/// <param name="Dark">Roots and shady sides.</param>
/// <param name="Above">How many more stand on the cliffs around it.</param>
public sealed record GrowthPlan(GrowthKind Kind, int Count, Paint Light = default, Paint Dark = default, int Above = 0);
