namespace Engine.Desktop;

/// <summary>How a pass draws: which shader passes, in which order, with which material instead of the objects' own.</summary>
public sealed class DrawingSettings
{
    public required int[] PassIds { get; init; }

    public SortingCriteria Sorting { get; set; }

    public Material? OverrideMaterial { get; set; }

    /// <summary>Which pass of <see cref="OverrideMaterial"/> draws the meshes.</summary>
    public int OverridePassIndex { get; set; }
}

/// <summary>What a pass draws. One record serves every draw; each pass overwrites the fields it needs.</summary>
public sealed class FilteringSettings
{
    public const int LastOpaqueQueue = 2500;
    public const int LastQueue = 5000;

    public int FirstInQueue { get; set; }

    public int LastInQueue { get; set; } = LastQueue;

    public int LayerMask { get; set; } = -1;

    public void SetRange(QueueRange range)
    {
        FirstInQueue = range == QueueRange.Transparent ? LastOpaqueQueue + 1 : 0;
        LastInQueue = range == QueueRange.Opaque ? LastOpaqueQueue : LastQueue;
    }
}
