namespace Tharn.Net;

/// <summary>The door of a game server: puts a peer for every new client into the queue that it was made with.</summary>
public interface IServerConnection
{
    /// <summary>The UDP port for clients.</summary>
    int Port { get; }

    /// <summary>Call it once a frame, before the clients are served.</summary>
    void Update();

    void Close();
}
