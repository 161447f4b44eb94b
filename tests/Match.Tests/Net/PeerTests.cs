using System.Net;
using System.Net.Sockets;
using Engine;
using Tharn.Net;
using Velockets;
using Velockets.Pools;
using Velockets.Testing;

namespace Match.Tests.Net;

public sealed class PeerTests : IDisposable
{
    private const int Port = 2345;

    private readonly LogRecorder _log = EngineLog.Record();
    private readonly ByteBufferPool _pool = new();
    private readonly SimulatedNetwork _network = new();
    private readonly SpeedUpTimeService _time = new();
    private readonly PeerQueue _newPeers = new();

    public void Dispose() => _log.Dispose();

    [Fact]
    public void TheFirstMessageMakesAPeerAndBothSidesHearOfTheEnd()
    {
        var server = CreateServer();
        var client = CreateClient("127.0.0.1");
        Connect(server, client);
        Assert.True(client.IsConnected);
        Assert.Empty(_newPeers);

        Send(client, 1);
        Send(client, 2);
        Run(server, client);
        var peer = Assert.Single(_newPeers);
        Assert.Equal([1, 2], Read(peer));

        // What was said last arrives, though the server listens no longer.
        peer.SendMessage([7], 0, 1, reliable: true, putBufferToPool: false);
        peer.Disconnect();
        Send(client, 3);
        Run(server, client);
        Assert.True(client.TryGetMessage(out var last));
        Assert.Equal(7, last.Buffer[last.Start]);
        Assert.Empty(Read(peer));
        Assert.True(client.IsConnected);
        Run(server, client, frames: 120);
        Assert.False(client.IsConnected);

        // The same channel connects again, as somebody new.
        Connect(server, client);
        Send(client, 4);
        Run(server, client);
        Assert.Equal(2, _newPeers.Count);
        client.Disconnect();
        Run(server, client);
        Assert.False(_newPeers.Last().IsConnected);
    }

    [Fact]
    public void AServerThatClosesTellsItsClientsAtOnce()
    {
        var server = CreateServer();
        var client = CreateClient("127.0.0.1");
        Connect(server, client);
        Send(client, 1);
        Run(server, client);
        Assert.Single(_newPeers).SendMessage([7], 0, 1, reliable: true, putBufferToPool: false);
        server.Close();
        client.Update();
        Assert.False(client.IsConnected);
        Assert.True(client.TryGetMessage(out var last));
        Assert.Equal(7, last.Buffer[last.Start]);
    }

    /// <summary>A single message may be somebody else's.</summary>
    [Theory]
    [InlineData(600, 10, false)]
    [InlineData(1, 1600, true)]
    public void WhoeverSendsTooMuchIsDropped(int messages, int length, bool stays)
    {
        var server = CreateServer();
        var client = CreateClient("127.0.0.1");
        Connect(server, client);
        Send(client, 1);
        Run(server, client);
        var peer = Assert.Single(_newPeers);
        Read(peer);
        for (var i = 0; i < messages; i++) client.SendMessage(new byte[length], 0, length, reliable: false);
        Run(server, client);
        Assert.Equal(stays, peer.IsConnected);
        Assert.Empty(Read(peer));
    }

    [Theory]
    [InlineData("127.0.0.1")]
    [InlineData("no-such-host.invalid")]
    public void AnAttemptWithoutAnAnswerEnds(string address)
    {
        var client = CreateClient(address);
        client.Connect();
        Assert.True(client.IsConnecting);
        Waiting.Until(() => !client.IsConnecting, () =>
        {
            _network.Advance(50);
            client.Connect();
        });
        Assert.False(client.IsConnected);
    }

    [Fact]
    public void WhoeverFloodsTheDoorKeepsNobodyElseWaiting()
    {
        var (flood, newcomer) = (IPAddress.Parse("10.0.0.1"), IPAddress.Parse("10.0.0.2"));
        for (var i = 0; i < 1000; i++) _newPeers.Enqueue(new LocalPeer(_pool, isConnected: i >= 500), flood);
        var awaited = new LocalPeer(_pool, isConnected: true);
        _newPeers.Enqueue(awaited, newcomer);
        Assert.True(_newPeers.TryDequeue(out var first));
        Assert.True(first.IsConnected);
        Assert.True(_newPeers.TryDequeue(out var second));
        Assert.Same(awaited, second);
        Assert.Equal(499, _newPeers.Count);
    }

    [Fact]
    public void AClientThatStoodStillTooLongKnowsThatItIsOut()
    {
        var server = CreateServer();
        var client = CreateClient("127.0.0.1");
        Connect(server, client);
        Send(client, 1);
        Run(server, client);
        var peer = Assert.Single(_newPeers);
        for (var i = 0; i < 220; i++)
        {
            _time.UpdateCurrentTime();
            _network.Advance(50);
            peer.SendMessage([7], 0, 1, reliable: false, putBufferToPool: false);
            server.Update();
        }

        Assert.False(peer.IsConnected);
        client.Update();
        Assert.False(client.IsConnected);
    }

    [Fact]
    public void OnlyADedicatedServerInsistsOnItsPort()
    {
        CreateServer();
        Assert.Throws<InvalidOperationException>(() => CreateServer());
        CreateServer(mustListen: false).Update();
    }

    /// <summary>Threads, names and the machine's own network, with messages of several datagrams.</summary>
    [Fact]
    public void AClientWithAThreadOfItsOwnSignsInOverRealSockets()
    {
        var server = new VelocketServerConnection(_pool, 0, _newPeers, _time);
        var factory = new PeerFactory(_pool, null!);
        var peer = factory.CreateClientPeer("localhost", server.Port);
        using var model = new NetworkModel(peer, new GameInfo("", 0, "game", "player", "Name", "device"));
        ConnectedClient? client = null;
        ConnectedClient? answered = null;
        Waiting.Until(() =>
        {
            // A machine that leaves one side without time for ten seconds cuts them off, and a player comes back.
            if (model.NetworkState == NetworkModelState.Disconnected) model.Connect();
            server.Update();
            if (_newPeers.TryDequeue(out var newPeer)) client = new ConnectedClient(newPeer, new MessageSerializer(), _pool, _time);
            client?.Update(0);
            if (client is { IsAuthenticated: true } && client != answered) (answered = client).SendAuthResponse(true, "game");
            return client is { IsInitialGameStateRequested: true };
        });
        model.Disconnect();
        Waiting.Until(() =>
        {
            server.Update();
            return model.NetworkState == NetworkModelState.Disconnected && !client!.IsConnected;
        });
        server.Close();
    }

    private static void Send(IPeer client, byte value) => client.SendMessage([value], 0, 1, reliable: true);

    private static List<int> Read(IServerPeer peer)
    {
        var read = new List<int>();
        while (peer.TryGetMessage(out var message)) read.Add(message.Buffer[message.Start]);
        return read;
    }

    private VelocketServerConnection CreateServer(bool mustListen = true) =>
        new(_pool, Port, _newPeers, _time, mustListen: mustListen, createSock: CreateSock);

    private VelocketClientPeer CreateClient(string address) => new(_pool, CreateSock, address, Port);

    private SockBase CreateSock(AddressFamily family) => _network.CreateSock(_pool, family);

    private void Connect(VelocketServerConnection server, IPeer client)
    {
        do
        {
            client.Connect();
            Run(server, client);
        }
        while (client.IsConnecting);
    }

    private void Run(VelocketServerConnection server, IPeer client, int frames = 3)
    {
        for (var i = 0; i < frames; i++)
        {
            _time.UpdateCurrentTime();
            _network.Advance(50);
            client.Update();
            server.Update();
        }
    }
}
