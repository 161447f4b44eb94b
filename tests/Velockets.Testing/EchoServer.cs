using Velockets.DebugTools;
using Velockets.Ping;
using Velockets.Pools;

namespace Velockets.Testing;

/// <summary>Sends every message back to its sender: what <see cref="PingClient"/> measures a region with.</summary>
public sealed class EchoServer : IDisposable
{
    private readonly ThreadSmartSock _socket;

    public EchoServer(BufferPoolBase buffersPool, SockBase subSock, ILogger? logger = null)
    {
        _socket = new ThreadSmartSock(buffersPool, subSock, logger: logger);
    }

    /// <summary>Starts on a port, or on any free one for 0, and returns it.</summary>
    public int Listen(int port = PingClient.Port)
    {
        _socket.Listen(port);
        return _socket.LocalEndPoint!.Port;
    }

    /// <summary>Answers what has arrived. Call it as often as answers should be quick.</summary>
    public void Update()
    {
        _socket.Tick();
        var message = default(ReceivedSmartPacket);
        while (_socket.Receive(ref message))
            _socket.Send(message.EndPoint, message.Buffer, message.Offset, message.Length, reliable: false, putBufferToPool: true);
    }

    public void Dispose() => _socket.Close();
}
