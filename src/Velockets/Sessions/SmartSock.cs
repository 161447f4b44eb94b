using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Net.Sockets;
using Velockets.Pools;

namespace Velockets;

/// <summary>
/// Sessions with any number of peers over one datagram socket: handshake, reliable and unreliable messages of up to
/// <see cref="MaxMessageLength"/> bytes, time-outs. One thread at a time calls it, and calls <see cref="Tick"/> regularly.
/// </summary>
/// <remarks>
/// Reliable messages arrive once, but not always in order.
/// Nothing that a stranger sends makes it fail: what is malformed or doesn't belong to a session is dropped.
/// </remarks>
public sealed class SmartSock
{
    public const int DeltaThreshold = 1_000_000_000;

    /// <summary>The longest message that every peer takes, whatever acknowledgements ride along.</summary>
    public const int MaxMessageLength = (FragmentedPacket.MaxFragments * Payload) - (2 * PacketHeader.MaxAcks);

    private const int Payload = 1100;

    /// <summary>Beyond it the peer has stopped to acknowledge, and keeping more would fill the memory.</summary>
    private const int MaxNotAcked = 32768;

    /// <summary>Fragments of unfinished messages that all peers together may keep waiting.</summary>
    private const int MaxHeldFragments = 16384;

    /// <summary>
    /// Beyond it somebody tries all session ids under the peer's address, and a goodbye may be his: then only silence ends the session.
    /// </summary>
    private const int MaxWrongIds = 64;

    /// <summary>Datagrams handled in one call: whoever floods the socket must not keep its owner from anything else.</summary>
    private const int DatagramsPerCall = 8192;

    private readonly Dictionary<IPEndPoint, SequenceState> _seqStates = [];
    private readonly SessionIds _ids = new();
    private readonly SessionLimits _limits = new();
    private readonly SmartReceiverBase _callbacks;
    private readonly BufferPoolBase _buffersPool;
    private readonly Pool<FragmentedPacket> _fragPacketsPool = new();
    private readonly Pool<SequenceState> _seqStatesPool = new();
    private readonly Pool<PacketHeader> _headersPool = new();
    private readonly List<SequenceState> _toDelete = [];

    /// <summary>Peers with acknowledgements that wait for the next tick. One may stand here twice.</summary>
    private readonly List<SequenceState> _owing = [];
    private readonly Outbox _outbox;

    private SequenceState? _connecting;
    private int _lastConnectRequestSend;
    private int _heldFragments;

    /// <summary>Whom the last message came from or went to: the next one is often his, too.</summary>
    private SequenceState? _lastFound;

    private int _lastTick;

    /// <summary>Nothing times out and nothing is due to be sent again before this time.</summary>
    private int _nextSweep;

    public SmartSock(BufferPoolBase buffersPool, SockBase subSock, SmartReceiverBase? callbacks = null)
    {
        _buffersPool = buffersPool;
        SubSock = subSock;
        _callbacks = callbacks ?? new NullSmartReceiver();
        _outbox = new Outbox(subSock);
        _nextSweep = _lastTick = subSock.TickCount;
    }

    /// <summary>A peer that was silent for longer, in milliseconds, is dropped.</summary>
    public int ConnectionTimeout { get; } = 10000;

    /// <summary>A reliable datagram that was not acknowledged for longer is sent again.</summary>
    public int AckTimeout { get; } = 2000;

    /// <summary>Bytes for payload and acknowledgements in one datagram.</summary>
    public int MaxPayload { get; } = Payload;

    /// <summary>An unfinished message whose last fragment is older is dropped.</summary>
    public int FragmentTimeout { get; } = 30000;

    public int ConnectRequestResendPeriod { get; } = 300;

    public SockBase SubSock { get; }

    public IPEndPoint? LocalEndPoint => SubSock.LocalEndPoint;

    public IPEndPoint? RemoteEndPoint => SubSock.RemoteEndPoint;

    public VelocketState State
    {
        get
        {
            if (RemoteEndPoint is not { } remote || !TryFind(remote, out var state)) return VelocketState.NotConnected;

            return state.IsConnected ? VelocketState.Connected : VelocketState.Connecting;
        }
    }

    /// <summary>Sessions that are open or about to.</summary>
    public int PeerCount => _seqStates.Count;

    /// <summary>Whether the last <see cref="Receive"/> stopped because of its limit, with datagrams still waiting.</summary>
    internal bool HasMore { get; private set; }

    /// <summary>The distance between two times of the wrapping clock.</summary>
    public static int TimeDelta(int t1, int t2)
    {
        var difference = unchecked(t1 - t2);
        var distance = unchecked((uint)(difference < 0 ? -difference : difference));
        return unchecked((int)(distance > DeltaThreshold ? distance ^ int.MaxValue : distance));
    }

    public void Connect(IPAddress address, int port)
    {
        SubSock.Connect(address, port);
        var remote = SubSock.RemoteEndPoint!;
        if (!_seqStates.TryGetValue(remote, out _connecting)) _connecting = Open(remote, PacketHeader.EmptySessionId);

        SendConnectRequest(SubSock.TickCount);
        Flush();
    }

    public void Listen(int port) => SubSock.Listen(port);

    /// <summary>Sends a copy of the payload; without a session nothing is sent.</summary>
    public void Send(IPEndPoint endPoint, byte[] buffer, int offset, int length, bool reliable)
    {
        Enqueue(endPoint, buffer, offset, length, reliable, SubSock.TickCount);
        Flush();
    }

    public void Send(byte[] buffer, int offset, int length, bool reliable)
    {
        if (RemoteEndPoint is { } remote) Send(remote, buffer, offset, length, reliable);
    }

    /// <summary>Hands over the next message that has arrived whole; false when there is none.</summary>
    public bool Receive(ref ReceivedSmartPacket receivedPacket) => Receive(new Span<ReceivedSmartPacket>(ref receivedPacket)) > 0;

    /// <summary>Hands over as many messages as have arrived and fit.</summary>
    internal int Receive(Span<ReceivedSmartPacket> packets)
    {
        var now = SubSock.TickCount;
        var received = 0;
        var handled = 0;
        var datagram = default(ReceivedPacket);
        while (received < packets.Length && handled++ < DatagramsPerCall && TryReceive(ref datagram))
        {
            try
            {
                if (OnReceive(datagram, ref packets[received], now)) received++;
            }
            catch (SocketException)
            {
                Close(datagram.EndPoint);
            }
        }

        HasMore = handled > DatagramsPerCall;
        Flush();
        return received;
    }

    /// <summary>Sends again what is overdue, acknowledges, and drops silent peers.</summary>
    public void Tick()
    {
        var now = SubSock.TickCount;
        if (_connecting is { IsConnected: false } && TimeDelta(_lastConnectRequestSend, now) >= ConnectRequestResendPeriod)
            SendConnectRequest(now);

        // Whoever stood still for so long was given up by all peers, whatever they had sent before.
        if (TimeDelta(_lastTick, now) > ConnectionTimeout) _toDelete.AddRange(_seqStates.Values.Where(static state => state.IsConnected));
        else if (unchecked(now - _nextSweep) >= 0) Sweep(now);

        _lastTick = now;

        foreach (var state in _owing) state.FlushAcks(_outbox, now);

        _owing.Clear();
        Flush();

        foreach (var state in _toDelete) Close(state, DisconnectReason.Timeout);

        _toDelete.Clear();
    }

    /// <summary>Ends the session with one peer, by default the remote endpoint. Its answer or its time-out completes it.</summary>
    public void Disconnect(IPEndPoint? endPoint = null)
    {
        if ((endPoint ?? RemoteEndPoint) is { } peer && _seqStates.TryGetValue(peer, out var state))
        {
            state.DisconnectRequestSent = true;
            SendDisconnect(peer, state.SessionId);
            Flush();
        }
    }

    public void DisconnectAll()
    {
        foreach (var endPoint in _seqStates.Keys.ToArray()) Disconnect(endPoint);
    }

    /// <summary>
    /// The session is in use from now on. Until then a listening socket ends it when others begin more sessions than there is room for.
    /// </summary>
    public void Keep(IPEndPoint endPoint)
    {
        if (_seqStates.TryGetValue(endPoint, out var state)) _limits.Remove(state);
    }

    /// <summary>Closes the socket and every session, without telling the peers.</summary>
    public void Close()
    {
        SubSock.Close();
        foreach (var state in _seqStates.Values.ToArray()) Close(state, DisconnectReason.SocketClose);
    }

    /// <summary>Like <see cref="Send(IPEndPoint, byte[], int, int, bool)"/>, but leaves with the next <see cref="Flush"/>.</summary>
    internal void Enqueue(IPEndPoint endPoint, byte[] buffer, int offset, int length, bool reliable, int now)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(length, MaxMessageLength);
        if (!TryFind(endPoint, out var state) || !state.IsConnected || state.DisconnectRequestSent) return;

        if (reliable && state.NotAckedCount >= MaxNotAcked)
        {
            Flush();
            Close(endPoint);
            return;
        }

        if (length <= MaxPayload - state.AckLoad)
        {
            var header = _headersPool.Get();
            Wrap(state, header, buffer, offset, length, reliable, now);
            return;
        }

        if (state.AckCount > PacketHeader.MaxAcks) state.FlushAcks(_outbox, now);

        var fragId = state.NextFragId();
        var fragCount = (length + state.FullAckLoad + MaxPayload - 1) / MaxPayload;
        for (var fragNum = 0; fragNum < fragCount; fragNum++)
        {
            var part = Math.Min(MaxPayload - state.AckLoad, length);
            var header = _headersPool.Get();
            header.SetFrag(fragId, (ushort)fragNum, (ushort)fragCount);
            Wrap(state, header, buffer, offset, part, reliable, now);
            offset += part;
            length -= part;
        }
    }

    internal void Flush()
    {
        _outbox.Send();
        while (_outbox.Failed.TryPop(out var endPoint)) Close(endPoint);
    }

    /// <summary>Ends the session with a peer at once, without telling it.</summary>
    internal void Close(IPEndPoint endPoint)
    {
        if (_seqStates.TryGetValue(endPoint, out var state)) Close(state, DisconnectReason.SocketClose);
    }

    private void Close(SequenceState state, DisconnectReason reason)
    {
        var endPoint = state.EndPoint;
        if (!_seqStates.TryGetValue(endPoint, out var current) || current != state) return;

        _seqStates.Remove(endPoint);
        _lastFound = null;
        _limits.Remove(state);
        _ids.End(endPoint);
        if (_connecting == state) _connecting = null;

        _callbacks.OnDisconnect(endPoint, reason);
        _heldFragments -= state.HeldFragments;
        _seqStatesPool.Put(state);
    }

    private bool TryFind(IPEndPoint endPoint, [NotNullWhen(true)] out SequenceState? state)
    {
        state = _lastFound;
        if (state != null && ReferenceEquals(state.EndPoint, endPoint)) return true;

        if (!_seqStates.TryGetValue(endPoint, out state)) return false;

        _lastFound = state;
        return true;
    }

    private SequenceState Open(IPEndPoint endPoint, ushort sessionId)
    {
        var state = _seqStatesPool.Get();
        state.Init(_buffersPool, _fragPacketsPool, _headersPool, endPoint, sessionId, SubSock.TickCount);
        _seqStates.Add(endPoint, state);
        SweepWithin(ConnectionTimeout, SubSock.TickCount);
        return state;
    }

    private bool TryReceive(ref ReceivedPacket datagram)
    {
        try
        {
            return SubSock.Receive(ref datagram);
        }
        catch (SocketException)
        {
            Close();
            return false;
        }
    }

    private bool OnReceive(in ReceivedPacket datagram, ref ReceivedSmartPacket receivedPacket, int now)
    {
        var header = _headersPool.Get();
        var isBufferKept = false;
        try
        {
            header.Init(datagram.Buffer, datagram.Offset, datagram.Length);
            if (header.Length != datagram.Length || !IsFragmentSound(header)) return false;

            var state = GetSeqStateOnReceive(datagram.EndPoint, header, now);
            if (state == null || !Greet(state, now)) return false;

            var received = false;
            var isRefused = false;
            if (header.Has(PacketHeader.ContainsSeq) && !state.IsDuplicate(header.SeqNum))
            {
                var start = datagram.Offset + header.HeaderLength;
                var payload = new FragmentBuffer(datagram.Buffer, start, datagram.Offset + datagram.Length - start);
                if (header.Has(PacketHeader.ContainsFrag))
                {
                    if (!MakeRoomForFragment(state)) return false;

                    var result = AddFragment(state, payload, header, now);
                    isRefused = result == FragmentResult.Refused;
                    isBufferKept = result is FragmentResult.Held or FragmentResult.Completed;
                    received = result == FragmentResult.Completed && Combine(state, header, ref receivedPacket);
                }
                else
                {
                    received = isBufferKept = TakeWhole(state, payload, header, ref receivedPacket);
                }
            }

            if (header.Has(PacketHeader.Disconnect) && state.WrongIds < MaxWrongIds)
            {
                if (!state.DisconnectRequestSent) SendDisconnect(state.EndPoint, state.SessionId);

                Close(state, DisconnectReason.InitiatedByPeer);
                return received;
            }

            HandleAcks(state, header, isRefused, now);
            return received;
        }
        finally
        {
            _headersPool.Put(header);
            if (!isBufferKept) _buffersPool.Put(datagram.Buffer);
        }
    }

    /// <summary>Hands over a message that came in one datagram, buffer included. False when it is empty.</summary>
    private static bool TakeWhole(
        SequenceState state, in FragmentBuffer payload, PacketHeader header, ref ReceivedSmartPacket receivedPacket)
    {
        if (payload.Length > 0)
        {
            receivedPacket = new ReceivedSmartPacket(
                state.EndPoint, payload.Buffer, payload.Offset, payload.Length, state.IsInOrder(header.SeqNum));
        }

        state.RegisterIncoming(header.SeqNum);
        return payload.Length > 0;
    }

    /// <summary>Hands over a message whose last missing fragment has come. False when it is empty.</summary>
    private bool Combine(SequenceState state, PacketHeader header, ref ReceivedSmartPacket receivedPacket)
    {
        _heldFragments -= header.FragCount;
        receivedPacket = state.Combine(header);
        if (receivedPacket.Length > 0) return true;

        _buffersPool.Put(receivedPacket.Buffer);
        return false;
    }

    /// <summary>Notes what the peer acknowledges, and owes it an acknowledgement unless the datagram has to come again.</summary>
    private void HandleAcks(SequenceState state, PacketHeader header, bool isRefused, int now)
    {
        if (header.Has(PacketHeader.ContainsAck))
        {
            state.ReceiveAck(header.Acks, now);
            SweepWithin(Math.Max(0, state.UntilResend(now, AckTimeout)), now);
        }

        if (isRefused || !header.GetNeedAck() || !header.Has(PacketHeader.ContainsSeq)) return;

        if (state.AckCount == 0) _owing.Add(state);

        state.EnqueueAck(header.SeqNum);
    }

    private static bool IsFragmentSound(PacketHeader header) =>
        !header.Has(PacketHeader.ContainsFrag)
        || (header.Has(PacketHeader.ContainsSeq)
            && header.FragCount is > 0 and <= FragmentedPacket.MaxFragments
            && header.FragNum < header.FragCount);

    /// <summary>
    /// Only a bare connection request may come without a session id. Anything else without one could be anybody's,
    /// sent under the address of a player. And only an id that was given to this address lately begins a session: what else arrives was
    /// meant for somebody who had this port before.
    /// </summary>
    private SequenceState? GetSeqStateOnReceive(IPEndPoint endPoint, PacketHeader header, int now)
    {
        var isRequest = header.SessionId == PacketHeader.EmptySessionId;
        if (isRequest && header.Flags != PacketHeader.Connect) return null;

        if (TryFind(endPoint, out var state))
        {
            // Whoever has a session asks for none. This is somebody new at his address, whose turn comes when the old session has been
            // silent for long enough.
            if (isRequest) return null;

            if (!state.IsConnected && header.Has(PacketHeader.Connect)) state.SessionId = header.SessionId;

            if (state.SessionId == header.SessionId) return state;

            state.WrongIds++;
            return null;
        }

        if (isRequest) SendConnect(endPoint, _ids.Get(endPoint, now));
        else if (_ids.IsGood(header.SessionId, endPoint, now)) return Begin(endPoint, header.SessionId);

        return null;
    }

    /// <summary>A peer has said its first word. None when all places are in use.</summary>
    private SequenceState? Begin(IPEndPoint endPoint, ushort sessionId)
    {
        if (_seqStates.Count >= SessionLimits.MaxSessions)
        {
            if (_limits.Next is not { } toDrop) return null;

            Close(toDrop, DisconnectReason.Timeout);
        }

        var state = Open(endPoint, sessionId);
        _limits.Add(state);
        return state;
    }

    /// <summary>Notes that the peer is alive. False when there is no session to go on with.</summary>
    private bool Greet(SequenceState state, int now)
    {
        state.Hear(now);
        if (!state.CheckConnected()) return true;

        var endPoint = state.EndPoint;
        _callbacks.OnConnect(endPoint);
        return _seqStates.TryGetValue(endPoint, out var current) && current == state;
    }

    /// <summary>
    /// When unfinished messages fill the room for them, the peer that keeps most of them goes. False when it is this one.
    /// </summary>
    private bool MakeRoomForFragment(SequenceState state)
    {
        if (_heldFragments < MaxHeldFragments) return true;

        var greediest = _seqStates.Values.MaxBy(static peer => peer.HeldFragments)!;
        Close(greediest, DisconnectReason.SocketClose);
        return greediest != state;
    }

    private FragmentResult AddFragment(SequenceState state, in FragmentBuffer fragment, PacketHeader header, int now)
    {
        var before = state.HeldFragments;
        var result = state.AddFragment(fragment, header, now);
        _heldFragments += state.HeldFragments - before;
        if (result != FragmentResult.Refused) state.RegisterIncoming(header.SeqNum);

        SweepWithin(FragmentTimeout, now);
        return result;
    }

    private void Wrap(
        SequenceState state,
        PacketHeader header,
        byte[] payload,
        int offset,
        int length,
        bool reliable,
        int now)
    {
        header.SetSessionId(state.SessionId);
        header.SetSeqNum(state.NextSeqNum());
        state.AddAcks(header);
        if (reliable) header.SetNeedAck();

        var headerLength = header.HeaderLength;
        var total = headerLength + length;
        header.Length = (ushort)total;
        var datagram = _buffersPool.Get(total);
        header.WriteTo(datagram, 0);
        payload.AsSpan(offset, length).CopyTo(datagram.AsSpan(headerLength));

        if (reliable)
        {
            state.AddNotAcked(datagram, total, header.SeqNum, now);
            if (state.NotAckedCount == 1) SweepWithin(state.UntilResend(now, AckTimeout), now);
        }

        _outbox.Add(state.EndPoint, datagram, total, putBufferToPool: !reliable);
        _headersPool.Put(header);
    }

    private void SendConnectRequest(int now)
    {
        _lastConnectRequestSend = now;
        SendConnect(_connecting!.EndPoint, PacketHeader.EmptySessionId);
    }

    private void SendConnect(IPEndPoint endPoint, ushort sessionId)
    {
        var header = _headersPool.Get();
        header.SetConnect();
        SendControl(endPoint, header, sessionId);
    }

    private void SendDisconnect(IPEndPoint endPoint, ushort sessionId)
    {
        var header = _headersPool.Get();
        header.SetDisconnect();
        SendControl(endPoint, header, sessionId);
    }

    private void SendControl(IPEndPoint endPoint, PacketHeader header, ushort sessionId)
    {
        header.SetSessionId(sessionId);
        header.Length = PacketHeader.MinHeaderLength;
        var buffer = _buffersPool.Get(PacketHeader.MinHeaderLength);
        header.WriteTo(buffer, 0);
        _headersPool.Put(header);
        _outbox.Add(endPoint, buffer, PacketHeader.MinHeaderLength, putBufferToPool: true);
    }

    private void Sweep(int now)
    {
        var idle = ConnectionTimeout;
        foreach (var state in _seqStates.Values)
        {
            var silence = TimeDelta(state.LastActive, now);
            if (silence > ConnectionTimeout)
            {
                _toDelete.Add(state);
                continue;
            }

            var held = state.HeldFragments;
            idle = Math.Min(idle, ConnectionTimeout - silence);
            idle = Math.Min(idle, state.Tick(_outbox, now, AckTimeout, FragmentTimeout));
            _heldFragments -= held - state.HeldFragments;
            if (state.IsDeaf) _toDelete.Add(state);
        }

        _nextSweep = unchecked(now + idle + 1);
    }

    /// <summary>Something new can fall due when more than the given time has passed.</summary>
    private void SweepWithin(int timeout, int now)
    {
        var due = unchecked(now + timeout + 1);
        if (unchecked(due - _nextSweep) < 0) _nextSweep = due;
    }
}
