using System.Net;
using System.Runtime.InteropServices;
using Velockets.Pools;

namespace Velockets;

/// <summary>What became of a fragment that arrived.</summary>
internal enum FragmentResult
{
    /// <summary>No room for another unfinished message: the fragment must come again.</summary>
    Refused,

    /// <summary>Already there; the datagram's buffer is free.</summary>
    Known,

    /// <summary>Kept, buffer included.</summary>
    Held,

    /// <summary>Kept, and the message is whole.</summary>
    Completed,
}

/// <summary>
/// One side's view of a session with one peer: its numbers, what it still has to acknowledge, what it sent and nobody
/// acknowledged, and the messages that arrive in fragments. Used by the thread that drives the session socket.
/// </summary>
internal sealed class SequenceState : IPoolable
{
    private const int MaxFinishedFragIds = 32;

    /// <summary>Unfinished messages per peer. More must wait: they are sent again.</summary>
    public const int MaxReassemblies = 8;

    /// <summary>Milliseconds that a datagram may come later than its neighbours before it counts as lost.</summary>
    private const int Patience = 20;
    private const int MaxEarlyRepeats = 4;

    /// <summary>
    /// For each datagram so many more may be sent again before their time-out: more than a line needs that loses every third. All of a peer
    /// share them, since one that has to wait would hold up those behind it.
    /// </summary>
    private const int QuickRepeats = 2;
    private const int FirstQuickRepeats = 64;

    /// <summary>Who has not confirmed a datagram after so many repeats and milliseconds, and is alive, does not want to.</summary>
    private const int MaxRepeats = 12;
    private const int MaxDeafness = 30000;

    /// <summary>Milliseconds. Much later the peer may have used the numbers anew.</summary>
    private const int RepeatAcksWithin = 50;

    /// <summary>So many datagrams with acknowledgements follow the last sign of a bad line.</summary>
    private const int CautiousAcks = 1000;

    /// <summary>
    /// After so many milliseconds of silence the peer may be more than half of the counter ahead, and what is new would look old.
    /// </summary>
    private const int ForgetReceivedAfter = 3000;
    private const int OrderWindow = 32000;
    private const int SeqNumCount = 65536;

    private readonly NotAckedPackets _notAcked = new();
    private readonly List<FragmentedPacket> _frags = [];
    private readonly List<ushort> _ackQueue = [];
    private readonly List<ushort> _lastAcks = [];
    private readonly ReceivedNumbers _received = new();

    /// <summary>Messages put together or given up lately: their late fragments would otherwise start a message that never ends.</summary>
    private readonly ushort[] _finishedFragIds = new ushort[MaxFinishedFragIds];

    private BufferPoolBase _buffersPool = null!;
    private Pool<FragmentedPacket> _fragPacketsPool = null!;
    private Pool<PacketHeader> _headersPool = null!;

    private int _lastReceivedSeqNum = -1;
    private int _lastAckTime;
    private int _cautiousAcks;
    private int _finishedCount;
    private long _newestAcked = -1;

    /// <summary>Mean time from sending to acknowledgement, or -1 before the first.</summary>
    private int _roundTrip = -1;
    private int _quickRepeats = FirstQuickRepeats;
    private bool _connected;
    private ushort _nextSeqNum;
    private ushort _nextFragId;

    public SequenceState()
    {
        WaitingNode = new LinkedListNode<SequenceState>(this);
    }

    public IPEndPoint EndPoint { get; private set; } = null!;

    /// <summary>When the peer was last heard, or the state made.</summary>
    public int LastActive { get; private set; }

    public ushort SessionId { get; set; }

    public bool IsConnected => SessionId != PacketHeader.EmptySessionId;

    /// <summary>Datagrams under the peer's address that belonged to no session of it.</summary>
    public int WrongIds { get; set; }

    /// <summary>This side has ended the session and sends nothing more.</summary>
    public bool DisconnectRequestSent { get; set; }

    /// <summary>Place among the sessions that are not in use yet, and make way for others.</summary>
    public LinkedListNode<SequenceState> WaitingNode { get; }

    /// <summary>The peer never confirms some of what it gets.</summary>
    public bool IsDeaf { get; private set; }

    public int NotAckedCount => _notAcked.Count;

    public int AckCount => _ackQueue.Count;

    /// <summary>Bytes that acknowledgements take in the next datagram.</summary>
    public int AckLoad => 2 * Math.Min(_ackQueue.Count, PacketHeader.MaxAcks);

    public int FullAckLoad => 2 * _ackQueue.Count;

    /// <summary>Fragments kept for unfinished messages.</summary>
    public int HeldFragments { get; private set; }

    public void Init(
        BufferPoolBase buffersPool,
        Pool<FragmentedPacket> fragPacketsPool,
        Pool<PacketHeader> headersPool,
        IPEndPoint endPoint,
        ushort sessionId,
        int now)
    {
        _buffersPool = buffersPool;
        _fragPacketsPool = fragPacketsPool;
        _headersPool = headersPool;
        EndPoint = endPoint;
        SessionId = sessionId;
        LastActive = now;
    }

    /// <summary>True once, as soon as there is a session: time for the connect event.</summary>
    public bool CheckConnected()
    {
        if (_connected || !IsConnected) return false;

        return _connected = true;
    }

    /// <summary>The next number that no unacknowledged datagram still uses: an acknowledgement must mean one datagram.</summary>
    public ushort NextSeqNum()
    {
        while (_notAcked.Contains(_nextSeqNum)) _nextSeqNum++;

        return _nextSeqNum++;
    }

    public ushort NextFragId() => _nextFragId++;

    public void EnqueueAck(ushort seqNum) => _ackQueue.Add(seqNum);

    public void AddAcks(PacketHeader header)
    {
        var count = Math.Min(_ackQueue.Count, PacketHeader.MaxAcks);
        if (count > 0)
        {
            header.AddAcks(CollectionsMarshal.AsSpan(_ackQueue)[..count]);
            _ackQueue.RemoveRange(0, count);
        }
    }

    public void AddNotAcked(byte[] buffer, int length, ushort seqNum, int now)
    {
        _notAcked.Add(new NotAckedPacket { Buffer = buffer, Length = length, SeqNum = seqNum, FirstSendTicks = now, SendTicks = now });
        _quickRepeats += QuickRepeats;
    }

    public void ReceiveAck(List<ushort> acks, int now)
    {
        foreach (var seqNum in CollectionsMarshal.AsSpan(acks))
        {
            if (_notAcked.TryRemove(seqNum, out var packet))
            {
                _buffersPool.Put(packet.Buffer);
                _newestAcked = Math.Max(_newestAcked, packet.Order);
                if (packet.Repeats == 0)
                {
                    var roundTrip = unchecked(now - packet.SendTicks);
                    _roundTrip = _roundTrip < 0 ? roundTrip : _roundTrip + ((roundTrip - _roundTrip) / 8);
                }
            }
        }
    }

    /// <summary>
    /// How long until the datagram that was sent longest ago must be sent again. It need not wait for the whole time-out when
    /// the peer has acknowledged a later one and had time for this one, too: then it is lost. The last of several has none behind
    /// it: it gets early tries, each after twice the time of the one before.
    /// </summary>
    public int UntilResend(int now, int ackTimeout)
    {
        if (!_notAcked.TryPeek(out var packet)) return ackTimeout;

        var limit = ackTimeout;
        if (_roundTrip >= 0)
        {
            if (packet.Order < _newestAcked) limit = _quickRepeats > 0 ? Math.Min(limit, (2 * _roundTrip) + Patience) : limit;
            else if (packet.Repeats < MaxEarlyRepeats) limit = Math.Min(limit, ((3 * _roundTrip) + (3 * Patience)) << packet.Repeats);
        }

        return limit - unchecked(now - packet.SendTicks);
    }

    /// <summary>The peer is alive.</summary>
    public void Hear(int now)
    {
        if (SmartSock.TimeDelta(LastActive, now) > ForgetReceivedAfter) _received.Clear();

        LastActive = now;
    }

    public void RegisterIncoming(ushort seqNum)
    {
        _lastReceivedSeqNum = seqNum;
        _received.Add(seqNum);
    }

    /// <summary>Whether the datagram of that number has come before. If so, or if it comes late, the line loses some.</summary>
    public bool IsDuplicate(ushort seqNum)
    {
        var isKnown = _received.Contains(seqNum);
        if (isKnown || !IsInOrder(seqNum)) _cautiousAcks = CautiousAcks;

        return isKnown;
    }

    /// <summary>Whether the number is ahead of the one registered last, the wrap at 65536 considered.</summary>
    public bool IsInOrder(ushort seqNum)
    {
        if (_lastReceivedSeqNum < 0) return true;

        var distance = seqNum - _lastReceivedSeqNum;
        if (distance < -OrderWindow)
        {
            distance += SeqNumCount;
            return distance > 0;
        }

        return distance is > 0 and <= OrderWindow;
    }

    public FragmentResult AddFragment(in FragmentBuffer fragment, PacketHeader header, int now)
    {
        if (_finishedFragIds.AsSpan(0, Math.Min(_finishedCount, _finishedFragIds.Length)).Contains(header.FragId))
            return FragmentResult.Known;

        var message = GetFragmentedPacket(header);
        if (message == null) return FragmentResult.Refused;

        message.LastActive = now;
        if (message.Contains(header.FragNum)) return FragmentResult.Known;

        message.Add(header.FragNum, fragment);
        HeldFragments++;
        return message.IsFull ? FragmentResult.Completed : FragmentResult.Held;
    }

    /// <summary>Joins the message whose last fragment has just arrived.</summary>
    public ReceivedSmartPacket Combine(PacketHeader header)
    {
        var index = FindFragmentedPacket(header);
        var whole = _frags[index].Combine(EndPoint, _buffersPool);
        Drop(index);
        Finish(header.FragId);
        return whole;
    }

    /// <summary>
    /// Sends again what nobody acknowledged in time and drops messages that never became whole.
    /// Returns how long nothing more can fall due.
    /// </summary>
    public int Tick(Outbox outbox, int now, int ackTimeout, int fragmentTimeout)
    {
        int idle;
        while ((idle = UntilResend(now, ackTimeout)) < 0)
        {
            _notAcked.TryPeek(out var packet);
            outbox.Add(EndPoint, packet.Buffer, packet.Length, putBufferToPool: false);
            _notAcked.Renew(now);
            if (packet.Order < _newestAcked && _quickRepeats > 0) _quickRepeats--;
            IsDeaf |= packet.Repeats >= MaxRepeats && unchecked(now - packet.FirstSendTicks) > MaxDeafness;
        }

        for (var i = _frags.Count - 1; i >= 0; i--)
        {
            var age = SmartSock.TimeDelta(_frags[i].LastActive, now);
            if (age > fragmentTimeout) Drop(i);
            else idle = Math.Min(idle, fragmentTimeout - age);
        }

        return idle;
    }

    /// <summary>
    /// Sends the acknowledgements that found no data to ride on. On a line that has lost some lately those of the last time go once more:
    /// else one lost datagram would let the peer send all that it stood for again.
    /// </summary>
    public void FlushAcks(Outbox outbox, int now)
    {
        if (_ackQueue.Count == 0) return;

        if (_cautiousAcks > 0)
        {
            _cautiousAcks--;
            var count = _ackQueue.Count;
            if (unchecked(now - _lastAckTime) <= RepeatAcksWithin) _ackQueue.AddRange(_lastAcks);

            _lastAcks.Clear();
            _lastAcks.AddRange(CollectionsMarshal.AsSpan(_ackQueue)[..count]);
            _lastAckTime = now;
        }

        while (_ackQueue.Count > 0)
        {
            var header = _headersPool.Get();
            AddAcks(header);
            header.SetSessionId(SessionId);
            var length = header.HeaderLength;
            header.Length = (ushort)length;
            var buffer = _buffersPool.Get(length);
            header.WriteTo(buffer, 0);
            _headersPool.Put(header);
            outbox.Add(EndPoint, buffer, length, putBufferToPool: true);
        }
    }

    public void Strip()
    {
        _notAcked.Clear(_buffersPool);
        for (var i = _frags.Count - 1; i >= 0; i--) Drop(i);

        _ackQueue.Clear();
        _lastAcks.Clear();
        _cautiousAcks = 0;
        _connected = false;
        _nextSeqNum = 0;
        _nextFragId = 0;
        _lastReceivedSeqNum = -1;
        _received.Clear();
        _finishedCount = 0;
        _newestAcked = -1;
        _roundTrip = -1;
        _quickRepeats = FirstQuickRepeats;
        DisconnectRequestSent = IsDeaf = false;
        WrongIds = 0;
        SessionId = PacketHeader.EmptySessionId;
    }

    private FragmentedPacket? GetFragmentedPacket(PacketHeader header)
    {
        var index = FindFragmentedPacket(header);
        if (index >= 0) return _frags[index];

        if (_frags.Count == MaxReassemblies && !TryGiveUpOldest()) return null;

        var message = _fragPacketsPool.Get();
        message.IsSentAgain = header.GetNeedAck();
        message.FragId = header.FragId;
        message.FragCount = header.FragCount;
        _frags.Add(message);
        return message;
    }

    /// <summary>What is lost of an unreliable message never comes: it must not keep out those that can still become whole.</summary>
    private bool TryGiveUpOldest()
    {
        var index = _frags.FindIndex(static message => !message.IsSentAgain);
        if (index < 0) return false;

        Finish(_frags[index].FragId);
        Drop(index);
        return true;
    }

    private void Finish(ushort fragId)
    {
        _finishedFragIds[_finishedCount % _finishedFragIds.Length] = fragId;
        _finishedCount = _finishedCount == int.MaxValue ? _finishedFragIds.Length : _finishedCount + 1;
    }

    /// <summary>A fragment that contradicts the others is of another message, and must not spoil theirs.</summary>
    private int FindFragmentedPacket(PacketHeader header)
    {
        for (var i = 0; i < _frags.Count; i++)
        {
            if (_frags[i].FragId == header.FragId && _frags[i].FragCount == header.FragCount) return i;
        }

        return -1;
    }

    private void Drop(int index)
    {
        var message = _frags[index];
        HeldFragments -= message.Held;
        message.ReturnBuffers(_buffersPool);
        _frags.RemoveAt(index);
        _fragPacketsPool.Put(message);
    }
}
