namespace Common.ECS;

/// <summary>What every set of pools has besides the rows: entity handles and the scratch counts of the removal of empty entities.</summary>
public abstract class EntityPools<TEntity>(int stock)
    where TEntity : class, new()
{
    /// <summary>There are several entities for each row of any one table.</summary>
    public Pool<TEntity> Entity { get; } = new(6 * stock);

    /// <summary>Rows for which a new table has room.</summary>
    public int TableCapacity { get; } = stock > 0 ? 64 : 16;

    public uint[] EntityUseCount { get; internal set; } = new uint[1024];
}
