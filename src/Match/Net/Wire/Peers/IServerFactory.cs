namespace Tharn.Net;

/// <summary>A game server inside this process.</summary>
public interface IGameServer
{
    /// <summary>Ends its matches and its frames.</summary>
    void ShutDown();
}

/// <summary>Builds and starts a whole game server. A client that plays offline needs one in its own process.</summary>
public interface IServerFactory
{
    /// <param name="connectedPeers">Where clients come from that need no network; the server's own listener adds to it.</param>
    /// <param name="disableUserCountRestriction">One player is enough to start a match.</param>
    /// <param name="speedUp">Time runs as fast as the machine can.</param>
    IGameServer CreateServer(PeerQueue connectedPeers, bool disableUserCountRestriction, bool speedUp);
}
