using System.Diagnostics;
using Engine;
using Tharn.Net.Prediction;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Gameplay;

/// <summary>A match on a game server: sends the player's input there and shows what the prediction makes of it meanwhile.</summary>
public sealed class NetGameplayCoreModel : IGameplayCoreModel
{
    /// <summary>Frames between two looks at the ping.</summary>
    private const int PingPeriod = 15;

    private readonly ITechnicalStatistics _statistics;
    private readonly IReplicator _replicator;
    private readonly IPhysicsStateSetter _physicsStateSetter;
    private readonly IDebugWrapper _debugWrapper;
    private readonly SimulationTimeCalculator _simulationTimeCalculator;
    private readonly INetworkModel _network;
    private readonly InputCollector _inputCollector;
    private Sample _lastInput;

    public NetGameplayCoreModel(
        ITechnicalStatistics statistics, IReplicator replicator, IPhysicsStateSetter physicsStateSetter, IDebugWrapper debugWrapper,
        SimulationTimeCalculator simulationTimeCalculator, INetworkModel network)
    {
        _statistics = statistics;
        _replicator = replicator;
        _physicsStateSetter = physicsStateSetter;
        _debugWrapper = debugWrapper;
        _simulationTimeCalculator = simulationTimeCalculator;
        _network = network;
        _inputCollector = new InputCollector(network.InitialState.Time);
        physicsStateSetter.Init(network.InitialState);
    }

    public GameState CurrentState => _replicator.CurrentState;

    public bool IsConnected => _network.NetworkState == NetworkModelState.Connected;

    /// <summary>Counts only while the fight is on.</summary>
    public void SetInput(Sample sample)
    {
        if (SingletonUtils.MatchInProgress(CurrentState)) _lastInput = sample;
    }

    public void SelectTharn(SpawnRequest request) => _network.SendTharnSelection(request);

    public void Disconnect() => _network.Disconnect();

    public void UpdateState(TimeData time)
    {
        _simulationTimeCalculator.UpdateSimTime();
        var simTime = _simulationTimeCalculator.CurrentTime;
        SendInput(simTime);

        var start = Stopwatch.GetTimestamp();
        _replicator.UpdateState(simTime, time.UnscaledDeltaTime);
        _physicsStateSetter.SetState(CurrentState);
        _statistics.AddReplicationTick((int)Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        if (_debugWrapper.IsDebugMode && Runtime.Current.Clock.Frame % PingPeriod == 0)
            _debugWrapper.NetworkDebuggingWindow.SetPing((int)(_network.AveragePingS * 1000));
    }

    public void Dispose()
    {
        _replicator.Dispose();
        _physicsStateSetter.Reset();
    }

    private void SendInput(SimTime simTime)
    {
        var frame = _lastInput;
        if (CurrentState.WorldState.CTransform[_network.GameInfo.AvatarId] is null)
        {
            // On the server the creature may be free already. It waits until the player sees that, instead of running ahead of him.
            frame.MoveDirection = Vector2.Zero;
            frame.FireButtonPressed = false;
            frame.AbilityButtonPressedMask = default;
        }

        // The newest tick's sample leads on to the next one. Taken right before that is predicted, the creature answers a tick sooner.
        simTime.PredictedClientTick--;
        _inputCollector.AddInput(frame, simTime);
        var inputs = _inputCollector.GetCollectedInputToApply(simTime);
        _network.SendInput(inputs);
        foreach (var input in inputs) _replicator.AddInput(input);
    }
}
