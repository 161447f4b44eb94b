using System.Diagnostics.CodeAnalysis;

namespace Velockets.Pools;

/// <summary>
/// Hands items from any threads to any others, first in, first out. A queue that nobody empties keeps the newest
/// <see cref="SizeLimit"/> items.
/// </summary>
public sealed class ThreadSafeQueue<T>
{
    public const int SizeLimit = 50000;

    private readonly Pool<ArrayNode> _nodesPool = new();
    private readonly Lock _syncRoot = new();

    /// <summary>Wakes threads that wait: one for each call that found one waiting.</summary>
    private readonly SemaphoreSlim _added = new(0);
    private ArrayNode _head;
    private ArrayNode _tail;
    private int _count;

    /// <summary>Threads that wait and that no item has woken yet.</summary>
    private int _waiting;

    public ThreadSafeQueue()
    {
        _head = _tail = _nodesPool.Get();
    }

    public int Count => Volatile.Read(ref _count);

    public void Add(T item) => Add(new ReadOnlySpan<T>(in item));

    /// <summary>Adds items in order, under one lock.</summary>
    public void Add(ReadOnlySpan<T> items)
    {
        int woken;
        lock (_syncRoot)
        {
            AddLast(items);
            while (_count > SizeLimit) RemoveFirst(_count - SizeLimit, default);

            woken = Math.Min(_waiting, items.Length);
            _waiting -= woken;
        }

        if (woken > 0) _added.Release(woken);
    }

    /// <summary>Takes the oldest item and waits for one while there is none.</summary>
    public T Take()
    {
        T? item;
        while (!TryTake(out item)) Wait(Timeout.Infinite);

        return item;
    }

    public bool TryTake([MaybeNullWhen(false)] out T item)
    {
        item = default;
        return TryTake(new Span<T>(ref item!)) > 0;
    }

    /// <summary>Takes as many items as are there and fit, under one lock.</summary>
    public int TryTake(Span<T> items)
    {
        if (Count == 0) return 0;

        lock (_syncRoot)
        {
            var taken = 0;
            while (_count > 0 && taken < items.Length) taken += RemoveFirst(items.Length - taken, items[taken..]);

            return taken;
        }
    }

    /// <summary>Returns as soon as the queue holds an item, or after the given time.</summary>
    public void Wait(int milliseconds)
    {
        lock (_syncRoot)
        {
            if (_count > 0) return;

            _waiting++;
        }

        if (_added.Wait(milliseconds)) return;

        lock (_syncRoot)
        {
            if (_waiting > 0)
            {
                _waiting--;
                return;
            }
        }

        // An item came at the last moment and has woken this thread all the same.
        _added.Wait();
    }

    private void AddLast(ReadOnlySpan<T> items)
    {
        Volatile.Write(ref _count, _count + items.Length);
        while (items.Length > 0)
        {
            if (_tail.Hi == ArrayNode.MaxCount)
            {
                var node = _nodesPool.Get();
                _tail.Next = node;
                _tail = node;
            }

            var fitting = Math.Min(items.Length, ArrayNode.MaxCount - _tail.Hi);
            items[..fitting].CopyTo(_tail.Items.AsSpan(_tail.Hi));
            _tail.Hi += fitting;
            items = items[fitting..];
        }
    }

    /// <summary>Takes up to so many items out of the first node and returns their number. Without room for them they are dropped.</summary>
    private int RemoveFirst(int count, Span<T> room)
    {
        var node = _head;
        count = Math.Min(count, node.Hi - node.Lo);
        var items = node.Items.AsSpan(node.Lo, count);
        if (room.Length > 0) items.CopyTo(room);

        items.Clear();
        node.Lo += count;
        Volatile.Write(ref _count, _count - count);

        if (node.Lo == node.Hi)
        {
            if (node.Next is { } next)
            {
                _head = next;
                _nodesPool.Put(node);
            }
            else
            {
                node.Strip();
            }
        }

        return count;
    }

    private sealed class ArrayNode : IPoolable
    {
        public const int MaxCount = 128;

        public readonly T[] Items = new T[MaxCount];
        public ArrayNode? Next;
        public int Lo;
        public int Hi;

        public void Strip()
        {
            Lo = Hi = 0;
            Next = null;
        }
    }
}
