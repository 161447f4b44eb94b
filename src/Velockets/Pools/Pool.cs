namespace Velockets.Pools;

/// <summary>Reuses objects of one type on one thread; it never limits how many it holds.</summary>
public sealed class Pool<T>
    where T : class, IPoolable, new()
{
    private readonly FlatStack<T> _stack = new();

    public T Get() => _stack.TryPop(out var free) ? free : new T();

    public void Put(T obj)
    {
        obj.Strip();
        _stack.Push(obj);
    }
}
