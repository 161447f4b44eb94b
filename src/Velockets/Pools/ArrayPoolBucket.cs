namespace Velockets.Pools;

/// <summary>The free arrays of one size class, under a lock of their own.</summary>
public sealed class ArrayPoolBucket<T>(int bufferLength, int numberOfBuffers)
{
    private readonly Lock _syncObj = new();
    private T[]?[] _buffers = new T[]?[numberOfBuffers];
    private int _length;

    public T[] Rent()
    {
        lock (_syncObj)
        {
            if (_length > 0)
            {
                var free = _buffers[--_length]!;
                _buffers[_length] = null;
                return free;
            }
        }

        return new T[bufferLength];
    }

    public void Return(T[] array)
    {
        if (array.Length != bufferLength)
        {
            throw new ArgumentException("BufferNotFromPool", nameof(array));
        }

        lock (_syncObj)
        {
            if (_length == _buffers.Length)
            {
                Array.Resize(ref _buffers, _length * 2);
            }

            _buffers[_length++] = array;
        }
    }
}
