namespace Common;

/// <summary>
/// Free objects of one kind, last in first out. It grows on demand, by half of what it has made, and never shrinks: so a running match soon
/// makes no more. One thread uses it at a time.
/// </summary>
public sealed class Pool<T>
    where T : class, new()
{
    private const int AllocationBatchSize = 15;

    private readonly Stack<T> _free;
    private int _made;

    public Pool(int size)
    {
        _free = new Stack<T>(size);
        Grow(size);
    }

    public T Get()
    {
        if (_free.TryPop(out var item)) return item;

        Grow(Math.Max(AllocationBatchSize, _made / 2));
        return _free.Pop();
    }

    /// <summary>Takes the object back as it is; whoever gets it next resets it.</summary>
    public void Release(T item) => _free.Push(item);

    private void Grow(int count)
    {
        _made += count;
        for (var i = 0; i < count; i++) _free.Push(new T());
    }
}
