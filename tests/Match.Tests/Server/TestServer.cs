/*
 * Runs a ServerEngineRunner in memory for tests, standing in for its connection, host information
 * and match factory. A test calls Start, lets peers join and then steps frames with Frame or Run;
 * nothing moves between those calls. Join and AskForGames make a PeerBridge, put its server end
 * into the queue of new peers and send packed messages from its client end. TestBackend takes the
 * place of the backend: it notes calls in order and answers through delegates that a test can
 * replace.
 */
using System.Runtime.CompilerServices;
using Common.Packer;
using Engine;
using Match.Testing;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Server.Tool;
using Tharn.Common;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Server;
using Tharn.Server.Meta;
using Tharn.Sim;
using Tharn.Sim.Rules;
using Tharn.Startup;
using Velockets.Pools;

namespace Match.Tests.Server;

/// <summary>A game server with matches in the test arena, whose frames, clock, players and backend are the test's.</summary>
internal sealed class TestServer : IDisposable, IServerConnection, IHostInfoProvider, IGameInstanceFactory
{
    public const int MaxMatches = 2;

    private readonly Runtime _runtime = new();
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly ManualTime _time = new();
    private readonly PeerQueue _newPeers = new();
    private readonly ByteBufferPool _pool = new();
    /// <summary>
    /// Counts debug matches only, and is raised before use, so their ids are debug1, debug2 and so
    /// on.
    /// </summary>
    private int _matches;

    public TestServer()
    {
        // Telemetry and Backend are declared further down but already set here, because property
        // initializers run before the constructor's body.
        Runner = new ServerEngineRunner(new ServerParts(
            this, _newPeers, new MessageSerializer(), _pool, _time, new GamePlaySettings(), Telemetry, Backend, this)
        {
            CreateDebug = (_, bots) => ArenaGame.Begin(MatchMode.Conquest, 1, time: _time, id: $"debug{++_matches}", bots: bots),
            GameInstanceFactory = this,
            MaxMatches = MaxMatches,
        });
    }

    public ServerEngineRunner Runner { get; }

    public Telemetry Telemetry { get; } = new();

    public TestBackend Backend { get; } = new();

    public IEnumerable<string> Log => _log.Lines.Select(line => line.Text);

    public IEnumerable<string> Errors => _log.Errors;

    public bool IsClosed { get; private set; }

    public ITime Time => _time;

    public double Now => _time.UnscaledTime;

    public bool IsQuitting => _runtime.IsQuitting;

    public int Port => 7;

    public string DnsHost => "dns";

    public string VelHost => "vel";

    public string ExtHost => "ext";

    public void Start() => Runner.Start(new BuildInfoProvider());

    /// <summary>Somebody who connects, and says who he is if he has a name.</summary>
    public LocalPeer Join(string? id, string gameId = "")
    {
        var bridge = new PeerBridge(_pool);
        bridge.Client.Connect();
        _newPeers.Enqueue(bridge.Server);
        // Without an id the peer is connected but silent, which lets a test look at players who
        // never say who they are. The message is sent at once, before the server's next frame.
        if (id is not null) Say(bridge, new AuthRequest(gameId, id, id, "device"));
        return bridge.Server;
    }

    /// <summary>
    /// Asks as a fresh client and returns the raw bytes of the first answer; it moves the server's
    /// clock by two frames on the way.
    /// </summary>
    public byte[] AskForGames()
    {
        var bridge = new PeerBridge(_pool);
        bridge.Client.Connect();
        _newPeers.Enqueue(bridge.Server);
        Say(bridge, default(GameListRequest));
        Run(0.1);
        // The answer is still at the server's end until the bridge carries it over.
        bridge.Update();
        Assert.True(bridge.Client.TryGetMessage(out var answer));
        // The message is only a stretch of its buffer; the range copies it into an array of its
        // own.
        return answer.Buffer[answer.Start..(answer.Start + answer.Length)];
    }

    /// <summary>
    /// Runs whole frames until at least the given time has passed. One second takes 20 frames of
    /// 0.05001, so the clock ends at about 1.0002, just past the limit a test waits for; zero
    /// seconds run no frame.
    /// </summary>
    public void Run(double seconds, double frame = 0.05001)
    {
        for (var left = seconds; left > 0; left -= frame) Frame(frame);
    }

    public void Frame(double seconds = 0.05001)
    {
        // The step has to be set first, as the clock takes it over when it is updated during the
        // frame.
        _time.Step = seconds;
        _runtime.Step(seconds);
    }

    public void Dispose()
    {
        _log.Dispose();
        _runtime.Dispose();
    }

    void IServerConnection.Update()
    {
    }

    void IServerConnection.Close() => IsClosed = true;

    /// <summary>
    /// Ignores the requested map, except for "broken", and the given pools: each match is in the
    /// arena. The id is kept, so that tests can find the match they asked for.
    /// </summary>
    GameInstanceBuilder IGameInstanceFactory.CreateSequential(LocalGame game, GameState.GameStatePools pools)
    {
        // Lets a test see what the server does when a match can't be created.
        if (game.MapId == "broken") throw new InvalidOperationException("no such map");
        return ArenaGame.Begin(MatchMode.Conquest, 1, time: _time, id: game.GameId, isDebug: false);
    }

    private static void Say<T>(PeerBridge bridge, T message)
        where T : struct, IMessage
    {
        var packer = new BitPacker();
        // The size of the largest AuthRequest has to do for the other messages sent here, too.
        var buffer = new byte[AuthRequest.MaxSize];
        packer.Reset(buffer, 0, buffer.Length);
        packer.PackMessage(message);
        bridge.Client.SendMessage(buffer, 0, packer.ByteCount, true);
        bridge.Update();
    }

    /// <summary>
    /// A clock that stands still until UpdateCurrentTime, where each call adds Step once more.
    /// TimeScale is stored but has no effect, so scaled and unscaled time are the same.
    /// </summary>
    private sealed class ManualTime : ITimeService
    {
        public double Step { get; set; }

        public double TimeScale { get; set; } = 1;

        public double UnscaledDeltaTime { get; private set; }

        public double ScaledTime => UnscaledTime;

        public double UnscaledTime { get; private set; }

        /// <summary>The work itself takes no time.</summary>
        public long ElapsedMilliseconds => 0;

        /// <summary>
        /// Assigns from right to left: Step becomes the delta, and the delta is then added to the
        /// time.
        /// </summary>
        public void UpdateCurrentTime() => UnscaledTime += UnscaledDeltaTime = Step;

        public void ResetScaledTime()
        {
        }
    }
}

/// <summary>A backend that says what the test wants and remembers what it was told.</summary>
internal sealed class TestBackend : IGameMetaContext
{
    /// <summary>
    /// One entry per noted call, in order, with the game's id or the port where there is one;
    /// Update leaves no entry.
    /// </summary>
    public List<string> Calls { get; } = [];

    public List<FullGameCreationRequest> Requests { get; private set; } = [];

    /// <summary>
    /// Asked anew for each game, so a test can swap it at any time or return a task that it
    /// completes later.
    /// </summary>
    public Func<Task<bool>> Accept { get; set; } = () => Task.FromResult(true);

    /// <summary>
    /// The default is an empty list of teams, which is a different answer from null.
    /// </summary>
    public Func<Task<IReadOnlyList<Team>?>> Extend { get; set; } = () => Task.FromResult<IReadOnlyList<Team>?>([]);

    public bool IsConnected => true;

    public bool SendsPlayers { get; set; }

    public bool ResultsPending { get; set; }

    /// <summary>Only that there is one counts here.</summary>
    public TharnCatalog? LastCatalog { get; set; } = (TharnCatalog)RuntimeHelpers.GetUninitializedObject(typeof(TharnCatalog));

    public double LastGameCreationTime { get; set; }

    public void CreateApi() => Calls.Add("api");

    public void Connect() => Calls.Add("connect");

    public void GetCatalog() => Calls.Add("catalog");

    public void RequestGames(int gamePort, List<FullGameCreationRequest> requests, string region)
    {
        Calls.Add("games " + gamePort);
        // Holds the caller's own list of the latest request only, not a copy.
        Requests = requests;
    }

    public Task<bool> AcceptGame(string gameId)
    {
        // Noted before the answer is asked for, so the call shows even while its task is pending
        // or if Accept throws.
        Calls.Add("accept " + gameId);
        return Accept();
    }

    public void RejectGame(string gameId, string reason) => Calls.Add($"reject {gameId}: {reason}");

    public void ReportGameResults(string gameId, IEnumerable<IGameMember> players, DirezIrorodedGameStatistics statistics) =>
        Calls.Add("results " + gameId);

    public Task<IReadOnlyList<Team>?> ExtendGame(IMetaTeams teams, IReadonlyBundle mmAttributes, string gameId)
    {
        Calls.Add("extend " + gameId);
        return Extend();
    }

    public void Update()
    {
    }

    public void OnShutdown() => Calls.Add("shutdown");

    public void Stop() => Calls.Add("stop");
}
