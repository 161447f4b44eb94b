using System.Collections.Concurrent;
using Velockets.Pools;

namespace Tharn.Net;

/// <summary>
/// Joins a client and a server of one process. The client's network thread and the server's main thread each use their own half;
/// messages cross over when the client's half is updated.
/// </summary>
public sealed class PeerBridge
{
    public PeerBridge(BufferPoolBase buffersPool)
    {
        Client = new LocalPeer(buffersPool, isConnected: false);
        Server = new LocalPeer(buffersPool, isConnected: true);
    }

    public LocalPeer Client { get; }

    public LocalPeer Server { get; }

    /// <summary>Whoever leaves takes the other with him, after the last messages.</summary>
    public void Update()
    {
        Client.MoveSentTo(Server);
        Server.MoveSentTo(Client);
        if (!Client.IsConnected || !Server.IsConnected) Disconnect();
    }

    public void Disconnect()
    {
        Client.Disconnect();
        Server.Disconnect();
    }
}

/// <summary>One half of a <see cref="PeerBridge"/>. Nothing gets lost on it, so every message is reliable.</summary>
public sealed class LocalPeer(BufferPoolBase buffersPool, bool isConnected) : IPeer, IServerPeer
{
    private readonly ConcurrentQueue<PeerMessage> _received = new();
    private readonly ConcurrentQueue<PeerMessage> _sent = new();
    private volatile bool _isConnected = isConnected;

    public bool IsConnected => _isConnected;

    public bool IsConnecting => false;

    /// <summary>The server ends with its only player, so nobody would ask.</summary>
    public bool HasSaidGoodbye => false;

    public void Connect() => _isConnected = true;

    public void Update()
    {
    }

    public bool TryGetMessage(out PeerMessage message) => _received.TryDequeue(out message);

    public void SendMessage(byte[] buffer, int start, int length, bool reliable) => SendMessage(buffer, start, length, reliable, false);

    public void SendMessage(byte[] buffer, int start, int length, bool reliable, bool putBufferToPool)
    {
        if (_isConnected)
        {
            var copy = buffersPool.Get(length);
            buffer.AsSpan(start, length).CopyTo(copy);
            _sent.Enqueue(new PeerMessage(copy, 0, length));
        }

        if (putBufferToPool) buffersPool.Put(buffer);
    }

    public void Return(byte[] buffer) => buffersPool.Put(buffer);

    /// <summary>There is only this one.</summary>
    public void Keep()
    {
    }

    public void Disconnect() => _isConnected = false;

    internal void MoveSentTo(LocalPeer other)
    {
        while (_sent.TryDequeue(out var message)) other._received.Enqueue(message);
    }
}
