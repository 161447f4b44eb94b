using Engine;
using Tharn.Common.History;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Tharn.Net.Prediction;

public interface IRollbackSystem
{
    /// <summary>Compares a server state with what was predicted for its tick, and mends the prediction. True when it was wrong.</summary>
    bool ProcessMissIfExists(GameState newGameState, uint clientId);
}

/// <summary>Puts the player where the server has him and plays the ticks since then again, with the input that he gave.</summary>
public sealed class RollbackSystem(
    IGameStateHistory gameStateHistory, IGameStatePrediction prediction, IHistory<Sample> inputHistory, IDebugWrapper debugWrapper)
    : IRollbackSystem
{
    /// <summary>Ticks between two corrections: the server has to hear of the first before the second makes sense.</summary>
    private const int MaxDifferenceForComparing = 7;

    private readonly GamestateComparer _gamestateComparer = new();
    private int _rollbackCount;
    private int _lastRollbackTime = int.MinValue;

    public bool ProcessMissIfExists(GameState newGameState, uint clientId)
    {
        var tick = newGameState.Time;
        if (tick < _lastRollbackTime + MaxDifferenceForComparing || gameStateHistory.GetValidState(tick) is not { } predicted) return false;
        if (!DataConsistencyChecker.IsConsistent(newGameState, clientId) || !DataConsistencyChecker.IsConsistent(predicted, clientId))
            return false;
        if (!_gamestateComparer.IsPredictionMissed(newGameState, predicted, clientId)) return false;

        _lastRollbackTime = tick;
        debugWrapper.NetworkDebuggingWindow.SetMissPredictCounter(++_rollbackCount);
        var lastTick = gameStateHistory.LastTick;
        LocalGamestateCopier.RollbackPrediction(newGameState, predicted, gameStateHistory.Get(lastTick), clientId);
        for (; tick < lastTick; tick++)
        {
            var (left, right) = (gameStateHistory.Get(tick), gameStateHistory.Get(tick + 1));
            prediction.Predict(inputHistory.Get(tick), left, right, clientId, isRollback: true);
        }

        return true;
    }

    /// <summary>Marks the player's place in the scene, for developers.</summary>
    public void DrawMarker(GameState gs, uint clientId, Color color)
    {
        if (debugWrapper.IsDebugMode && gs.WorldState.CTransform[clientId] is { } transform)
            debugWrapper.NetworkDebuggingWindow.CreateGameMarker(transform.Position, color);
    }
}
