namespace Velockets.Bench;

/// <summary>A client and a server of one library, connected over loopback.</summary>
internal interface ILibrary : IDisposable
{
    string Name { get; }

    /// <summary>Sends so many messages from the client to the server.</summary>
    void Send(Traffic traffic, int count, bool reliable);

    /// <summary>Takes what has arrived.</summary>
    void Receive(Traffic traffic);
}
