using Engine;
using Match.Testing;
using Tharn.Common;
using Tharn.Net;
using Tharn.Sim;
using Velockets.Pools;
using Velockets.Testing;

namespace Match.Tests.Net;

/// <summary>A server with a match of bots, and clients on a simulated line, all in one process and in simulated time.</summary>
internal sealed class OnlineMatch : IDisposable
{
    public const int FrameMs = 50;
    public const int Port = 2345;
    private const int ClientStepsPerFrame = 3;

    private readonly Runtime _runtime = new();
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly SpeedUpTimeService _time = new();
    private readonly MessageSerializer _serializer = new(checksRuleBooks: true);
    private readonly PeerQueue _newPeers = new();
    private readonly VelocketServerConnection _connection;
    private readonly List<IConnectedClient> _waiting = [];
    private readonly List<IGameInstance> _games = [];
    private readonly List<NetworkModel> _clients = [];
    private readonly Clock _clock;
    private float _serverDebt;

    /// <param name="createGame">Another match than one in the test arena.</param>
    public OnlineMatch(LineConditions line = default, int bots = 5, int seed = 1, Func<ITime, GameInstance>? createGame = null)
    {
        Network = new SimulatedNetwork(seed) { Line = line };
        _clock = new Clock(Network);
        _connection = new VelocketServerConnection(
            Pool, Port, _newPeers, _time, createSock: family => Network.CreateSock(Pool, family));
        Game = createGame?.Invoke(_time) ?? ArenaGame.Create(MatchMode.Conquest, seed, bots, time: _time);
        _games.Add(Game);
    }

    /// <summary>A frame of the clients, of which there are several in one of the server's.</summary>
    public event Action? ClientFrame;

    public SimulatedNetwork Network { get; }

    public ByteBufferPool Pool { get; } = new();

    public GameInstance Game { get; }

    /// <summary>Its process stands still, while the network goes on. Afterwards it makes up for that as any server does.</summary>
    public bool IsServerFrozen { get; set; }

    public IEnumerable<string> Errors => _log.Errors;

    public IReadOnlyList<(EngineLogLevel Level, string Text)> Log => _log.Lines;

    public GameInfo CreateInfo(string playerId, string gameId = "arena", string deviceId = "device") =>
        new("127.0.0.1", Port, gameId, playerId, "Name of " + playerId, deviceId);

    public IPeer CreatePeer() => new VelocketClientPeer(Pool, family => Network.CreateSock(Pool, family), "127.0.0.1", Port);

    /// <summary>A client that begins to connect.</summary>
    public NetworkModel Join(string playerId, string gameId = "arena", string deviceId = "device") =>
        Join(CreatePeer(), CreateInfo(playerId, gameId, deviceId));

    public NetworkModel Join(IPeer peer, GameInfo info)
    {
        var client = CreateClient(peer, info);
        client.Connect();
        return client;
    }

    /// <summary>For somebody who connects it himself.</summary>
    public NetworkModel CreateClient(IPeer peer, GameInfo info)
    {
        var client = new NetworkModel(peer, info, _clock, hasThread: false);
        _clients.Add(client);
        return client;
    }

    public void Forget(NetworkModel client) => _clients.Remove(client);

    /// <summary>As the server's loop meets him.</summary>
    public void AddPeer(IServerPeer peer) => _newPeers.Enqueue(peer);

    public NetworkModel JoinAndWait(string playerId, string deviceId = "device")
    {
        var client = Join(playerId, deviceId: deviceId);
        Run(() => client.NetworkState == NetworkModelState.Connected);
        return client;
    }

    public void Run(Func<bool> until, int seconds = 30)
    {
        for (var frames = seconds * 1000 / FrameMs; !until(); frames--)
        {
            Assert.True(frames > 0, "It did not happen in time.");
            RunFrame();
        }
    }

    public void RunSeconds(double seconds)
    {
        for (var frames = seconds * 1000 / FrameMs; frames > 0; frames--) RunFrame();
    }

    public void RunFrame()
    {
        _time.UpdateCurrentTime();
        RunServer();
        for (var i = 0; i < ClientStepsPerFrame; i++)
        {
            Network.Advance(i == 0 ? FrameMs - (ClientStepsPerFrame - 1) * 16 : 16);
            foreach (var client in _clients) client.Step();
            ClientFrame?.Invoke();
        }
    }

    public void EndGame()
    {
        if (_games.Remove(Game)) Game.Dispose();
    }

    public void Dispose()
    {
        EndGame();
        _log.Dispose();
        _runtime.Dispose();
    }

    private void RunServer()
    {
        _serverDebt += GameState.TickDurationSec;
        if (IsServerFrozen) return;
        _connection.Update();
        while (_newPeers.TryDequeue(out var peer)) _waiting.Add(new ConnectedClient(peer, _serializer, Pool, _time));
        foreach (var client in _waiting) client.Update(0);
        _waiting.RemoveAll(client => !client.IsConnected);
        var signedIn = _waiting.FindAll(client => client.IsAuthenticated);
        _waiting.RemoveAll(client => client.IsAuthenticated);
        MatchMaker.ReconnectClientsToExistingInstances(_games, signedIn);
        MatchMaker.DispatchClientsToExistingInstances(_games, signedIn, 12);
        foreach (var game in _games)
        {
            game.Update(_serverDebt);
            for (var step = 1; step < ClientStepsPerFrame && game.TimeCapacitor > 2 * GameState.TickDurationSec; step++) game.Update(0);
        }

        _serverDebt = 0;
    }

    private sealed class Clock(SimulatedNetwork network) : TimeProvider
    {
        public override long TimestampFrequency => 1000;

        public override long GetTimestamp() => network.Now;
    }
}
