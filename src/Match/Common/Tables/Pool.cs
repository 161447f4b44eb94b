namespace Common;

/// <summary>Free objects of one kind, last in first out. It grows on demand and never shrinks; one thread uses it at a time.</summary>
public sealed class Pool<T>
    where T : class, new()
{
    private const int AllocationBatchSize = 15;

    private readonly Stack<T> _free;

    public Pool(int size)
    {
        _free = new Stack<T>(size);
        Grow(size);
    }

    public T Get()
    {
        if (_free.TryPop(out var item))
        {
            return item;
        }

        Grow(AllocationBatchSize - 1);
        return new T();
    }

    /// <summary>Takes the object back as it is; whoever gets it next resets it.</summary>
    public void Release(T item) => _free.Push(item);

    private void Grow(int count)
    {
        for (var i = 0; i < count; i++)
        {
            _free.Push(new T());
        }
    }
}
