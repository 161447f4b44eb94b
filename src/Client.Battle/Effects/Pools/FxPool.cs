using Engine;
using Tharn.Common.Logger;

namespace Client.Battle;

/// <summary>Hands out copies of effect templates and takes them back for the next use.</summary>
public interface IFxPool
{
    /// <summary>An inactive copy.</summary>
    T Get<T>(T prefab)
        where T : FxBehavior;

    void Return(FxBehavior instance);

    /// <summary>Takes it back when it has played out.</summary>
    void DeferredReturn(TimedDisposeFxBehavior instance);
}

/// <summary>The one pool of a match's effects. <see cref="FxSupplies"/> fills it before the fight.</summary>
public sealed class FxPool : IFxPool, IDisposable
{
    private readonly SceneObject _root = new("Effects");
    private readonly FakeParent _fakeParent;

    /// <summary>Inactive, so that what is made here neither shows nor sounds.</summary>
    private readonly SceneObject _workbench;
    private readonly Dictionary<int, Pool> _pools = new(128);
    private readonly DelayedQueue<FxBehavior> _queue;

    public FxPool(ITime time)
    {
        _root.KeepAcrossScenes();
        _fakeParent = _root.AddComponent<FakeParent>();
        _workbench = new SceneObject("Workbench", _root.Transform) { Active = false };
        _queue = new DelayedQueue<FxBehavior>(time, Return, 8, 1, 256);
    }

    /// <summary>Makes copies until there are so many, those in use among them.</summary>
    /// <param name="prepare">Does to each new copy what its first use would do.</param>
    public void Reserve(FxBehavior prefab, int count, Action<FxBehavior>? prepare = null)
    {
        var pool = PoolOf(prefab);
        pool.InactiveObjects.EnsureCapacity(count);
        while (pool.Count < count)
        {
            var instance = Create(prefab, pool);
            prepare?.Invoke(instance);
            pool.InactiveObjects.Push(instance);
        }
    }

    public T Get<T>(T prefab)
        where T : FxBehavior
    {
        var pool = PoolOf(prefab);
        while (pool.InactiveObjects.TryPop(out var waiting))
        {
            if (!waiting.IsDestroyed) return (T)waiting;
            Log.Warning($"Pooled component '{typeof(T).FullName}' was destroyed in outer scope.");
        }

        return (T)Create(prefab, pool);
    }

    public void Return(FxBehavior instance)
    {
        if (instance.IsDestroyed)
        {
            Log.Error("Can't return object to pool, because it was destroyed.");
            return;
        }

        if (!_pools.TryGetValue(instance.PrefabId, out var pool))
        {
            Log.Warning($"{instance.Name} was not created by {_root.Name} pool.");
            return;
        }

        _fakeParent.RemoveChild(instance.SceneObject);
        instance.SceneObject.Active = false;
        pool.InactiveObjects.Push(instance);
    }

    public void DeferredReturn(TimedDisposeFxBehavior instance) => _queue.Add(instance, instance.DestroyDelayS);

    /// <summary>Once a frame.</summary>
    public void ReturnFinishedEffects() => _queue.Update();

    public void Dispose()
    {
        if (_root.IsDestroyed) return;
        _queue.Dispose();
        _root.DestroyNow();
        _pools.Clear();
    }

    private Pool PoolOf(FxBehavior prefab)
    {
        if (!_pools.TryGetValue(prefab.InstanceId, out var pool)) _pools.Add(prefab.InstanceId, pool = new Pool());
        return pool;
    }

    private FxBehavior Create(FxBehavior prefab, Pool pool)
    {
        var copy = prefab.SceneObject.Instantiate(_workbench.Transform);
        copy.Active = false;
        copy.Transform.SetParent(_root.Transform, false);
        var instance = (FxBehavior)copy.GetComponent(prefab.GetType())!;
        instance.PrefabId = prefab.InstanceId;
        pool.Count++;
        return instance;
    }

    private sealed class Pool
    {
        public readonly Stack<FxBehavior> InactiveObjects = [];

        /// <summary>Copies that were ever made.</summary>
        public int Count;
    }
}
