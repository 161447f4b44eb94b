using BenchmarkDotNet.Attributes;
using Engine;
using Match.Testing;
using Tharn.Common;
using Tharn.Common.RuleBook;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Net.Prediction;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Match.Bench;

/// <summary>
/// What a frame costs a player's client in a fight of ten, before anything is drawn: 20 frames a second predict a tick, the others
/// only blend. Nothing allocates.
/// </summary>
[MemoryDiagnoser]
[InProcess]
public class ClientFrameBench
{
    private const int TimePad = 6;

    private Runtime _runtime = null!;
    private StillServer _server = null!;
    private IReplicator _replicator = null!;
    private PhysicsStateSetter _physics = null!;
    private GameStateModel _shown = null!;
    private SimTime _time;

    [GlobalSetup]
    public void Fight()
    {
        _runtime = new Runtime();
        var game = ArenaGame.Create(MatchMode.Conquest, seed: 1);
        while (game.CurrentGameState.Time < 1200) game.Tick();
        _server = new StillServer(game.CurrentGameState);
        var templates = new TestArena();
        _replicator = new ReplicatorFactory(false, templates, new BadConnectionDataStorage(), new EngineTimeService())
            .CreateClientReplicator(new FakeDebugWrapper(), new NoTechnicalStatistics(), _server);
        _physics = new PhysicsStateSetter(new TharnWorld(templates, "View"));
        _physics.Init(_server.InitialState);
        _shown = new GameStateModel(_server.InitialState, null, _server.GameInfo.AvatarId);
        _time.PredictedClientTick = game.CurrentGameState.Time;
        for (var tick = 0; tick < 2 * GameState.HistorySize; tick++) FrameWithTick();
    }

    [GlobalCleanup]
    public void End() => _runtime.Dispose();

    [Benchmark]
    public void FrameWithTick()
    {
        _replicator.AddInput(new Sample
        {
            PredictedTick = _time.PredictedClientTick, VerifiedTick = _time.PredictedClientTick - TimePad,
        });
        _time.PredictedClientTick++;
        _time.RenderClientTick = _time.PredictedClientTick - 1;
        _time.VerifiedServerTick = _time.PredictedClientTick - TimePad;
        FrameBetweenTicks();
    }

    [Benchmark]
    public void FrameBetweenTicks()
    {
        _replicator.UpdateState(_time, 0.016f);
        _physics.SetState(_replicator.CurrentState);
        _shown.Update(_replicator.CurrentState);
    }

    /// <summary>Sends the same moment of a fight for ever.</summary>
    private sealed class StillServer : INetworkModel
    {
        public StillServer(GameState state)
        {
            InitialState = new GameState(new GameState.GameStatePools());
            InitialState.Copy(state);
            GameInfo = new GameInfo("", 0, "", "", "", "") { AvatarId = state.WorldState.Movement.IdAt(0) };
            Console.WriteLine($"// {state.WorldState.Movement.Count} creatures, {state.WorldState.EntityCount} entities");
        }

        public GameInfo GameInfo { get; }

        public NetworkModelState NetworkState => NetworkModelState.Connected;

        public float AveragePingS => 0.1f;

        public float SimTimeS => 0;

        public int LastGameStateTick => InitialState.Time;

        public TableSet Rulebook => InitialState.RuleBook;

        public GameState InitialState { get; }

        public void Connect()
        {
        }

        public void Disconnect()
        {
        }

        public void CopyServerState(GameState toCopy, int tick, out bool packetLost)
        {
            packetLost = false;
            toCopy.Copy(InitialState);
            toCopy.Time = toCopy.ServerTime = tick;
        }

        public void SendInput(List<Sample> inputs)
        {
        }

        public void SendTharnSelection(SpawnRequest request)
        {
        }

        public int GetNewOutgoingTraffic() => 0;

        public int GetNewIncomingTraffic() => 0;

        public void Dispose()
        {
        }
    }
}
