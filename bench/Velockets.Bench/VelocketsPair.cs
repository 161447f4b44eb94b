using System.Net;
using System.Net.Sockets;
using Velockets.DebugTools;
using Velockets.Pools;

namespace Velockets.Bench;

internal sealed class VelocketsPair : ILibrary
{
    /// <summary>One for the whole process, as in every program: its threads keep a few buffers of it at hand.</summary>
    private static readonly ByteBufferPool _pool = new();

    private readonly ThreadSmartSock _server;
    private readonly ThreadSmartSock _client;

    public VelocketsPair(double loss)
    {
        _server = new ThreadSmartSock(_pool, Create(loss));
        _server.Listen(0);
        _client = new ThreadSmartSock(_pool, Create(loss));
        _client.Connect(IPAddress.Loopback, _server.LocalEndPoint!.Port);
        while (_client.State != VelocketState.Connected) Thread.Sleep(1);
    }

    public string Name => "Velockets";

    public void Send(Traffic traffic, int count, bool reliable)
    {
        for (; count > 0; count--)
        {
            var message = _pool.Get(Traffic.MessageSize);
            traffic.Write(message);
            _client.Send(message, 0, Traffic.MessageSize, reliable, putBufferToPool: true);
        }
    }

    public void Receive(Traffic traffic)
    {
        _server.Tick();
        var packet = default(ReceivedSmartPacket);
        while (_server.Receive(ref packet))
        {
            traffic.Read(packet.Buffer.AsSpan(packet.Offset, packet.Length));
            _pool.Put(packet.Buffer);
        }
    }

    public void Dispose()
    {
        _client.Close();
        _server.Close();
    }

    private SockBase Create(double loss)
    {
        var sock = new BareSock(_pool, AddressFamily.InterNetwork, new LoggerStub());
        return loss > 0 ? new LossySock(sock, _pool, loss) : sock;
    }

    /// <summary>Loses a share of what arrives.</summary>
    private sealed class LossySock(SockBase inner, BufferPoolBase pool, double loss) : SockBase
    {
        private readonly Random _random = new(1);

        public override IPEndPoint? LocalEndPoint => inner.LocalEndPoint;

        public override IPEndPoint? RemoteEndPoint => inner.RemoteEndPoint;

        public override void Connect(IPAddress address, int port) => inner.Connect(address, port);

        public override void Listen(int port) => inner.Listen(port);

        public override void Send(IPEndPoint endPoint, byte[] buffer, int offset, int length, bool putBufferToPool) =>
            inner.Send(endPoint, buffer, offset, length, putBufferToPool);

        public override void Send(byte[] buffer, int offset, int length, bool putBufferToPool) =>
            inner.Send(buffer, offset, length, putBufferToPool);

        public override int Send(ReadOnlySpan<PacketToSend> packets, out SocketException? error) => inner.Send(packets, out error);

        public override bool Receive(ref ReceivedPacket packet)
        {
            while (inner.Receive(ref packet))
            {
                if (_random.NextDouble() >= loss) return true;

                pool.Put(packet.Buffer);
            }

            return false;
        }

        public override void Close() => inner.Close();
    }
}
