namespace Tharn.Common.Projectiles.Ecs;

/// <summary>What projectile systems, builders and views ask of a match's projectile store.</summary>
public interface IWorld
{
    /// <param name="initialBufferCapacity">Room for this many results before the query has to grow.</param>
    IEntityQuery CreateQuery(int initialBufferCapacity);

    Entity CreateEntity();

    /// <summary>Ends the entity at once; its components go with the next sweep of each table.</summary>
    void DestroyEntity(Entity entity);

    bool IsAlive(Entity entity);

    IComponentTable<T> GetTable<T>()
        where T : struct, IComponentData;

    IListTable<T> GetListTable<T>()
        where T : struct, IComponentListData;

    /// <summary>Removes all deleted rows; no system may be iterating meanwhile.</summary>
    void CollectGarbage();
}

/// <summary>
/// The projectiles of one match, and all that is known of them only while they fly. Every copy of the match's state shares this one world:
/// projectiles are neither kept in the history nor sent, server and clients each simulate their own.
/// </summary>
public sealed class World : IWorld, IDisposable
{
    private static int _nextSeqNumber;

    private readonly EntityManager _entityManager = new();
    private readonly TableManager _tableManager;

    public World() => _tableManager = new TableManager(_entityManager);

    /// <summary>
    /// Differs for every world of the process: whoever keeps a query across matches compares it with <see cref="IEntityQuery.WorldId"/>.
    /// </summary>
    public int SequenceNumber { get; } = Interlocked.Increment(ref _nextSeqNumber);

    public IEntityQuery CreateQuery(int initialBufferCapacity) => new EntityQuery(SequenceNumber, _tableManager, initialBufferCapacity);

    public Entity CreateEntity() => _entityManager.Create();

    public void DestroyEntity(Entity entity) => _entityManager.Destroy(entity);

    public bool IsAlive(Entity entity) => _entityManager.IsAlive(entity);

    public IComponentTable<T> GetTable<T>()
        where T : struct, IComponentData =>
        _tableManager.GetTable<T>();

    public IListTable<T> GetListTable<T>()
        where T : struct, IComponentListData =>
        _tableManager.GetListTable<T>();

    public void CollectGarbage() => _tableManager.CollectGarbage();

    /// <summary>Holds nothing to release; whoever owns a match ends its world like its other parts.</summary>
    public void Dispose()
    {
    }
}
