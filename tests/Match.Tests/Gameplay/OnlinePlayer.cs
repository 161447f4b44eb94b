using System.Numerics;
using Engine;
using Match.Tests.Net;
using Tharn.Common;
using Tharn.Net;
using Tharn.Net.Bots;
using Tharn.Net.Gameplay;
using Tharn.Net.Prediction;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Match.Tests.Gameplay;

/// <summary>Somebody who plays an <see cref="OnlineMatch"/> with all that a real client has, but for the window.</summary>
internal sealed class OnlinePlayer : IDisposable
{
    private readonly OnlineMatch _match;
    private readonly LineTime _time;
    private readonly ReplicatorFactory _replicators;
    private readonly TharnWorld _view;
    private readonly BotDecisionMaker? _mind;
    private readonly InputHolder _input = new();
    private int _lastTick;

    public OnlinePlayer(OnlineMatch match, ITharnPrefabProvider? templates = null, Func<ITharnWorld, BotContext>? mind = null)
    {
        _match = match;
        _time = new LineTime(match.Network);
        _replicators = new ReplicatorFactory(false, templates ??= new TestArena(), BadConnection, _time);
        _view = new TharnWorld(templates, "View");
        if (mind is not null) _mind = new BotDecisionMaker(mind(_view));
        var peers = new PeerFactory(match.Pool, null!, family => match.Network.CreateSock(match.Pool, family));
        Model = new GameplayModel(new GameplayModelStateFactory(new GameplayServices(peers, _time, _replicators, "device")
        {
            Statistics = Statistics,
            PhysicsStateSetter = new PhysicsStateSetter(_view),
            CreateNetworkModel = (peer, info) => Network = match.CreateClient(peer, info),
        }));
        match.ClientFrame += RunFrame;
    }

    public GameplayModel Model { get; }

    public NetworkModel? Network { get; private set; }

    public FigureCounter Statistics { get; } = new();

    public BadConnectionDataStorage BadConnection { get; } = new();

    /// <summary>What the player does in the given frame, by the second.</summary>
    public Func<double, Sample> Play { get; set; } = Wander;

    public List<long> Allocated { get; } = new(100000);

    public event Action? Shown;

    public void Connect(string gameId = "arena") => Model.Connect("127.0.0.1", OnlineMatch.Port, gameId, "player", "Player");

    public void Dispose()
    {
        _match.ClientFrame -= RunFrame;
        Model.Disconnect();
        _replicators.Dispose();
        _view.Dispose();
    }

    /// <summary>Runs about and shoots around, with sharp turns.</summary>
    private static Sample Wander(double second)
    {
        var (y, x) = Math.SinCos(Math.Floor(second / 1.3) * 2.4);
        var direction = new Vector2((float)x, (float)y);
        return new Sample
        {
            MoveDirection = direction,
            LookPoint = new Vector3(direction.X, 0, direction.Y) * 50,
            FireButtonPressed = second % 4 > 2,
        };
    }

    private void RunFrame()
    {
        _time.UpdateCurrentTime();
        var before = GC.GetAllocatedBytesForCurrentThread();
        Model.Update(TimeData.Of(_time));
        Allocated.Add(GC.GetAllocatedBytesForCurrentThread() - before);
        if (Model.State != GameplayModelState.Game) return;
        if (_mind is not null)
        {
            if (Model.CurrentState.Time != _lastTick) _mind.FillInputForState(_input, Model.CurrentState, Model.ClientEntityId);
            _lastTick = Model.CurrentState.Time;
            if (_input.SpawnRequest is { } request) Model.SelectTharn(request);
            _input.SpawnRequest = null;
            Model.SetInput(_input.Frame);
            Shown?.Invoke();
            return;
        }

        var world = Model.CurrentState.WorldState;
        var me = Model.ClientEntityId;
        if (world.CTransform[me] is null && world.BlockedTransform[me] is null) Spawn();
        Model.SetInput(Play(_time.UnscaledTime));
        Shown?.Invoke();
    }

    private void Spawn()
    {
        foreach (var (id, member) in Model.CurrentState.RuleBook.DropTeamMember)
        {
            if (member.AvatarId != Model.ClientEntityId) continue;
            Model.SelectTharn(new SpawnRequest(id, 0));
            return;
        }
    }
}

/// <summary>Sums up what a client measures.</summary>
internal sealed class FigureCounter : ITechnicalStatistics
{
    public int Mispredicts { get; private set; }

    public int PacketLoss { get; private set; }

    public int Latency { get; private set; }

    public void AddFrameTime(float value, double realTime)
    {
    }

    public void AddPing(int milliseconds)
    {
    }

    public void AddIncomingTraffic(int bytes)
    {
    }

    public void AddOutgoingTraffic(int bytes)
    {
    }

    public void AddSimulationTick(int milliseconds)
    {
    }

    public void AddReplicationTick(int milliseconds)
    {
    }

    public void AddPacketLoss(int percent) { PacketLoss = Math.Max(PacketLoss, percent); All.Add(percent); }
    public List<int> All = new(100000);

    public void AddLatency(int milliseconds) => Latency = milliseconds;

    public void AddMispredict(int count) => Mispredicts += count;

    public void AddTimePad(int ticks)
    {
    }

    public void AddTimePadDelta(int ticks)
    {
    }
}
