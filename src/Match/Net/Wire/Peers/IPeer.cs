namespace Tharn.Net;

/// <summary>A received message. Whoever takes it gives its buffer back to the peer.</summary>
public readonly record struct PeerMessage(byte[] Buffer, int Start, int Length);

/// <summary>A client's channel to the game server. One thread at a time uses it; its two states can be read from anywhere.</summary>
public interface IPeer
{
    bool IsConnected { get; }

    bool IsConnecting { get; }

    /// <summary>Starts to connect, or carries on with it: call it again and again until <see cref="IsConnecting"/> is false.</summary>
    void Connect();

    /// <summary>Moves what has arrived into the queue and keeps the connection alive.</summary>
    void Update();

    bool TryGetMessage(out PeerMessage message);

    /// <summary>The bytes are taken during the call. Without a connection they are dropped.</summary>
    void SendMessage(byte[] buffer, int start, int length, bool reliable);

    void Return(byte[] buffer);

    void Disconnect();
}
