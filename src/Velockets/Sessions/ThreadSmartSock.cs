using System.Net;
using Velockets.DebugTools;
using Velockets.Pools;

namespace Velockets;

/// <summary>
/// Runs a <see cref="SmartSock"/> on a network thread: what a server listens with. Its owner's thread never waits for the network;
/// it hears of peers when it calls <see cref="Tick"/> and takes messages with <see cref="Receive"/>.
/// </summary>
public sealed class ThreadSmartSock : SmartReceiverBase
{
    private const int PacketsPerPass = 256;
    private const int IdlePause = 2;

    /// <summary>So many messages later a buffer's content is needed.</summary>
    private const int Ahead = 4;

    /// <summary>Without a peer there is nothing to send, and the first hello ends the pause. Closing waits for its end.</summary>
    private const int LonelyPause = 50;

    /// <summary>Traffic comes in bursts: right after some, looking again is cheaper than sleeping.</summary>
    private const int IdlePassesBeforePause = 20;
    private const int PauseAfterError = 10;

    /// <summary>With more messages waiting than this the owner lags, and no peer may add much more.</summary>
    private const int CrowdedQueue = 10000;
    private const int ShareOfCrowdedQueue = 1000;

    /// <summary>These stand in the send queue for what is to become of a session.</summary>
    private static readonly byte[] Goodbye = [0];
    private static readonly byte[] Welcome = [1];

    private readonly SmartSock _socket;
    private readonly Thread _ioThread;
    private readonly ThreadSafeQueue<SmartPacketToSend> _sendQueue = new();
    private readonly ThreadSafeQueue<ReceivedSmartPacket> _recvQueue = new();
    private readonly ThreadSafeQueue<PeerEvent> _eventQueue = new();
    private readonly BufferPoolBase _buffersPool;
    private readonly SmartReceiverBase _callbacks;
    private readonly ILogger _logger;

    private readonly SmartPacketToSend[] _outgoing = new SmartPacketToSend[PacketsPerPass];
    private readonly ReceivedSmartPacket[] _incoming = new ReceivedSmartPacket[PacketsPerPass];
    private readonly Dictionary<IPEndPoint, int> _crowd = [];

    /// <summary>What the owner's thread has out of the queue already.</summary>
    private readonly ReceivedSmartPacket[] _taken = new ReceivedSmartPacket[PacketsPerPass];
    private int _takenCount;
    private int _nextTaken;

    private readonly Queue<PeerEvent> _events = new();
    private int _dueEvents;
    private volatile bool _closing;
    private volatile VelocketState _state;

    public ThreadSmartSock(
        BufferPoolBase buffersPool,
        SockBase subSock,
        SmartReceiverBase? callbacks = null,
        ILogger? logger = null)
    {
        _buffersPool = buffersPool;
        _callbacks = callbacks ?? new NullSmartReceiver();
        _logger = logger ?? new LoggerStub();
        _socket = new SmartSock(buffersPool, subSock, this);
        _ioThread = new Thread(Run) { IsBackground = true, Name = "Velockets" };
    }

    /// <summary>The session socket's state as the network thread saw it last.</summary>
    public VelocketState State => _state;

    public IPEndPoint? LocalEndPoint => _socket.LocalEndPoint;

    private bool WorksOnCallersThread => _socket.SubSock.WorksOnCallersThread;

    public void Connect(IPAddress address, int port)
    {
        _socket.Connect(address, port);
        _state = _socket.State;
        Start();
    }

    public void Listen(int port)
    {
        _socket.Listen(port);
        Start();
    }

    /// <summary>
    /// Leaves the message to the network thread, which reads the buffer later: give it away with
    /// <paramref name="putBufferToPool"/>, or leave it as it is.
    /// </summary>
    public void Send(IPEndPoint endPoint, byte[] buffer, int offset, int length, bool reliable, bool putBufferToPool)
    {
        _sendQueue.Add(new SmartPacketToSend(endPoint, buffer, offset, length, putBufferToPool, reliable));
        if (WorksOnCallersThread) SendQueued();
    }

    public void Send(byte[] buffer, int offset, int length, bool reliable, bool putBufferToPool)
    {
        if (_socket.RemoteEndPoint is { } remote) Send(remote, buffer, offset, length, reliable, putBufferToPool);
        else if (putBufferToPool) _buffersPool.Put(buffer);
    }

    /// <summary>Ends the session with a peer, and tells it, once everything that was sent before has left.</summary>
    public void Disconnect(IPEndPoint endPoint) => Send(endPoint, Goodbye, 0, 0, reliable: false, putBufferToPool: false);

    /// <inheritdoc cref="SmartSock.Keep"/>
    public void Keep(IPEndPoint endPoint) => Send(endPoint, Welcome, 0, 0, reliable: false, putBufferToPool: false);

    public bool Receive(ref ReceivedSmartPacket receivedPacket)
    {
        if (_nextTaken == _takenCount)
        {
            _nextTaken = 0;
            _takenCount = _recvQueue.TryTake(_taken);
            if (_takenCount == 0) return false;
        }

        Utilities.Prefetch(_taken[Math.Min(_nextTaken + Ahead, _takenCount - 1)].Buffer);
        receivedPacket = _taken[_nextTaken];
        _taken[_nextTaken++] = default;
        return true;
    }

    /// <summary>
    /// Raises the events in the order in which they happened. The end of a session waits for the next call, so that its owner
    /// has taken the peer's last messages before.
    /// </summary>
    public void Tick()
    {
        if (WorksOnCallersThread && !_closing)
        {
            while (Pass())
            {
            }
        }

        while (_eventQueue.TryTake(out var next)) _events.Enqueue(next);

        while (_events.TryPeek(out var next) && (_dueEvents > 0 || _closing || next.EndedBecause == null))
        {
            _events.Dequeue();
            _dueEvents = Math.Max(0, _dueEvents - 1);
            if (next.EndedBecause is { } reason) _callbacks.OnDisconnect(next.EndPoint, reason);
            else _callbacks.OnConnect(next.EndPoint);
        }

        _dueEvents = _events.Count;
    }

    /// <summary>
    /// Sends what waits, ends all sessions and tells the peers, who would otherwise wait for a time-out. The port is free again when
    /// this returns.
    /// </summary>
    public void Close()
    {
        if (_closing) return;

        _closing = true;
        if (!_ioThread.IsAlive) CloseSocket();
        else if (Thread.CurrentThread != _ioThread) _ioThread.Join();
    }

    public override void OnConnect(IPEndPoint endPoint) => _eventQueue.Add(new PeerEvent(endPoint, null));

    public override void OnDisconnect(IPEndPoint endPoint, DisconnectReason reason) =>
        _eventQueue.Add(new PeerEvent(endPoint, reason));

    private void Start()
    {
        if (!WorksOnCallersThread && !_closing && !_ioThread.IsAlive) _ioThread.Start();
    }

    private void Run()
    {
        var idlePasses = 0;
        while (!_closing)
        {
            try
            {
                if (Pass()) idlePasses = 0;
                else if (++idlePasses < IdlePassesBeforePause) Thread.Yield();
                else if (_socket.PeerCount == 0) _socket.SubSock.WaitForData(LonelyPause);
                else _sendQueue.Wait(IdlePause);
            }
            catch (Exception exception)
            {
                // Whatever one peer caused must not end the sessions of the others.
                _logger.Exception(exception);
                Thread.Sleep(PauseAfterError);
            }
        }

        CloseSocket();
    }

    private void CloseSocket()
    {
        try
        {
            while (SendQueued())
            {
            }

            _socket.DisconnectAll();
        }
        catch (Exception exception)
        {
            _logger.Exception(exception);
        }

        _socket.Close();
        _state = VelocketState.NotConnected;
    }

    /// <summary>One round of the network thread. False when there was nothing to do.</summary>
    private bool Pass()
    {
        _socket.Tick();
        _state = _socket.State;
        return SendQueued() | ReceiveWaiting();
    }

    private bool SendQueued()
    {
        var count = _sendQueue.TryTake(_outgoing);
        var now = _socket.SubSock.TickCount;
        for (var i = 0; i < count; i++)
        {
            Utilities.Prefetch(_outgoing[Math.Min(i + Ahead, count - 1)].Buffer);
            ref readonly var packet = ref _outgoing[i];
            try
            {
                if (packet.Buffer == Goodbye)
                {
                    _socket.Disconnect(packet.EndPoint);
                    _socket.Close(packet.EndPoint);
                    continue;
                }

                if (packet.Buffer == Welcome)
                {
                    _socket.Keep(packet.EndPoint);
                    continue;
                }

                _socket.Enqueue(packet.EndPoint, packet.Buffer, packet.Offset, packet.Length, packet.Reliable, now);
            }
            catch (ArgumentException exception)
            {
                _logger.Exception(exception);
            }

            if (packet.PutBufferToPool) _buffersPool.Put(packet.Buffer);
        }

        _socket.Flush();
        Array.Clear(_outgoing, 0, count);
        return count > 0;
    }

    private bool ReceiveWaiting()
    {
        var isCrowded = _recvQueue.Count > CrowdedQueue;
        if (!isCrowded && _crowd.Count > 0) _crowd.Clear();

        var received = _socket.Receive(_incoming);
        var count = received;
        if (isCrowded)
        {
            count = 0;
            foreach (ref readonly var packet in _incoming.AsSpan(0, received))
            {
                if (IsWithinShare(packet)) _incoming[count++] = packet;
            }
        }

        _recvQueue.Add(_incoming.AsSpan(0, count));
        Array.Clear(_incoming, 0, received);
        return received > 0 || _socket.HasMore;
    }

    /// <summary>A peer that fills the queue while its owner lags would push out the messages of all others: it goes.</summary>
    private bool IsWithinShare(in ReceivedSmartPacket packet)
    {
        _crowd.TryGetValue(packet.EndPoint, out var added);
        _crowd[packet.EndPoint] = added + 1;
        if (added < ShareOfCrowdedQueue) return true;

        _buffersPool.Put(packet.Buffer);
        _socket.Close(packet.EndPoint);
        return false;
    }

    /// <summary>A session that began, or ended for a reason.</summary>
    private readonly record struct PeerEvent(IPEndPoint EndPoint, DisconnectReason? EndedBecause);
}
