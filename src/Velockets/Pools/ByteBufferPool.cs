namespace Velockets.Pools;

/// <summary>Reuses buffers: what a running program takes.</summary>
public sealed class ByteBufferPool : BufferPoolBase
{
    private readonly ArrayPool<byte> _subPool = new();

    [ThreadStatic]
    private static Stash? _stash;

    public override byte[] Get(int minLen)
    {
        var index = Utilities.SelectBucketIndex(minLen);
        return minLen > 0 && index < Stash.Classes && StashOfThread() is { } stash
            ? stash.Get(index, _subPool)
            : _subPool.Rent(minLen);
    }

    public override void Put(byte[] buffer)
    {
        var index = Utilities.SelectBucketIndex(buffer.Length);
        if (index < Stash.Classes && buffer.Length == Utilities.GetMaxSizeForBucket(index) && StashOfThread() is { } stash)
            stash.Put(index, buffer, _subPool);
        else _subPool.Return(buffer);
    }

    /// <summary>None on a thread that began with another pool: a program has one, and only tests have more.</summary>
    private Stash? StashOfThread()
    {
        _stash ??= new Stash(this);
        return _stash.Owner == this ? _stash : null;
    }

    /// <summary>
    /// A few buffers of datagram size that a thread has at hand. One thread takes buffers that another returns, so that without it
    /// both would meet at the pool's locks for every datagram.
    /// </summary>
    private sealed class Stash(ByteBufferPool owner)
    {
        public const int Classes = 8;

        private const int Size = 64;

        /// <summary>So many buffers later one is asked for.</summary>
        private const int Ahead = 4;

        private readonly byte[][][] _buffers = [.. Enumerable.Range(0, Classes).Select(_ => new byte[Size][])];
        private readonly int[] _counts = new int[Classes];

        public ByteBufferPool Owner => owner;

        public byte[] Get(int index, ArrayPool<byte> pool)
        {
            var buffers = _buffers[index];
            ref var count = ref _counts[index];
            if (count == 0)
            {
                count = Size / 2;
                pool.Rent(index, buffers.AsSpan(0, count));
            }

            Utilities.Prefetch(buffers[Math.Max(0, count - Ahead)]);
            return buffers[--count];
        }

        public void Put(int index, byte[] buffer, ArrayPool<byte> pool)
        {
            var buffers = _buffers[index];
            ref var count = ref _counts[index];
            if (count == Size)
            {
                count = Size / 2;
                pool.Return(index, buffers.AsSpan(count));
            }

            buffers[count++] = buffer;
        }
    }
}
