/*
 * Lends lists from a stack, each loan under a fresh id, and takes them back emptied for reuse.
 */
namespace Common.ECS;

/// <summary>Free lists of one list table. Each list handed out carries an id that this pool never gave before.</summary>
public sealed class ComponentListPool<T>
    where T : class, IComponent, new()
{
    private const int MinGrowth = 15;

    private readonly Pool<T> _componentPool;
    private readonly int _listSize;
    private readonly Stack<ComponentList<T>> _stack;
    private int _nextId;
    private int _made;

    public ComponentListPool(Pool<T> componentPool, int listSize, int poolSize)
    {
        _componentPool = componentPool;
        _listSize = listSize;
        _nextId = poolSize + 1;
        _stack = new Stack<ComponentList<T>>(poolSize);
        for (var i = 0; i < poolSize; i++) _stack.Push(Create());
    }

    public ComponentList<T> Get()
    {
        if (_stack.Count == 0)
        {
            // The growth is fixed before Create raises _made: with 20 made it adds 15, with 100 it
            // adds 50.
            for (var i = Math.Max(MinGrowth, _made / 2); i > 0; i--) _stack.Push(Create());
        }

        var list = _stack.Pop();
        // A new id per loan lets a delta tell a reused list from its earlier use.
        list.ListId = _nextId++;
        return list;
    }

    public void Return(ComponentList<T> list)
    {
        // Reset also gives the items back to the component pool.
        list.Reset();
        _stack.Push(list);
    }

    private ComponentList<T> Create()
    {
        _made++;
        return new ComponentList<T>(_componentPool, _listSize);
    }
}
