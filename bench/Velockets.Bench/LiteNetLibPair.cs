using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Velockets.Bench;

internal sealed class LiteNetLibPair : ILibrary
{
    private readonly NetManager _server;
    private readonly NetManager _client;
    private readonly NetPeer _peer;
    private readonly byte[] _message = new byte[Traffic.MessageSize];
    private Traffic _traffic = new();

    public LiteNetLibPair(double loss)
    {
        var atServer = new EventBasedNetListener();
        atServer.ConnectionRequestEvent += request => request.Accept();
        atServer.NetworkReceiveEvent += (_, reader, _, _) =>
        {
            _traffic.Read(reader.GetRemainingBytesSpan());
            reader.Recycle();
        };
        _server = Start(atServer, loss);
        _client = Start(new EventBasedNetListener(), loss);
        _peer = _client.Connect("127.0.0.1", _server.LocalPort, string.Empty)!;
        while (_peer.ConnectionState != ConnectionState.Connected)
        {
            _server.PollEvents();
            Thread.Sleep(1);
        }
    }

    public string Name => "LiteNetLib";

    public void Send(Traffic traffic, int count, bool reliable)
    {
        for (; count > 0; count--)
        {
            traffic.Write(_message);
            _peer.Send(_message, reliable ? DeliveryMethod.ReliableUnordered : DeliveryMethod.Unreliable);
        }

        _client.TriggerUpdate();
    }

    public void Receive(Traffic traffic)
    {
        _traffic = traffic;
        _server.PollEvents();
        _server.TriggerUpdate();
    }

    public void Dispose()
    {
        _client.Stop();
        _server.Stop();
    }

    /// <summary>At its best: with the system's own sockets, and without long pauses between its updates.</summary>
    private static NetManager Start(INetEventListener listener, double loss)
    {
        var manager = new NetManager(listener, loss > 0 ? new LossyLayer(loss) : null) { UseNativeSockets = true, UpdateTime = 1 };
        manager.Start();
        return manager;
    }

    /// <summary>Loses a share of what arrives.</summary>
    private sealed class LossyLayer(double loss) : PacketLayerBase(0)
    {
        private readonly Random _random = new(1);

        public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
        {
            if (_random.NextDouble() < loss) length = 0;
        }

        public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
        {
        }
    }
}
