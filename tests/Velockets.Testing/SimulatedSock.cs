using System.Net;
using Velockets.Pools;

namespace Velockets.Testing;

/// <summary>A socket of a <see cref="SimulatedNetwork"/>.</summary>
public sealed class SimulatedSock : SockBase
{
    /// <summary>Datagrams that a socket keeps for a reader that is late, as a real one does.</summary>
    private const int Room = 65536;

    private readonly SimulatedNetwork _network;
    private readonly BufferPoolBase _buffersPool;
    private readonly IPAddress _address;
    private readonly PriorityQueue<ReceivedPacket, (int Arrival, long Order)> _waiting = new();
    private IPEndPoint? _localEndPoint;
    private IPEndPoint? _remoteEndPoint;
    private bool _connectedMode;

    internal SimulatedSock(SimulatedNetwork network, BufferPoolBase buffersPool, IPAddress address)
    {
        _network = network;
        _buffersPool = buffersPool;
        _address = address;
    }

    /// <summary>This socket's own line, for both directions, where it differs from the network's.</summary>
    public LineConditions? Line { get; set; }

    public override IPEndPoint? LocalEndPoint => _localEndPoint;

    public override IPEndPoint? RemoteEndPoint => _remoteEndPoint;

    public override int TickCount => unchecked(_network.FirstTick + _network.Now);

    public override bool WorksOnCallersThread => true;

    public override void Connect(IPAddress address, int port)
    {
        _localEndPoint ??= _network.Bind(this, _address, 0);
        _remoteEndPoint = new IPEndPoint(address, port);
        _connectedMode = true;
    }

    public override void Listen(int port)
    {
        _localEndPoint = _network.Bind(this, _address, port);
        _remoteEndPoint = new IPEndPoint(AnyAddress(_address.AddressFamily), _localEndPoint.Port);
    }

    public override void Send(IPEndPoint endPoint, byte[] buffer, int offset, int length, bool putBufferToPool)
    {
        ValidateLength(length);
        if (_localEndPoint != null) _network.Send(this, _connectedMode ? _remoteEndPoint! : endPoint, buffer.AsSpan(offset, length));

        if (putBufferToPool) _buffersPool.Put(buffer);
    }

    public override void Send(byte[] buffer, int offset, int length, bool putBufferToPool) =>
        Send(_remoteEndPoint!, buffer, offset, length, putBufferToPool);

    public override bool Receive(ref ReceivedPacket packet)
    {
        lock (_waiting)
        {
            if (!_waiting.TryPeek(out _, out var next) || next.Arrival > _network.Now) return false;

            packet = _waiting.Dequeue();
            return true;
        }
    }

    public override void Close()
    {
        if (_localEndPoint != null) _network.Release(_localEndPoint);

        _localEndPoint = _remoteEndPoint = null;
        lock (_waiting)
        {
            while (_waiting.TryDequeue(out var packet, out _)) _buffersPool.Put(packet.Buffer);
        }
    }

    internal void Deliver(IPEndPoint from, ReadOnlySpan<byte> datagram, int arrival, long order)
    {
        if (!IsValidSize(datagram.Length) || (_connectedMode && !from.Equals(_remoteEndPoint))) return;

        lock (_waiting)
        {
            if (_waiting.Count < Room)
            {
                var buffer = _buffersPool.Get(MTUSafe);
                datagram.CopyTo(buffer);
                _waiting.Enqueue(new ReceivedPacket(from, buffer, 0, datagram.Length), (arrival, order));
            }
        }
    }
}
