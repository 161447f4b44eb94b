namespace Common.ECS;

/// <summary>Free lists of one list table. Each list handed out carries an id that this pool never gave before.</summary>
public sealed class ComponentListPool<T>
    where T : class, IComponent, new()
{
    private readonly Pool<T> _componentPool;
    private readonly int _listSize;
    private readonly Stack<ComponentList<T>> _stack;
    private int _nextId = 1;

    public ComponentListPool(Pool<T> componentPool, int listSize, int poolSize)
    {
        _componentPool = componentPool;
        _listSize = listSize;
        _stack = new Stack<ComponentList<T>>(poolSize);
        for (var i = 0; i < poolSize; i++)
        {
            _stack.Push(Create());
        }
    }

    public ComponentList<T> Get()
    {
        if (!_stack.TryPop(out var list))
        {
            return Create();
        }

        list.ListId = _nextId++;
        return list;
    }

    public void Return(ComponentList<T> list)
    {
        list.Reset();
        _stack.Push(list);
    }

    private ComponentList<T> Create() => new(_componentPool, _listSize, _nextId++);
}
