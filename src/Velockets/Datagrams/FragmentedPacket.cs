using System.Net;
using Velockets.Pools;

namespace Velockets;

/// <summary>The payload of one fragment inside the datagram that brought it.</summary>
internal readonly record struct FragmentBuffer(byte[] Buffer, int Offset, int Length);

/// <summary>A message that arrives in fragments, until the last of them is there.</summary>
internal sealed class FragmentedPacket : IPoolable
{
    /// <summary>More fragments than any message needs; a larger count is not from a peer of ours.</summary>
    public const int MaxFragments = 64;

    private readonly FragmentBuffer[] _buffers = new FragmentBuffer[MaxFragments];

    public ushort FragId { get; set; }

    public int FragCount { get; set; }

    /// <summary>Whether what is lost of it comes again.</summary>
    public bool IsSentAgain { get; set; }

    /// <summary>When the last fragment was added.</summary>
    public int LastActive { get; set; }

    /// <summary>How many fragments are there.</summary>
    public int Held { get; private set; }

    public bool IsFull => Held == FragCount;

    public bool Contains(int fragNum) => _buffers[fragNum].Buffer != null;

    public void Add(int fragNum, in FragmentBuffer fragment)
    {
        _buffers[fragNum] = fragment;
        Held++;
    }

    public ReceivedSmartPacket Combine(IPEndPoint endPoint, BufferPoolBase buffersPool)
    {
        var total = 0;
        for (var i = 0; i < FragCount; i++) total += _buffers[i].Length;

        var whole = buffersPool.Get(total);
        var position = 0;
        for (var i = 0; i < FragCount; i++)
        {
            var (buffer, offset, length) = _buffers[i];
            buffer.AsSpan(offset, length).CopyTo(whole.AsSpan(position));
            position += length;
        }

        return new ReceivedSmartPacket(endPoint, whole, 0, total, InOrder: true);
    }

    public void ReturnBuffers(BufferPoolBase buffersPool)
    {
        for (var i = 0; i < FragCount; i++)
        {
            if (Contains(i))
            {
                buffersPool.Put(_buffers[i].Buffer);
                _buffers[i] = default;
            }
        }

        Held = 0;
    }

    public void Strip()
    {
        Array.Clear(_buffers);
        Held = 0;
    }
}
