using System.Net.Sockets;
using Nexarch.Common;
using Nexarch.Common.Logging;

namespace Nexarch.Gateways;

/// <summary>How far a client or a connection has come.</summary>
public enum GatewayConnectionState
{
    Disconnected = 0,
    Connecting = 1,
    Connected = 2,
}

/// <summary>
/// One connection to a gateway, open from the start and never reopened. It moves bytes only inside <see cref="Service"/>, and only one
/// thread at a time may use it.
/// </summary>
public interface IGatewayConnection
{
    GatewayConnectionState ConnectionState { get; }

    TimeSpan TimeFromLastReceivedMessage { get; }

    /// <summary>The oldest payload that came in and was not taken yet.</summary>
    Option<byte[]> DequeueNextMessage();

    /// <summary>Queues one payload for the next step.</summary>
    void Send(byte[] payload);

    void Disconnect(string reason, Option<Exception> error);

    /// <summary>One step: takes in what has arrived, then writes what is queued. Every failure ends in a disconnect.</summary>
    void Service();
}

/// <summary>Opens connections for a client, which calls it on a thread of its own since it blocks.</summary>
public interface IGatewayConnectionFactory
{
    IGatewayConnection CreateConnection(ILog log);
}

/// <summary>
/// Is told what becomes of connections; the socket tells them apart. Exceptions of a watcher are ignored.
/// </summary>
public interface IGatewayConnectionWatcher
{
    /// <summary>The peer answers, but has not proved yet who it is. Called on the connecting thread.</summary>
    void OnConnecting(TcpClient tcpClient);

    void OnConnected(TcpClient tcpClient);

    void OnDisconnect(TcpClient tcpClient, string reason, Option<Exception> error);
}
