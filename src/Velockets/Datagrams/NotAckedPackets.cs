using Velockets.Pools;

namespace Velockets;

/// <summary>A reliable datagram as it was sent, kept until its peer acknowledges it.</summary>
internal struct NotAckedPacket
{
    public byte[] Buffer;
    public int Length;

    public int FirstSendTicks;

    /// <summary>When it was last sent.</summary>
    public int SendTicks;

    /// <summary>Its place among all that was sent, counted again each time it is.</summary>
    public long Order;
    public ushort SeqNum;
    public int Repeats;
}

/// <summary>
/// The reliable datagrams that one peer has not acknowledged, in the order in which they were last sent, and each found at once
/// by its sequence number: a busy peer has thousands on their way.
/// </summary>
internal sealed class NotAckedPackets
{
    private const int None = -1;
    private const int SmallestCapacity = 16;
    private const int KeptCapacity = 256;

    private Slot[] _slots = [];

    /// <summary>First slot of each chain of numbers that share their low bits.</summary>
    private int[] _chains = [];
    private int _first = None;
    private int _last = None;
    private int _free = None;
    private long _nextOrder;

    public int Count { get; private set; }

    public void Add(in NotAckedPacket packet)
    {
        if (_free == None) Grow();

        var index = _free;
        ref var slot = ref _slots[index];
        _free = slot.Next;

        slot.Packet = packet;
        slot.Packet.Order = _nextOrder++;
        ref var chain = ref ChainOf(packet.SeqNum);
        slot.Chained = chain;
        chain = index;
        Append(index);
        Count++;
    }

    public bool Contains(ushort seqNum)
    {
        if (Count == 0) return false;

        var index = ChainOf(seqNum);
        while (index != None && _slots[index].Packet.SeqNum != seqNum) index = _slots[index].Chained;

        return index != None;
    }

    /// <summary>Forgets the datagram with this number and hands it back.</summary>
    public bool TryRemove(ushort seqNum, out NotAckedPacket packet)
    {
        packet = default;
        if (Count == 0) return false;

        ref var link = ref ChainOf(seqNum);
        while (link != None)
        {
            var index = link;
            ref var slot = ref _slots[index];
            if (slot.Packet.SeqNum == seqNum)
            {
                packet = slot.Packet;
                link = slot.Chained;
                Unlink(index);
                slot.Packet = default;
                slot.Next = _free;
                _free = index;
                Count--;
                return true;
            }

            link = ref slot.Chained;
        }

        return false;
    }

    /// <summary>The datagram that was sent longest ago.</summary>
    public bool TryPeek(out NotAckedPacket packet)
    {
        packet = _first == None ? default : _slots[_first].Packet;
        return _first != None;
    }

    /// <summary>Notes that the datagram that was sent longest ago has just been sent again.</summary>
    public void Renew(int now)
    {
        var index = _first;
        ref var packet = ref _slots[index].Packet;
        packet.SendTicks = now;
        packet.Order = _nextOrder++;
        packet.Repeats++;
        Unlink(index);
        Append(index);
    }

    /// <summary>Forgets all and hands their buffers back.</summary>
    public void Clear(BufferPoolBase buffersPool)
    {
        for (; _first != None; _first = _slots[_first].Next) buffersPool.Put(_slots[_first].Packet.Buffer);

        if (Count == 0) return;

        if (_slots.Length > KeptCapacity)
        {
            _slots = [];
            _chains = [];
        }

        _last = _free = None;
        Count = 0;
        Array.Fill(_chains, None);
        LinkFree(0);
    }

    private ref int ChainOf(ushort seqNum) => ref _chains[seqNum & (_chains.Length - 1)];

    private void Append(int index)
    {
        ref var slot = ref _slots[index];
        slot.Previous = _last;
        slot.Next = None;
        if (_last == None) _first = index;
        else _slots[_last].Next = index;

        _last = index;
    }

    private void Unlink(int index)
    {
        ref var slot = ref _slots[index];
        if (slot.Previous == None) _first = slot.Next;
        else _slots[slot.Previous].Next = slot.Next;

        if (slot.Next == None) _last = slot.Previous;
        else _slots[slot.Next].Previous = slot.Previous;
    }

    private void Grow()
    {
        var used = _slots.Length;
        Array.Resize(ref _slots, Math.Max(SmallestCapacity, used * 2));
        _chains = new int[_slots.Length];
        Array.Fill(_chains, None);
        for (var i = 0; i < used; i++)
        {
            ref var chain = ref ChainOf(_slots[i].Packet.SeqNum);
            _slots[i].Chained = chain;
            chain = i;
        }

        LinkFree(used);
    }

    private void LinkFree(int from)
    {
        for (var i = _slots.Length - 1; i >= from; i--)
        {
            _slots[i] = new Slot { Next = _free };
            _free = i;
        }
    }

    private struct Slot
    {
        public NotAckedPacket Packet;
        public int Previous;
        public int Next;
        public int Chained;
    }
}
