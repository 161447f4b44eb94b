namespace Velockets.Pools;

/// <summary>The free arrays of one size class, under a lock of their own.</summary>
public sealed class ArrayPoolBucket<T>(int bufferLength, int numberOfBuffers)
{
    private readonly Lock _syncObj = new();
    private T[]?[] _buffers = new T[]?[numberOfBuffers];
    private int _length;

    /// <summary>Fills the span with free arrays, and with new ones where there are too few.</summary>
    public void Rent(Span<T[]> arrays)
    {
        int found;
        lock (_syncObj)
        {
            found = Math.Min(arrays.Length, _length);
            _length -= found;
            var free = _buffers.AsSpan(_length, found);
            free.CopyTo(arrays!);
            free.Clear();
        }

        foreach (ref var array in arrays[found..]) array = new T[bufferLength];
    }

    public void Return(ReadOnlySpan<T[]> arrays)
    {
        foreach (var array in arrays)
        {
            if (array.Length != bufferLength) throw new ArgumentException("BufferNotFromPool", nameof(array));
        }

        lock (_syncObj)
        {
            while (_length + arrays.Length > _buffers.Length) Array.Resize(ref _buffers, _buffers.Length * 2);

            arrays.CopyTo(_buffers.AsSpan(_length)!);
            _length += arrays.Length;
        }
    }
}
