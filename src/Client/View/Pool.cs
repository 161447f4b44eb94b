using Engine;
using Tharn.Common.Logger;

namespace Client.View;

/// <summary>The free copies of one template: last in, first out.</summary>
public sealed class Pool : IDisposable
{
    private readonly SceneObject _prefab;
    private readonly Transform _parent;
    private readonly Stack<PoolObject> _cache = new();

    public Pool(SceneObject template, Transform parent, int preLoadCount)
    {
        (_prefab, _parent) = (template, parent);
        for (var count = 0; count < preLoadCount; count++)
        {
            if (Create() is { } made) _cache.Push(made);
        }
    }

    public string Name => _prefab.Name;

    public PoolObject? Pop()
    {
        while (_cache.TryPop(out var free))
        {
            if (free.IsAlive()) return free;
        }

        return Create();
    }

    public void Push(PoolObject? poolObject)
    {
        if (poolObject.IsGone()) return;
        poolObject.Clear();
        _cache.Push(poolObject);
        poolObject.Transform.SetParent(_parent, false);
    }

    public void Clear()
    {
        while (_cache.TryPop(out var free))
        {
            if (free.IsAlive()) free.SceneObject.DestroyNow();
        }
    }

    public void Dispose()
    {
        _cache.Clear();
        if (_parent.IsAlive()) _parent.SceneObject.DestroyNow();
    }

    private PoolObject? Create()
    {
        var copy = _prefab.Instantiate(_parent);
        if (copy.GetComponent<PoolObject>() is { } made)
        {
            made.Init();
            return made;
        }

        Log.Error($"Prefab {Name} doesn't contain \"PoolObject\" component!");
        copy.DestroyNow();
        return null;
    }
}
