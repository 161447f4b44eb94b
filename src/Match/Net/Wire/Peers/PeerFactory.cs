using System.Net.Sockets;
using Tharn.Common.Logger;
using Velockets;
using Velockets.Pools;

namespace Tharn.Net;

public interface IPeerFactory
{
    /// <summary>A channel to a game server elsewhere. Nothing is sent before the first <see cref="IPeer.Connect"/>.</summary>
    IPeer CreateClientPeer(string serverAddress, int port);

    /// <summary>Starts a game server in this process and makes a channel to it.</summary>
    IPeer CreateLocalClientPeer();
}

/// <summary>Where a client gets its channel to a match from.</summary>
/// <param name="createSock">Another network than the machine's own, for tests.</param>
public sealed class PeerFactory(BufferPoolBase buffersPool, IServerFactory serverFactory, Func<AddressFamily, SockBase>? createSock = null)
    : IPeerFactory
{
    public IPeer CreateClientPeer(string serverAddress, int port) =>
        new VelocketClientPeer(buffersPool, createSock ?? CreateSystemSock, serverAddress, port);

    public IPeer CreateLocalClientPeer()
    {
        var bridge = new PeerBridge(buffersPool);
        var peers = new PeerQueue();
        peers.Enqueue(bridge.Server);
        var server = serverFactory.CreateServer(peers, disableUserCountRestriction: true, speedUp: false);
        return new FakeNetworkWrapper(bridge, server);
    }

    private SockBase CreateSystemSock(AddressFamily family) => new BareSock(buffersPool, family, new VelocketsLoggerWrapper());
}
