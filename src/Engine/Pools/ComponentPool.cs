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

        GC.SuppressFinalize(this);
    }

    private T Copy() => prefab.SceneObject.Instantiate(parent).GetComponent<T>()!;
}

/// <summary>A <see cref="ComponentPool{T}"/> whose template is still loading. Use it once it <see cref="IsReady"/>.</summary>
public sealed class AsyncComponentPool<T> : IDisposable where T : Component
{
    private readonly int _initialSize;
    private readonly bool _activateOnGet;
    private readonly Transform? _parent;
    private ComponentPool<T>? _componentPool;
    private bool _disposed;

    public AsyncComponentPool(Task<SceneObject?> prefab, int initialSize, bool activateOnGet, Transform? parent)
    {
        _initialSize = initialSize;
        _activateOnGet = activateOnGet;
        _parent = parent;
        WaitFor(prefab);
    }

    public bool IsReady { get; private set; }

    public T? Get()
    {
        if (IsReady) return _componentPool!.Get();
        EngineLog.Error("You can't use this pool while it is not ready");
        return null;
    }

    public void Return(T? item)
    {
        if (IsReady) _componentPool!.Return(item);
        else EngineLog.Error("You can't use this pool while it is not ready");
    }

    public void Dispose()
    {
        _disposed = true;
        if (!IsReady) return;
        IsReady = false;
        _componentPool!.Dispose();
    }

    private async void WaitFor(Task<SceneObject?> loading)
    {
        try
        {
            var prefab = await loading;
            if (_disposed) return;
            var component = prefab?.GetComponent<T>() ?? throw new InvalidOperationException($"The pool's template has no {typeof(T).Name}.");
            _componentPool = new ComponentPool<T>(component, _initialSize, _activateOnGet, _parent);
            IsReady = true;
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
        }
    }
}

public interface ISafeList<out T>
{
    T this[int index] { get; }
}

/// <summary>A list for authored entries that are read by index.</summary>
public class SafeList<T> : List<T>, ISafeList<T>
{
    public SafeList()
    {
    }

    public SafeList(int initCount) : base(initCount)
    {
    }
}
