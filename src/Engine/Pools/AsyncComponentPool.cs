namespace Engine;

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
            var component = prefab?.GetComponent<T>()
                ?? throw new InvalidOperationException($"The pool's template has no {typeof(T).Name}.");
            _componentPool = new ComponentPool<T>(component, _initialSize, _activateOnGet, _parent);
            IsReady = true;
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
        }
    }
}
