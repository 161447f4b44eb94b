namespace Common.ECS;

/// <summary>
/// The items of one entity in a list table, in the order in which they came. The list and each item carry an identity, by which
/// a delta tells what it already sent.
/// </summary>
public sealed class ComponentList<T>(Pool<T> pool, int size)
    where T : class, IComponent, new()
{
    private const int CapacityIncrement = 10;

    private T[] _array = new T[size];
    private ushort[] _internalIds = new ushort[size];
    private int _count;
    private ushort _nextId;

    /// <summary>Given by the pool each time it lends the list.</summary>
    public int ListId { get; internal set; }

    public int Count => _count;

    /// <summary>The items in order; valid until the list changes.</summary>
    public ReadOnlySpan<T> Items => new(_array, 0, _count);

    /// <summary>The identities of the items; valid until the list changes.</summary>
    public ReadOnlySpan<ushort> InternalIds => new(_internalIds, 0, _count);

    public T CmpAt(int index) => _array[index];

    public ushort InternalIdAt(int index) => _internalIds[index];

    public ReadOnlySpan<T>.Enumerator GetEnumerator() => Items.GetEnumerator();

    public void CheckIndex(int index)
    {
        if ((uint)index >= (uint)_count) throw new IndexOutOfRangeException($"index: {index}, count: {_count}");
    }

    public T Add()
    {
        var item = pool.Get();
        item.Reset();
        AddInternal(item);
        return item;
    }

    public void DeleteAt(int index)
    {
        pool.Release(_array[index]);
        DeleteAtInternal(index);
    }

    /// <summary>Moves an item to the end of another list of the same pool, where it gets a new identity.</summary>
    public T MoveItemTo(ComponentList<T> other, int index)
    {
        var item = _array[index];
        DeleteAtInternal(index);
        other.AddInternal(item);
        return item;
    }

    /// <summary>Removes the items; identities go on from where they were.</summary>
    public void Clear()
    {
        ReleaseFrom(0);
        _count = 0;
    }

    /// <summary>Removes the items and starts the identities anew, as for a new list.</summary>
    public void Reset()
    {
        Clear();
        _nextId = 0;
    }

    /// <summary>Sets the count; the caller then writes every item. The list keeps its own identities.</summary>
    public void ResizeToFit(int count)
    {
        if (count > _array.Length)
        {
            Array.Resize(ref _array, count + CapacityIncrement);
            Array.Resize(ref _internalIds, count + CapacityIncrement);
        }

        for (var i = _count; i < count; i++)
        {
            var item = pool.Get();
            item.Reset();
            _array[i] = item;
        }

        ReleaseFrom(count);
        _count = count;
    }

    /// <summary>Makes this the same list as the other, for deltas; the caller then writes every item.</summary>
    public void ResizeToFitAndCopyIds(ComponentList<T> other)
    {
        ResizeToFit(other._count);
        ListId = other.ListId;
        other.InternalIds.CopyTo(_internalIds);
        _nextId = other._nextId;
    }

    private void AddInternal(T item)
    {
        if (_count == _array.Length)
        {
            Array.Resize(ref _array, _count + CapacityIncrement);
            Array.Resize(ref _internalIds, _count + CapacityIncrement);
        }

        _array[_count] = item;
        _internalIds[_count++] = _nextId++;
    }

    private void DeleteAtInternal(int index)
    {
        _count--;
        Array.Copy(_array, index + 1, _array, index, _count - index);
        Array.Copy(_internalIds, index + 1, _internalIds, index, _count - index);
    }

    private void ReleaseFrom(int index)
    {
        for (var i = index; i < _count; i++) pool.Release(_array[i]);
    }
}
