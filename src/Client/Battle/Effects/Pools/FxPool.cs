/*
 * Keeps one stack of hidden copies for each effect template, so that effects are reused instead of
 * instantiated anew. Get stamps a copy with its template's instance id, and Return uses that stamp
 * to find the stack it came from. The base pool takes a copy back at once even when asked to
 * defer; the timed pool leaves it visible in a queue, which ReturnFinishedEffects must keep
 * running.
 */
using Engine;
using Tharn.Common.Logger;

namespace Client.Battle;

/// <summary>Hands out copies of effect templates and takes them back for the next use.</summary>
public interface IFxPool<T>
    where T : FxBehavior
{
    Transform Root { get; }

    /// <summary>An inactive copy.</summary>
    T Get(T prefab);

    /// <summary>
    /// Hides it at once, without the fading time that DeferredReturn may allow. The caller must not
    /// use it afterwards.
    /// </summary>
    void Return(T instance);

    /// <summary>Takes it back when it has played out.</summary>
    void DeferredReturn(T instance);

    /// <summary>Once a frame or tick.</summary>
    void ReturnFinishedEffects();
}

/// <inheritdoc/>
public class FxPool<T> : IFxPool<T>, IDisposable
    where T : FxBehavior
{
    private readonly SceneObject _root;
    /// <summary>
    /// Keyed by the instance id of the template's object, the same number that each copy carries in
    /// PrefabId.
    /// </summary>
    private readonly Dictionary<int, Pool> _pools = new(10);

    public FxPool(string name)
    {
        _root = new SceneObject(name);
        _root.KeepAcrossScenes();
    }

    /// <summary>Called with everything that comes back.</summary>
    public Action<T>? OnReturn { get; set; }

    public Transform Root => _root.Transform;

    public T Get(T prefab)
    {
        var key = prefab.SceneObject.InstanceId;
        if (!_pools.TryGetValue(key, out var pool)) _pools.Add(key, pool = new Pool(prefab));
        var instance = pool.Get(Root);
        instance.PrefabId = key;
        return instance;
    }

    public void Return(T instance)
    {
        // A destroyed copy must not reach the stack. It can happen when the copy hung below a body
        // that was destroyed.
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

        pool.Return(instance);
        // The copy is already hidden and on its stack here, so a handler should only untie it and
        // not keep it.
        OnReturn?.Invoke(instance);
        // Brought home to the root, or it would be destroyed along with whatever it was attached
        // to.
        if (instance.Transform.Parent != Root) instance.Transform.SetParent(Root, false);
    }

    public virtual void DeferredReturn(T instance) => Return(instance);

    public virtual void ReturnFinishedEffects()
    {
    }

    public virtual void Dispose()
    {
        if (_root.IsDestroyed) return;
        _root.DestroyNow();
        _pools.Clear();
    }

    private sealed class Pool(T prefab)
    {
        private readonly Stack<T> _inactiveObjects = new(30);

        public T Get(Transform parent)
        {
            // Copies can be destroyed while they wait, so dead ones are dropped until a living one
            // turns up. With two dead above one alive, two warnings are logged and the third is
            // returned.
            while (_inactiveObjects.TryPop(out var waiting))
            {
                if (!waiting.IsDestroyed) return waiting;
                Log.Warning($"Pooled component '{typeof(T).FullName}' was destroyed in outer scope.");
            }

            var instance = prefab.SceneObject.Instantiate(parent).GetComponent<T>()!;
            // A template may be active; hiding the new copy makes it equal to a reused one, as Get
            // promises.
            instance.SceneObject.Active = false;
            return instance;
        }

        public void Return(T instance)
        {
            instance.SceneObject.Active = false;
            _inactiveObjects.Push(instance);
        }
    }
}

/// <summary>A pool whose effects stay visible for a moment after their end.</summary>
public sealed class TimedDisposeFxPool<T> : FxPool<T>
    where T : TimedDisposeFxBehavior
{
    private readonly DelayedQueue<T> _queue;

    public TimedDisposeFxPool(ITime time, string name)
        : base(name) => _queue = new DelayedQueue<T>(time, Return, 8, 1, 30);

    public override void DeferredReturn(T instance) => _queue.Add(instance, instance.DestroyDelayS);

    public override void ReturnFinishedEffects() => _queue.Update();

    public override void Dispose()
    {
        // The queue goes first because its callback, Return, needs the stacks and the root that
        // the base class tears down.
        _queue.Dispose();
        base.Dispose();
    }
}
