namespace Engine;

/// <summary>Keeps copies of a template that were given back, and hands them out again: last in, first out.</summary>
public class ComponentPool<T>(T prefab, int initialSize, bool enableOnGet, Transform? parent) : IDisposable where T : Component
{
    private readonly Stack<T> _inactiveObjects = new(initialSize);

    /// <summary>Makes its initial size of copies now, so that none has to be made at a busy moment.</summary>
    public ComponentPool<T> Fill()
    {
        var copies = new T[Math.Max(initialSize - _inactiveObjects.Count, 0)];
        for (var index = 0; index < copies.Length; index++) copies[index] = Copy();
        // Backwards, so that they are handed out in the order in which they lie over each other.
        for (var index = copies.Length - 1; index >= 0; index--) Return(copies[index]);
        return this;
    }

    public T Get()
    {
        T? item = null;
        while (item is null && _inactiveObjects.TryPop(out var pooled))
        {
            if (pooled.IsAlive()) item = pooled;
            else EngineLog.Warning($"Pooled component '{typeof(T).FullName}' was destroyed in outer scope.");
        }

        item ??= Copy();
        if (enableOnGet) item.SceneObject.Active = true;
        return item;
    }

    public void Return(T? item)
    {
        if (item.IsGone())
        {
            EngineLog.Warning($"Can't return destroyed component '{typeof(T).FullName}' to the pool");
            return;
        }

        item.SceneObject.Active = false;
        _inactiveObjects.Push(item);
    }

    /// <summary>Ends the copies that are here; those handed out live on.</summary>
    public virtual void Dispose()
    {
        while (_inactiveObjects.TryPop(out var item))
        {
            if (item.IsAlive()) item.SceneObject.Destroy();
        }
    }

    private T Copy() => prefab.SceneObject.Instantiate(parent).GetComponent<T>()!;
}
