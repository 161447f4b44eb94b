namespace Tharn.Net;

/// <summary>A client's channel to a game server that runs in the same process just for it.</summary>
public sealed class FakeNetworkWrapper(PeerBridge bridge, IGameServer server) : IPeer
{
    /// <summary>The server belongs to the thread that made it, and the client leaves on its network thread.</summary>
    private readonly SynchronizationContext? _serverThread = SynchronizationContext.Current;
    private int _isShutDown;

    public bool IsConnected => bridge.Client.IsConnected;

    public bool IsConnecting => false;

    public void Connect() => bridge.Client.Connect();

    public void Update() => bridge.Update();

    public bool TryGetMessage(out PeerMessage message) => bridge.Client.TryGetMessage(out message);

    public void SendMessage(byte[] buffer, int start, int length, bool reliable) =>
        bridge.Client.SendMessage(buffer, start, length, reliable);

    public void Return(byte[] buffer) => bridge.Client.Return(buffer);

    public void Disconnect()
    {
        bridge.Disconnect();
        if (Interlocked.Exchange(ref _isShutDown, 1) != 0) return;
        if (_serverThread is null) server.ShutDown();
        else _serverThread.Post(_ => server.ShutDown(), null);
    }
}
