using System.Net;
using Engine;
using Tharn.Common.Logger;
using Velockets;
using Velockets.Pools;

namespace Tharn.Net;

/// <summary>One client of a <see cref="VelocketServerConnection"/>.</summary>
public sealed class VelocketServerPeer : IServerPeer
{
    /// <summary>No message of an honest client is longer.</summary>
    private const int MaxLength = 1500;

    /// <summary>Several seconds of play. Somebody nobody has listened to yet gets less room.</summary>
    private const int MaxWaiting = 512;
    private const int MaxWaitingUnheard = 32;

    /// <summary>Long enough to send the last reliable messages again.</summary>
    private const double GoodbyeS = 5;

    private readonly VelocketServerConnection _connection;
    private readonly IPEndPoint _endPoint;
    private readonly ThreadSmartSock _socket;
    private readonly BufferPoolBase _buffersPool;
    private readonly ITime _time;
    private readonly TrafficCounters? _traffic;
    private readonly Queue<PeerMessage> _received = new();
    private bool _isHeard;
    private bool _hasSession = true;
    private double _leaveTime;

    internal VelocketServerPeer(
        VelocketServerConnection connection, IPEndPoint endPoint, ThreadSmartSock socket, BufferPoolBase buffersPool, ITime time,
        TrafficCounters? traffic)
    {
        _connection = connection;
        _endPoint = endPoint;
        _socket = socket;
        _buffersPool = buffersPool;
        _time = time;
        _traffic = traffic;
    }

    public bool IsConnected { get; private set; } = true;

    public bool HasSaidGoodbye { get; private set; }

    public bool TryGetMessage(out PeerMessage message)
    {
        _isHeard = true;
        return _received.TryDequeue(out message);
    }

    public void SendMessage(byte[] buffer, int start, int length, bool reliable, bool putBufferToPool)
    {
        if (IsConnected)
        {
            _socket.Send(_endPoint, buffer, start, length, reliable, putBufferToPool);
            _traffic?.Sent.Add(length, _time.UnscaledTime);
        }
        else if (putBufferToPool)
        {
            _buffersPool.Put(buffer);
        }
    }

    public void Return(byte[] buffer) => _buffersPool.Put(buffer);

    public void Keep() => _socket.Keep(_endPoint);

    public void Disconnect()
    {
        if (!IsConnected) return;
        IsConnected = false;
        DropReceived();
        _leaveTime = _time.UnscaledTime + GoodbyeS;
        _connection.Leave(this);
    }

    /// <summary>Keeps the message as it is; the buffer is the queue's from now on.</summary>
    internal void OnReceive(byte[] buffer, int start, int length)
    {
        _traffic?.Received.Add(length, _time.UnscaledTime);
        if (IsConnected && _received.Count >= (_isHeard ? MaxWaiting : MaxWaitingUnheard))
        {
            Log.Debug($"{_endPoint} sends too much and is disconnected.");
            Disconnect();
        }

        if (IsConnected && length <= MaxLength) _received.Enqueue(new PeerMessage(buffer, start, length));
        else _buffersPool.Put(buffer);
    }

    /// <summary>What the client said before it left can still be read.</summary>
    internal void OnSessionEnded(DisconnectReason reason)
    {
        HasSaidGoodbye = IsConnected && reason == DisconnectReason.InitiatedByPeer;
        IsConnected = false;
        _hasSession = false;
    }

    /// <summary>False while the last messages may still be on their way.</summary>
    internal bool TryEndSession()
    {
        if (_hasSession && _time.UnscaledTime < _leaveTime) return false;
        if (_hasSession) _socket.Disconnect(_endPoint);
        return true;
    }

    private void DropReceived()
    {
        while (_received.TryDequeue(out var message)) _buffersPool.Put(message.Buffer);
    }
}
