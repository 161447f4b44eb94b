namespace Common.Packer;

/// <summary>
/// The difference of one table, or of the entity list, while a delta is written or read. A packer has one and uses it again for
/// each table.
/// </summary>
internal sealed class DeltaPlan
{
    /// <summary>Positions in what the client has.</summary>
    public List<int> Deleted { get; } = [];

    public List<uint> AddedIds { get; } = [];

    /// <summary>Positions in what the client has.</summary>
    public List<int> Updated { get; } = [];

    /// <summary>What follows for added and updated rows, by position in the old table (-1 for an added row) and in the new one.</summary>
    public List<(int Was, int Now)> Bodies { get; } = [];

    public void Clear()
    {
        Deleted.Clear();
        AddedIds.Clear();
        Updated.Clear();
        Bodies.Clear();
    }
}
