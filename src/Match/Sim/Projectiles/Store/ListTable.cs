namespace Tharn.Common.Projectiles.Ecs;

/// <summary>All lists of one element type in a world. A list goes back to the table with its row, so nobody may keep it longer.</summary>
public interface IListTable<T> : IComponentTable
    where T : struct, IComponentListData
{
    List<T> ListAt(int index);

    /// <summary>The entity's list, empty when it had none yet; null for a dead entity.</summary>
    List<T>? AddList(Entity entity);

    List<T>? FindList(Entity entity);
}

/// <inheritdoc cref="IListTable{T}"/>
public sealed class ListTable<T>(IEntityManager manager, int capacity) : ComponentTableBase<List<T>>(manager, capacity), IListTable<T>
    where T : struct, IComponentListData
{
    private const int NewListCapacity = 10;

    private readonly Stack<List<T>> _pool = new(Enumerable.Range(0, capacity).Select(_ => new List<T>(NewListCapacity)));

    public List<T> ListAt(int index) => _data[index];

    public List<T>? AddList(Entity entity)
    {
        if (!_manager.IsAlive(entity)) return null;
        if (TryGetIndex(entity, out var row)) return _data[row];

        Insert(entity, row);
        if (_pool.TryPop(out var list)) list.Clear();
        else list = new List<T>(NewListCapacity);
        return _data[row] = list;
    }

    public List<T>? FindList(Entity entity) => _manager.IsAlive(entity) && TryGetIndex(entity, out var row) ? _data[row] : null;

    public override void Clear()
    {
        for (var row = 0; row < _header.Count; row++) Release(row);
        base.Clear();
    }

    protected override void Release(int row)
    {
        _pool.Push(_data[row]);
        _data[row] = null!;
    }
}

/// <summary>One list type of a query's result: item i is the list of the i-th entity of the result.</summary>
public readonly struct ListTableSegment<T>(int[] indexes, List<T>[] data, int count)
    where T : struct, IComponentListData
{
    private readonly int[] _indexes = indexes;
    private readonly List<T>[] _data = data;

    public readonly int Count = count;

    public List<T> this[int index] => _data[_indexes[index]];
}
