using Tharn.Common.WorldState;
using Tharn.Common.WorldState.Personalization;
using Tharn.Net.Prediction;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Gameplay;

/// <summary>A match that runs in this very process, without a server: nothing is predicted, only blended between two ticks.</summary>
public sealed class LocalGameplayCoreModel : IGameplayCoreModel
{
    /// <summary>
    /// Seconds. What the program is behind by more is left out: nobody else plays here, and all of it would run at once afterwards.
    /// </summary>
    private const float MaxDebt = 0.2f;

    private readonly IGameInstance _gameInstance;
    private readonly IPhysicsStateSetter _physicsStateSetter;
    private readonly LocalClient _localClient;
    private readonly InputCollector _inputCollector;
    private readonly GameState _interpolatedState;
    private readonly Func<uint, MarkOwner, bool> _isHidden;
    private GameState _baseState;
    private GameState _nextState;
    private Sample _lastInput;

    /// <param name="localClient">Must be in the match already.</param>
    public LocalGameplayCoreModel(
        GameState.GameStatePools gameStatePools, IGameInstance gameInstance, IPhysicsStateSetter physicsStateSetter,
        LocalClient localClient)
    {
        _gameInstance = gameInstance;
        _physicsStateSetter = physicsStateSetter;
        _localClient = localClient;
        _inputCollector = new InputCollector(gameInstance.CurrentGameState.Time);
        var marks = new MarkPersonalizer();
        _isHidden = (id, mark) => marks.DontPack(gameInstance.CurrentGameState.WorldState, id, mark, localClient.EntityId);

        // The first tick need not wait for its time.
        gameInstance.Update(GameState.TickDurationSec);
        _baseState = CopyOfCurrent(gameStatePools);
        _nextState = CopyOfCurrent(gameStatePools);
        _interpolatedState = CopyOfCurrent(gameStatePools);
        physicsStateSetter.Init(_baseState);
    }

    public GameState CurrentState => _interpolatedState;

    public bool IsConnected { get; private set; } = true;

    public void SetInput(Sample sample) => _lastInput = sample;

    public void SelectTharn(SpawnRequest request) => _localClient.InputHolder.SpawnRequest = request;

    /// <summary>
    /// Whoever has no life left keeps what he has earned. On a server his team fights on; here nobody would see it, so the time is up and
    /// the match ends as it stands.
    /// </summary>
    public void Disconnect()
    {
        var gs = _gameInstance.CurrentGameState;
        if (gs.WorldState.Eliminated[_localClient.EntityId] is null || !SingletonUtils.MatchInProgress(gs)) return;
        gs.WorldState.Match[SingletonUtils.EntityId]!.StateTimeout = gs.Time;
        while (!SingletonUtils.MatchEnded(gs)) _gameInstance.Update(GameState.TickDurationSec);
    }

    public void UpdateState(TimeData time)
    {
        var deltaTime = Math.Clamp(MaxDebt - _gameInstance.TimeCapacitor, 0, time.ScaledDeltaTime);

        // The match runs one tick at most each time, and on a slow machine a frame lasts longer.
        do
        {
            var part = Math.Min(deltaTime, GameState.TickDurationSec);
            deltaTime -= part;
            Advance(part, time.UnscaledRealTimeSinceStartUp - deltaTime);
        }
        while (deltaTime > 0);

        var fraction = _gameInstance.TimeCapacitor % GameState.TickDurationSec / GameState.TickDurationSec;
        GameStateInterpolator.Interpolate(_interpolatedState, _baseState, _nextState, _baseState.Time, fraction);
        _interpolatedState.RuleBook = _gameInstance.CurrentGameState.RuleBook;
        _physicsStateSetter.SetState(_interpolatedState);
    }

    public void Dispose()
    {
        _gameInstance.Dispose();
        _physicsStateSetter.Reset();
    }

    private void Advance(float deltaTime, double realTime)
    {
        // Input is taken at the last moment, right before its tick: the creature answers at once.
        var isTickDue = _gameInstance.TimeCapacitor + deltaTime > GameState.TickDurationSec;
        var simTime = new SimTime
        {
            PredictedClientTick = isTickDue ? _nextState.Time : _nextState.Time - 1,
            RealtimeSinceStartup = realTime,
        };
        _inputCollector.AddInput(_lastInput, simTime);
        var inputs = _inputCollector.GetCollectedInputToApply(simTime);
        if (inputs.Count > 0) _localClient.InputHolder.Frame = inputs[^1];

        _gameInstance.Update(deltaTime);
        if (_gameInstance.MatchState == MatchState.ReadyToDispose) IsConnected = false;
        if (_gameInstance.CurrentGameState.Time != _nextState.Time) TakeNextState();
    }

    private void TakeNextState()
    {
        (_baseState, _nextState) = (_nextState, _baseState);
        _nextState.Copy(_gameInstance.CurrentGameState);
        _nextState.ServerTime = _nextState.ClientTime = _nextState.Time;

        // What a state goes through on its way over a network, where nobody learns whom others have marked.
        Personalizer.PrePack(_nextState.WorldState);
        Personalizer.PostUnpack(_nextState.WorldState);
        _nextState.WorldState.MarkOwner.Delete(_isHidden);
    }

    private GameState CopyOfCurrent(GameState.GameStatePools pools)
    {
        var copy = new GameState(pools);
        copy.Copy(_gameInstance.CurrentGameState);
        return copy;
    }
}
