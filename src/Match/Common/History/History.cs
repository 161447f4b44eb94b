using System.Collections;

namespace Tharn.Common.History;

/// <summary>
/// A ring of values by tick. An entry does not know its tick: who asks for a tick that was overwritten gets the newer one of the
/// same slot. It is walked in the order of the slots, not of the ticks.
/// </summary>
public sealed class History<T> : IHistory<T>, IEnumerable<T>
{
    private readonly T[] _history;

    public History(int size)
        : this(size >= 1 ? new T[size] : throw new ArgumentException("Size can't be less than 1"))
    {
    }

    /// <summary>Takes over the array with what it holds.</summary>
    public History(T[] array) => _history = array;

    public IReadOnlyList<T> Array => _history;

    public int Size => _history.Length;

    public int MinLeftElementIndex => Math.Max(0, LastTick - Size + 1);

    public int LastTick { get; private set; }

    public T Get(int tick)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(tick);
        return _history[tick % Size];
    }

    /// <summary>Ignores a tick that is older than the ring holds.</summary>
    public void Put(T element, int tick)
    {
        if (tick >= MinLeftElementIndex)
        {
            _history[tick % Size] = element;
            LastTick = Math.Max(LastTick, tick);
        }
    }

    public void ForgetAfter(int tick) => LastTick = Math.Min(LastTick, tick);

    /// <summary>Forgets the values; the last tick stays.</summary>
    public void Clear() => System.Array.Clear(_history);

    public IEnumerator<T> GetEnumerator() => ((IEnumerable<T>)_history).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
