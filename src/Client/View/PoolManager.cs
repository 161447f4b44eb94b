using Engine;
using Tharn.Common.Logger;

namespace Client.View;

public class PoolManager : IPoolManager, IDisposable
{
    private readonly Dictionary<SceneObject, Pool> _pools = [];
    private readonly Dictionary<PoolObject, Pool> _given = [];

    /// <param name="editorMode">The free copies end with their scene.</param>
    public PoolManager(string poolName, bool editorMode)
    {
        var root = new SceneObject(poolName);
        if (!editorMode) root.KeepAcrossScenes();
        Root = root.Transform;
    }

    /// <summary>Free copies lie below it.</summary>
    protected Transform Root { get; set; }

    public void CreatePool(SceneObject template, int preloadCount)
    {
        if (!_pools.ContainsKey(template)) _pools[template] = new Pool(template, Root, preloadCount);
    }

    public T? GetFromPool<T>(SceneObject template, bool active) where T : class => GetFromPool<T>(template, null, active);

    public T? GetFromPool<T>(SceneObject template, Transform? parent, bool active) where T : class
    {
        CreatePool(template, 1);
        var pool = _pools[template];
        if (pool.Pop() is not { } copy) return null;
        _given[copy] = pool;
        copy.SceneObject.Active = active;
        if (parent is not null) copy.Transform.SetParent(parent, false);
        return copy as T;
    }

    public void ReturnToPool(PoolObject? poolObject)
    {
        if (poolObject.IsGone()) Log.Error("Object to push to the pool is null!");
        if (poolObject is null) return;
        if (_given.Remove(poolObject, out var pool))
        {
            pool.Push(poolObject);
        }
        else if (poolObject.IsAlive())
        {
            Log.Error($"No pool for {poolObject.Name} available. Object will be destroyed!");
            poolObject.SceneObject.Destroy();
        }
    }

    /// <summary>Ends the free copies. Those in use live on, and end when they are returned.</summary>
    public void Clear()
    {
        if (Root.IsGone()) return;
        foreach (var pool in _pools.Values) pool.Clear();
        _pools.Clear();
        _given.Clear();
    }

    public void Dispose()
    {
        if (Root.IsAlive())
        {
            foreach (var pool in _pools.Values)
            {
                pool.Clear();
                pool.Dispose();
            }
        }

        _pools.Clear();
        _given.Clear();
        if (Root.IsAlive()) Root.SceneObject.DestroyNow();
    }

    /// <summary>Names the pools whose copies somebody destroyed instead of returning them.</summary>
    public void CheckGiven()
    {
        foreach (var (copy, pool) in _given)
        {
            if (copy.IsGone()) Log.Error($"Something wrong with {pool.Name} in pool!");
        }
    }
}
