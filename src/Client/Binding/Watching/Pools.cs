using Engine;
using Tharn.Common.Logger;

namespace ReactiveBindings;

/// <summary>
/// For view models that come and go by the hundred: hands out the dispatchers of those that ended. The game itself makes its own anew.
/// </summary>
public sealed class DispatchersPool
{
    [ThreadStatic]
    private static DispatchersPool? _shared;

    private readonly Stack<Dispatcher> _freeDispatchers = [];

    /// <summary>Each thread has its own, as dispatchers belong to one.</summary>
    public static DispatchersPool Shared => _shared ??= new DispatchersPool();

    public Dispatcher Retain() => _freeDispatchers.TryPop(out var dispatcher) ? dispatcher : new Dispatcher();

    /// <param name="context">Whose it was, for the log.</param>
    public void Release(Dispatcher? dispatcher, EngineObject? context)
    {
        if (dispatcher is null)
        {
            Log.Error("Returned dispatcher is null");
            return;
        }

        dispatcher.Release(context);
        // One whose round still runs would refuse its next owner.
        if (!dispatcher.IsBusy) _freeDispatchers.Push(dispatcher);
    }
}

/// <summary>
/// For the arrays of such view models: hands out empty ones of exactly the wanted length. The game itself makes its own anew.
/// </summary>
public sealed class ArrayPools<T>
{
    [ThreadStatic]
    private static ArrayPools<T>? _shared;

    private readonly Dictionary<int, Queue<T[]>> _poolsByLength = [];

    public static ArrayPools<T> Shared => _shared ??= new ArrayPools<T>();

    public static T[] EmptyArray { get; } = [];

    /// <summary>The one that was released longest ago comes first.</summary>
    public T[] Retain(int length) => length == 0 ? EmptyArray
        : _poolsByLength.TryGetValue(length, out var pool) && pool.TryDequeue(out var array) ? array : new T[length];

    public void Release(T[] array)
    {
        if (array.Length == 0) return;
        Array.Clear(array);
        if (!_poolsByLength.TryGetValue(array.Length, out var pool)) _poolsByLength[array.Length] = pool = [];
        pool.Enqueue(array);
    }
}
