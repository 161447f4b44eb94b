namespace Common.ECS;

/// <summary>What every set of pools has besides the rows: entity handles and the scratch counts of the removal of empty entities.</summary>
public abstract class EntityPools<TEntity>
    where TEntity : class, new()
{
    public Pool<TEntity> Entity { get; } = new(0);

    public uint[] EntityUseCount { get; internal set; } = new uint[1024];
}
