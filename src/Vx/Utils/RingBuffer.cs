namespace VX.Common.Utils;

/// <summary>A history of fixed length, read from the newest entry back. Recording allocates nothing.</summary>
public sealed class RingBuffer<T>
{
    private readonly Lock _lockObject = new();
    private T[] _data;
    private int _lastItemIndex = -1;
    private bool _isFull;

    public RingBuffer(int capacity)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(capacity, 1);
        _data = new T[capacity];
    }

    public int Count => _isFull ? _data.Length : _lastItemIndex + 1;

    public T this[int index]
    {
        get
        {
            if (index < 0 || index >= Count) throw new ArgumentOutOfRangeException($"index: {index}; buffer size: {Count}");
            var slot = _lastItemIndex - index;
            return _data[slot < 0 ? slot + _data.Length : slot];
        }
    }

    public void Add(T item)
    {
        lock (_lockObject)
        {
            _lastItemIndex++;
            if (_lastItemIndex >= _data.Length)
            {
                _lastItemIndex = 0;
                _isFull = true;
            }

            _data[_lastItemIndex] = item;
        }
    }

    public void Clear()
    {
        lock (_lockObject)
        {
            Array.Clear(_data);
            _isFull = false;
            _lastItemIndex = -1;
        }
    }

    /// <summary>Keeps the newest entries that fit.</summary>
    public void SetCapacity(int capacity)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(capacity, 1);
        lock (_lockObject)
        {
            if (capacity == _data.Length) return;
            var kept = Math.Min(Count, capacity);
            var data = new T[capacity];
            for (var index = 0; index < kept; index++) data[kept - 1 - index] = this[index];
            _data = data;
            _lastItemIndex = kept - 1;
            _isFull = kept == capacity;
        }
    }

    /// <summary>Up to so many entries, newest first from the given one. It throws where they would reach past the oldest.</summary>
    public T[] GetData(int count, int startIndex)
    {
        lock (_lockObject)
        {
            var data = new T[Math.Max(Math.Min(Count, count), 0)];
            FillData(count, data, startIndex);
            return data;
        }
    }

    public void FillData(int count, T[] target, int startIndex)
    {
        lock (_lockObject)
        {
            if (startIndex < 0 || startIndex >= Count) throw new ArgumentOutOfRangeException(nameof(startIndex));
            var length = Math.Min(Math.Min(Count, count), target.Length);
            for (var index = 0; index < length; index++) target[index] = this[startIndex + index];
        }
    }
}
