namespace Engine.Navigation;

/// <summary>
/// What one path search needs, kept for the next one on the thread: the cells reached so far, and a heap of those to go on from.
/// </summary>
internal sealed class SearchBuffers
{
    /// <summary>
    /// The rest of the way counts a little more than it is long. Of the many equally short ways across open ground the search then
    /// follows one instead of all.
    /// </summary>
    private const float Eagerness = 1.15f;

    private readonly List<int> _trace = [];

    /// <summary>Cost and parent hold for cells whose stamp is at least the search's; one more means that the cell is done.</summary>
    private Entry[] _entries = [];
    private int _stamp;

    /// <summary>Expected length of the whole way in the upper half (positive floats sort like integers), the cell in the lower.</summary>
    private ulong[] _heap = new ulong[8192];
    private int _heapCount;

    public void Begin(int cellCount)
    {
        if (_entries.Length < cellCount || _stamp > int.MaxValue - 4)
        {
            _entries = new Entry[cellCount];
            _stamp = 0;
        }

        _stamp += 2;
        _heapCount = 0;
    }

    public bool IsBetter(int cell, float cost)
    {
        ref readonly var entry = ref _entries[cell];
        return entry.Stamp < _stamp || (entry.Stamp == _stamp && cost < entry.Cost);
    }

    public void Reach(int cell, int parent, float cost, float rest)
    {
        _entries[cell] = new Entry(_stamp, parent, cost);
        Push(((ulong)BitConverter.SingleToUInt32Bits(cost + rest * Eagerness) << 32) | (uint)cell);
    }

    public bool TryTake(out int cell, out float cost)
    {
        while (_heapCount > 0)
        {
            cell = (int)(uint)Pop();
            ref var entry = ref _entries[cell];
            if (entry.Stamp == _stamp)
            {
                cost = entry.Cost;
                entry = entry with { Stamp = _stamp + 1 };
                return true;
            }
        }

        (cell, cost) = (-1, 0f);
        return false;
    }

    /// <summary>The cells from the start of the search to a reached one.</summary>
    public List<int> Trace(int end)
    {
        _trace.Clear();
        for (var cell = end; cell >= 0; cell = _entries[cell].Parent) _trace.Add(cell);

        _trace.Reverse();
        return _trace;
    }

    private void Push(ulong key)
    {
        if (_heapCount == _heap.Length) Array.Resize(ref _heap, _heapCount * 2);

        var at = _heapCount++;
        while (at > 0)
        {
            var parent = (at - 1) >> 2;
            if (_heap[parent] <= key) break;

            _heap[at] = _heap[parent];
            at = parent;
        }

        _heap[at] = key;
    }

    private ulong Pop()
    {
        var top = _heap[0];
        var key = _heap[--_heapCount];
        var at = 0;
        while (true)
        {
            var first = at * 4 + 1;
            if (first >= _heapCount) break;

            var least = first;
            for (var child = first + 1; child < Math.Min(first + 4, _heapCount); child++)
                least = _heap[child] < _heap[least] ? child : least;

            if (_heap[least] >= key) break;

            _heap[at] = _heap[least];
            at = least;
        }

        _heap[at] = key;
        return top;
    }

    private readonly record struct Entry(int Stamp, int Parent, float Cost);
}
