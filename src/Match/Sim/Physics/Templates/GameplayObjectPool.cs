/*
 * Reuses scene objects so that a rebuild every tick need not instantiate or toggle them again. The
 * expected round is FreeAllObjects, then GetObject for each object needed, then
 * DeactivateFreeObjects to hide the rest. GameplayObjectPoolCollection keeps one pool for each id
 * in an IntMap and runs the round over all of them, while InvalidPool takes the place of a pool
 * whose template failed to load.
 */
using Engine;
using Tharn.Common.Logger;
using Tharn.Sim.Physics.Objects;

namespace Tharn.Sim.Physics;

/// <summary>
/// Objects of one template that are handed out anew every tick. An object that is needed again goes from hand to hand without
/// being hidden in between.
/// </summary>
public interface IGameplayObjectPool<out T> : IDisposable where T : GameplayObject
{
    /// <summary>A cleared object; null when there is no template.</summary>
    T? GetObject();

    /// <summary>One more hidden object, or null when it has so many already.</summary>
    T? AddSpare(int total);

    /// <summary>Hides what was freed and not taken again.</summary>
    void DeactivateFreeObjects();

    void FreeAllObjects();
}

/// <summary>
/// An object is in exactly one of three stacks: taken, free but still active, or inactive. If 3 are
/// taken, all are freed and 2 are asked for again, those 2 never leave the scene and
/// DeactivateFreeObjects hides the third.
/// </summary>
public sealed class GameplayObjectPool<T>(SceneObject prefab, int initialCapacity, Scene scene, Action<T>? created = null)
    : IGameplayObjectPool<T>
    where T : GameplayObject
{
    private readonly Stack<T> _takenObjects = new(initialCapacity);
    private readonly Stack<T> _freeObjects = new(initialCapacity);
    private readonly Stack<T> _inactiveObjects = new(initialCapacity);

    public T? GetObject()
    {
        // Freed objects come first because they are still active; only an inactive one has to be
        // switched on, and a new one is the last resort.
        if (!_freeObjects.TryPop(out var taken))
        {
            if (_inactiveObjects.TryPop(out taken)) taken.SceneObject.Active = true;
            else taken = Create();
        }

        _takenObjects.Push(taken);
        taken.IsTaken = true;
        // Runs at each handing out, so nothing from the previous use remains, whereas the created
        // callback runs once in an object's life.
        taken.Clear();
        return taken;
    }

    public T? AddSpare(int total)
    {
        // The total covers all three stacks: with 1 taken, 2 inactive and a total of 4, one spare
        // is made and the next call returns null.
        if (_takenObjects.Count + _freeObjects.Count + _inactiveObjects.Count >= total) return null;
        var spare = Create();
        spare.SceneObject.Active = false;
        _inactiveObjects.Push(spare);
        return spare;
    }

    public void FreeAllObjects()
    {
        while (_takenObjects.TryPop(out var freed))
        {
            // The object stays active here; only its mark and its stack change.
            freed.IsTaken = false;
            _freeObjects.Push(freed);
        }
    }

    public void DeactivateFreeObjects()
    {
        while (_freeObjects.TryPop(out var unused))
        {
            unused.SceneObject.Active = false;
            _inactiveObjects.Push(unused);
        }
    }

    public void Dispose()
    {
        // Moves everything through the free stack to the inactive one, so that a single loop can
        // destroy it all.
        FreeAllObjects();
        DeactivateFreeObjects();
        while (_inactiveObjects.TryPop(out var ended)) ended.SceneObject.DestroyNow();
    }

    private T Create()
    {
        var copy = prefab.Instantiate(scene);
        copy.Name = prefab.Name + " (clone)";
        copy.Active = true;
        var component = copy.GetComponent<T>();
        if (component is null)
        {
            // The copy is already in the scene, so it must go before the throw or it would stay
            // there without an owner.
            copy.DestroyNow();
            throw new InvalidOperationException($"The template \"{prefab.Name}\" has no {typeof(T).Name} on its root.");
        }

        created?.Invoke(component);
        return component;
    }
}

/// <summary>Stands for an id whose template could not be had.</summary>
public sealed class InvalidPool<T> : IGameplayObjectPool<T> where T : GameplayObject
{
    public T? GetObject() => null;

    public T? AddSpare(int total) => null;

    public void DeactivateFreeObjects()
    {
    }

    public void FreeAllObjects()
    {
    }

    public void Dispose()
    {
    }
}

/// <summary>A pool for each id, made when the id is first asked for.</summary>
public sealed class GameplayObjectPoolCollection<T>(
    Func<int, SceneObject> prefabFactory, int initialPoolCount, int initialPoolCapacity, Scene scene, Action<T>? created = null)
    : IDisposable
    where T : GameplayObject
{
    private readonly IntMap<IGameplayObjectPool<T>> _idToPoolMap = new(initialPoolCount);
    private readonly List<IGameplayObjectPool<T>> _pools = new(initialPoolCount);

    public IGameplayObjectPool<T> GetPool(int id)
    {
        if (_idToPoolMap.Get(id) is { } known) return known;

        IGameplayObjectPool<T> pool;
        try
        {
            pool = new GameplayObjectPool<T>(prefabFactory(id), initialPoolCapacity, scene, created);
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
            // The failure is remembered as a pool that gives null, so later requests for this id
            // neither load nor log again.
            pool = new InvalidPool<T>();
        }

        _idToPoolMap.Add(pool, id);
        _pools.Add(pool);
        return pool;
    }

    public void DeactivateFreeObjects()
    {
        foreach (var pool in _pools) pool.DeactivateFreeObjects();
    }

    public void FreeAllObjects()
    {
        foreach (var pool in _pools) pool.FreeAllObjects();
    }

    public void Dispose()
    {
        foreach (var pool in _pools) pool.Dispose();

        _pools.Clear();
        _idToPoolMap.Clear();
    }
}

/// <summary>Items by small ids that are not negative, without hashing.</summary>
public sealed class IntMap<T>(int initialCapacity) where T : class
{
    private T?[] _items = new T?[initialCapacity];

    /// <summary>
    /// The cast turns a negative id into a huge number, so one comparison rejects both ends of the
    /// range.
    /// </summary>
    public T? Get(int id) => (uint)id < (uint)_items.Length ? _items[id] : null;

    public void Add(T item, int id)
    {
        EnsureSize(id + 1);
        _items[id] = item;
    }

    public void Clear() => Array.Clear(_items);

    public void EnsureSize(int desiredCount)
    {
        // Grows even when the count equals the length. From length 4, id 3 asks for 4 and gets 8
        // slots; id 9 asks for 10 and gets 15.
        if (desiredCount >= _items.Length) Array.Resize(ref _items, Math.Max(2 * _items.Length, (int)(desiredCount * 1.5f)));
    }
}
