namespace Tharn.Common.Projectiles.Ecs;

/// <summary>The bookkeeping of a table's rows, shared with every query that reads the table.</summary>
public sealed class TableHeader(int capacity)
{
    /// <summary>Rows in use, those marked as deleted included.</summary>
    public int Count;

    /// <summary>The entity of each row, ascending: queries combine tables by merging these arrays.</summary>
    public Entity[] Entities = new Entity[capacity];

    /// <summary>Marks the rows that the next sweep removes.</summary>
    public bool[] Gaps = new bool[capacity];

    public bool HasGaps;

    /// <summary>Changes whenever the set or the order of the rows changes, but not when a value is overwritten.</summary>
    public int TableVersion;

    /// <summary>The manager's <see cref="IEntityManager.GenerationVersion"/> when this table last looked for dead entities.</summary>
    public int EntityVersion;
}
