namespace Common.ECS;

/// <summary>
/// Values by entity id in two parallel arrays, the ids ascending: what rows, lists and entity handles are stored in. The values
/// are lent by a pool. Entries from the count on are leftovers that nobody reads.
/// </summary>
public abstract class EntityColumn<TValue> : ITable
    where TValue : class
{
    private const int Growth = 32;

    private uint[] _ids;
    private TValue[] _data;
    private int _count;

    private protected EntityColumn(int capacity)
    {
        _ids = new uint[capacity];
        _data = new TValue[capacity];
    }

    public int Count => _count;

    /// <summary>The entity ids, ascending; valid until the table changes.</summary>
    public ReadOnlySpan<uint> Ids => new(_ids, 0, _count);

    /// <summary>The rows or lists in the order of <see cref="Ids"/>; valid until the table changes.</summary>
    public ReadOnlySpan<TValue> Values => new(_data, 0, _count);

    public TValue? this[uint id]
    {
        get
        {
            var index = FindIndex(id);
            return index < 0 ? null : _data[index];
        }
    }

    internal int Capacity => _ids.Length;

    /// <summary>The index of the id, or the complement of where it belongs.</summary>
    public int FindIndex(uint id) => ArrayExt.BinarySearch(_ids, _count, id);

    public uint IdAt(int index) => _ids[index];

    public void CheckIndex(int index)
    {
        if ((uint)index >= (uint)_count) throw new IndexOutOfRangeException($"index: {index}, {CountName}: {_count}");
    }

    /// <summary>What the id has, unchanged, or a new one from the pool.</summary>
    public TValue Insert(uint id)
    {
        var index = FindIndex(id);
        if (index >= 0) return _data[index];

        index = ~index;
        var value = TakeClean();
        OpenGap(index);
        _ids[index] = id;
        _data[index] = value;
        return value;
    }

    public void Delete(uint id)
    {
        var index = FindIndex(id);
        if (index >= 0) DeleteAt(index);
    }

    public void DeleteAt(int index)
    {
        GiveBack(_data[index]);
        _count--;
        Array.Copy(_ids, index + 1, _ids, index, _count - index);
        Array.Copy(_data, index + 1, _data, index, _count - index);
    }

    public void Clear()
    {
        for (var i = 0; i < _count; i++) GiveBack(_data[i]);

        _count = 0;
    }

    /// <summary>
    /// Sets the count. The caller then writes every id, ascending, and every field: new rows come as their last user left them.
    /// </summary>
    public void DestructiveResize(int count)
    {
        count = Math.Max(count, 0);
        if (_ids.Length < count)
        {
            _ids = new uint[count + Growth];
            Array.Resize(ref _data, count + Growth);
        }

        for (var i = _count; i < count; i++) _data[i] = Take();

        for (var i = count; i < _count; i++) GiveBack(_data[i]);

        _count = count;
    }

    /// <summary>Writes the id at the index, after <see cref="DestructiveResize"/>, and returns what is stored there.</summary>
    public TValue SetAtIndex(int index, uint id)
    {
        _ids[index] = id;
        return _data[index];
    }

    /// <summary>Keeps the values for which the test holds, in their order, and gives the others back.</summary>
    private protected void Keep<TTest>(ref TTest test)
        where TTest : struct, IKeepTest
    {
        var kept = 0;
        for (var i = 0; i < _count; i++)
        {
            var value = _data[i];
            if (!test.Holds(i, _ids[i], value))
            {
                GiveBack(value);
                continue;
            }

            _ids[kept] = _ids[i];
            _data[kept++] = value;
        }

        _count = kept;
    }

    private protected void CopyIdsFrom(EntityColumn<TValue> other)
    {
        DestructiveResize(other._count);
        Array.Copy(other._ids, _ids, _count);
    }

    private protected virtual string CountName => "count";

    private protected abstract TValue Take();

    private protected virtual TValue TakeClean() => Take();

    private protected abstract void GiveBack(TValue value);

    private void OpenGap(int index)
    {
        if (_count == _ids.Length)
        {
            Array.Resize(ref _ids, _count + Growth);
            Array.Resize(ref _data, _count + Growth);
        }

        Array.Copy(_ids, index, _ids, index + 1, _count - index);
        Array.Copy(_data, index, _data, index + 1, _count - index);
        _count++;
    }

    private protected interface IKeepTest
    {
        bool Holds(int index, uint id, TValue value);
    }
}
