using Engine;
using Match.Testing;
using Match.Tests.Net;
using Tharn.Net;
using Tharn.Net.Bots;
using Tharn.Net.Gameplay;
using Tharn.Net.Prediction;
using Tharn.Sim.Physics;

namespace Match.Tests.Gameplay;

/// <summary>A bot that plays an <see cref="OnlineMatch"/> through all that a player's client has, but for the window.</summary>
internal sealed class OnlinePlayer : IDisposable
{
    private readonly OnlineMatch _match;
    private readonly LineTime _time;
    private readonly TharnWorld _view;
    private readonly ReplicatorFactory _replicators;
    private readonly BotDecisionMaker _mind;
    private readonly InputHolder _input = new();
    private int _lastTick;

    /// <param name="isBot">Without prediction.</param>
    public OnlinePlayer(OnlineMatch match, ITharnPrefabProvider? templates = null, bool isBot = false)
    {
        _match = match;
        _time = new LineTime(match.Network);
        templates ??= new TestArena();
        _view = new TharnWorld(templates, "View");
        _replicators = new ReplicatorFactory(isBot, templates, new BadConnectionDataStorage(), _time);
        _mind = new BotDecisionMaker(new BotContext(
            _view, new NoCatalogSettingProvider(new SeededRandom(1)),
            new BotNavigation(MapNavigation.GetWorld(templates.GetMapPrefab(TestArena.MapId))), 1));
        Servers = new ServerInThisProcess(match);
        var peers = new PeerFactory(match.Pool, Servers, family => match.Network.CreateSock(match.Pool, family));
        Model = new GameplayModel(new GameplayModelStateFactory(new GameplayServices(peers, _time, _replicators, "device")
        {
            PhysicsStateSetter = new PhysicsStateSetter(_view),
            CreateNetworkModel = match.CreateClient,
        }));
        match.ClientFrame += RunFrame;
    }

    /// <summary>After each frame of a match.</summary>
    public event Action? Shown;

    public GameplayModel Model { get; }

    public ServerInThisProcess Servers { get; }

    /// <summary>Its main thread hangs, while the network goes on.</summary>
    public bool IsFrozen { get; set; }

    /// <summary>Bytes that the frame took.</summary>
    public long Allocated { get; private set; }

    public void Connect(string gameId = "arena") => Model.Connect("127.0.0.1", OnlineMatch.Port, gameId, "player", "Player");

    public void ConnectAndWait()
    {
        Connect();
        _match.Run(() => Model.State == GameplayModelState.Game);
    }

    public void Dispose()
    {
        _match.ClientFrame -= RunFrame;
        Model.Disconnect();
        _replicators.Dispose();
        _view.Dispose();
    }

    private void RunFrame()
    {
        if (IsFrozen) return;
        _time.UpdateCurrentTime();
        Allocated = GC.GetAllocatedBytesForCurrentThread();
        Model.Update(TimeData.Of(_time));
        Allocated = GC.GetAllocatedBytesForCurrentThread() - Allocated;
        if (Model.State != GameplayModelState.Game) return;
        if (Model.CurrentState.Time != _lastTick) _mind.FillInputForState(_input, Model.CurrentState, Model.ClientEntityId);
        _lastTick = Model.CurrentState.Time;
        if (_input.SpawnRequest is { } request) Model.SelectTharn(request);
        _input.SpawnRequest = null;
        Model.SetInput(_input.Frame);
        Shown?.Invoke();
    }

    /// <summary>The online match as the server that a client starts for itself.</summary>
    internal sealed class ServerInThisProcess(OnlineMatch match) : IServerFactory, IGameServer
    {
        public bool IsShutDown { get; private set; }

        public IGameServer CreateServer(PeerQueue connectedPeers, bool disableUserCountRestriction, bool speedUp)
        {
            while (connectedPeers.TryDequeue(out var peer)) match.AddPeer(peer);
            return this;
        }

        public void ShutDown() => IsShutDown = true;
    }
}
