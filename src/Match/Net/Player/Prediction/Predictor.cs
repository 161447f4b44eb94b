using Tharn.Common.History;
using Tharn.Common.Logger;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Prediction;

/// <summary>
/// Runs the player ahead of the server: each tick is a server state of some ticks ago with the player's own data carried on in it.
/// </summary>
public sealed class Predictor(
    int firstState, IGameStateHistory localGameStateHistory, IGameStatePrediction gameStatePrediction, IHistory<Sample> inputHistory,
    INetworkModel network, IRollbackSystem rollbackSystem, IPacketLossStatistic packetLossStatistic) : IDisposable
{
    /// <summary>Farther behind than this, the client jumps.</summary>
    private const int MaxVerifiedTickDelta = 5;

    private int _lastPredictedTick = firstState;

    public void Process(SimTime simTime, uint clientId, out bool hadMispredict)
    {
        hadMispredict = false;
        if (simTime.IsSetBack) GoBack(simTime.VerifiedServerTick);
        else if (simTime.VerifiedServerTick - _lastPredictedTick > MaxVerifiedTickDelta) CatchUp(simTime.VerifiedServerTick, clientId);
        while (_lastPredictedTick < simTime.PredictedClientTick)
        {
            var input = inputHistory.Get(_lastPredictedTick);
            if (input.PredictedTick != _lastPredictedTick && input.PredictedTick >= 1)
                Log.Warning($"WrongInput: {input.PredictedTick} => {_lastPredictedTick}");

            var left = localGameStateHistory.GetValidState(_lastPredictedTick);
            var tick = ++_lastPredictedTick;
            var right = localGameStateHistory.Get(tick);
            CopyServerState(right, input.VerifiedTick, out var isGuess);

            // Before the tick counts as predicted: the correction must not reach it.
            if (!isGuess) hadMispredict |= rollbackSystem.ProcessMissIfExists(right, clientId);
            right.Time = right.ClientTime = tick;
            localGameStateHistory.MarkStateOverwritten(tick);
            gameStatePrediction.Predict(input, left, right, clientId, isRollback: false);
        }
    }

    public void Dispose() => gameStatePrediction.Dispose();

    /// <summary>What was predicted beyond the tick never came to be.</summary>
    private void GoBack(int tick)
    {
        Log.Info($"The server's time was set back: verified server tick is {tick}, last predicted tick is {_lastPredictedTick}.");
        localGameStateHistory.ForgetAfter(tick - 1);
        CopyServerState(localGameStateHistory.Get(tick), tick, out _);
        localGameStateHistory.MarkStateOverwritten(tick);
        _lastPredictedTick = tick;
    }

    private void CatchUp(int tick, uint clientId)
    {
        var state = localGameStateHistory.Get(tick);
        CopyServerState(state, tick, out _);
        localGameStateHistory.MarkStateOverwritten(tick);
        var message = $"Client simulation is too far behind: verified server tick is {tick}, last predicted tick is {_lastPredictedTick}, "
            + $"last input tick is {inputHistory.LastTick}. Skipping time...";
        // A map that loads and the slow motion of the end both leave the client behind, but then the player has nothing to steer.
        if (state.WorldState.CTransform[clientId] is null || SingletonUtils.MatchEnded(state)) Log.Info(message);
        else Log.Warning(message);
        _lastPredictedTick = tick;
    }

    private void CopyServerState(GameState copyTo, int tick, out bool packetLost)
    {
        network.CopyServerState(copyTo, tick, out packetLost);
        packetLossStatistic.Add(!packetLost, tick);
        if (localGameStateHistory.RuleBookVersion < RuleBookUtils.GetVersion(copyTo.RuleBook))
            localGameStateHistory.UpdateRulebook(copyTo.RuleBook);
    }
}
