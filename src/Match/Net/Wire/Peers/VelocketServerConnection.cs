using System.Net;
using System.Net.Sockets;
using Engine;
using Tharn.Common.Logger;
using Velockets;
using Velockets.Pools;

namespace Tharn.Net;

/// <summary>
/// A game server's UDP port, over IPv4 and IPv6. The first message from somebody new makes a peer; connecting alone does not.
/// </summary>
public sealed class VelocketServerConnection : SmartReceiverBase, IServerConnection
{
    private readonly BufferPoolBase _buffersPool;
    private readonly PeerQueue _newPeers;
    private readonly ITime _time;
    private readonly TrafficCounters? _traffic;
    private readonly List<ThreadSmartSock> _sockets = [];
    private readonly Dictionary<IPEndPoint, VelocketServerPeer> _peers = [];
    private readonly List<VelocketServerPeer> _leaving = [];

    /// <param name="port">0 takes any free port.</param>
    /// <param name="mustListen">
    /// A machine may lack an address family, but a dedicated server needs one that works; a server inside a client can do without.
    /// </param>
    /// <param name="createSock">Another network than the machine's own, for tests.</param>
    public VelocketServerConnection(
        BufferPoolBase buffersPool, int port, PeerQueue newPeers, ITime time, TrafficCounters? traffic = null,
        bool mustListen = true, Func<AddressFamily, SockBase>? createSock = null)
    {
        _buffersPool = buffersPool;
        _newPeers = newPeers;
        _time = time;
        _traffic = traffic;
        Port = port;

        var logger = new VelocketsLoggerWrapper();
        createSock ??= family => new BareSock(buffersPool, family, logger);
        foreach (var family in (ReadOnlySpan<AddressFamily>)[AddressFamily.InterNetwork, AddressFamily.InterNetworkV6])
        {
            try
            {
                var socket = new ThreadSmartSock(buffersPool, createSock(family), this, logger);
                socket.Listen(Port);
                Port = socket.LocalEndPoint!.Port;
                _sockets.Add(socket);
            }
            catch (SocketException failure)
            {
                Log.Warning($"Can't listen on port {port} over {family}: {failure.Message}");
            }
        }

        if (mustListen && _sockets.Count == 0)
            throw new InvalidOperationException($"The game server can't listen on UDP port {port}. Most often another one has it: --port takes others.");
    }

    public int Port { get; }

    public void Update()
    {
        foreach (var socket in _sockets)
        {
            socket.Tick();
            var packet = default(ReceivedSmartPacket);
            while (socket.Receive(ref packet)) GetPeer(packet.EndPoint, socket).OnReceive(packet.Buffer, packet.Offset, packet.Length);
        }

        lock (_leaving) _leaving.RemoveAll(static peer => peer.TryEndSession());
    }

    public void Close()
    {
        foreach (var socket in _sockets) socket.Close();
    }

    public override void OnConnect(IPEndPoint endPoint)
    {
    }

    public override void OnDisconnect(IPEndPoint endPoint, DisconnectReason reason)
    {
        if (_peers.Remove(endPoint, out var peer)) peer.OnSessionEnded(reason);
    }

    /// <summary>Matches on any thread send their players away.</summary>
    internal void Leave(VelocketServerPeer peer)
    {
        lock (_leaving) _leaving.Add(peer);
    }

    private VelocketServerPeer GetPeer(IPEndPoint endPoint, ThreadSmartSock socket)
    {
        if (_peers.TryGetValue(endPoint, out var peer)) return peer;
        peer = new VelocketServerPeer(this, endPoint, socket, _buffersPool, _time, _traffic);
        _peers.Add(endPoint, peer);
        _newPeers.Enqueue(peer, endPoint.Address);
        return peer;
    }
}
