namespace Tharn.Net;

/// <summary>The server's channel to one client.</summary>
public interface IServerPeer
{
    bool IsConnected { get; }

    /// <summary>The client ended the connection itself. One whose line broke, or who was sent away, did not.</summary>
    bool HasSaidGoodbye { get; }

    bool TryGetMessage(out PeerMessage message);

    /// <param name="putBufferToPool">The buffer is the peer's from now on, whatever becomes of the message.</param>
    void SendMessage(byte[] buffer, int start, int length, bool reliable, bool putBufferToPool);

    void Return(byte[] buffer);

    /// <summary>The client plays. Whoever does not may have to make way when more want to come in than there is room for.</summary>
    void Keep();

    /// <summary>Reads and sends nothing more. What was sent before still arrives.</summary>
    void Disconnect();
}
