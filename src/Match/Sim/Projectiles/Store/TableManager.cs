namespace Tharn.Common.Projectiles.Ecs;

/// <summary>The tables of a world, each made when its component type is first asked for.</summary>
public interface ITableManager
{
    /// <summary>Sweeps every table.</summary>
    void CollectGarbage();

    /// <summary>A short number for the type, which stays the same as long as the world.</summary>
    ComponentType GetComponentType<T>()
        where T : struct, IComponentData;

    /// <summary>The same for a type of which an entity has a list.</summary>
    ComponentType GetComponentListType<T>()
        where T : struct, IComponentListData;

    IComponentTable<T> GetTable<T>()
        where T : struct, IComponentData;

    IListTable<T> GetListTable<T>()
        where T : struct, IComponentListData;
}

/// <inheritdoc/>
public sealed class TableManager(IEntityManager entityManager) : ITableManager
{
    private const int InitialCapacity = 100;

    private readonly IEntityManager _entityManager = entityManager;
    private readonly Dictionary<Type, ushort> _tableIndexMap = [];

    /// <summary>Slot 0 stays empty: it is the invalid <see cref="ComponentType"/>.</summary>
    private readonly List<IComponentTable?> _tables = [null];

    public void CollectGarbage()
    {
        for (var index = 1; index < _tables.Count; index++) _tables[index]!.RemoveGaps();
    }

    public ComponentType GetComponentType<T>()
        where T : struct, IComponentData =>
        Find<T>() ?? Register<T>(new ComponentTable<T>(_entityManager, InitialCapacity));

    public ComponentType GetComponentListType<T>()
        where T : struct, IComponentListData =>
        Find<T>() ?? Register<T>(new ListTable<T>(_entityManager, InitialCapacity));

    public IComponentTable<T> GetTable<T>()
        where T : struct, IComponentData =>
        (IComponentTable<T>)_tables[GetComponentType<T>().TableIndex]!;

    public IListTable<T> GetListTable<T>()
        where T : struct, IComponentListData =>
        (IListTable<T>)_tables[GetComponentListType<T>().TableIndex]!;

    private ComponentType? Find<T>() => _tableIndexMap.TryGetValue(typeof(T), out var index) ? new ComponentType(index) : null;

    private ComponentType Register<T>(IComponentTable table)
    {
        var index = (ushort)_tables.Count;
        _tables.Add(table);
        _tableIndexMap.Add(typeof(T), index);
        return new ComponentType(index);
    }
}
