using System.Net;

namespace Velockets;

/// <summary>How far a socket has come towards its remote endpoint.</summary>
public enum VelocketState
{
    NotConnected = 0,
    Connecting = 1,
    Connected = 2,
}

/// <summary>Why a session ended.</summary>
public enum DisconnectReason
{
    InitiatedByPeer = 0,
    Timeout = 1,
    SocketClose = 2,
}

/// <summary>Hears of sessions that begin and end, inside the socket call that noticed it.</summary>
public abstract class SmartReceiverBase
{
    public abstract void OnConnect(IPEndPoint endPoint);

    public abstract void OnDisconnect(IPEndPoint endPoint, DisconnectReason reason);
}

/// <summary>Hears nothing.</summary>
public sealed class NullSmartReceiver : SmartReceiverBase
{
    public override void OnConnect(IPEndPoint endPoint)
    {
    }

    public override void OnDisconnect(IPEndPoint endPoint, DisconnectReason reason)
    {
    }
}
