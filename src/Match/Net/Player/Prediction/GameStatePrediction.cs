using Tharn.Sim;

namespace Tharn.Net.Prediction;

public interface IGameStatePrediction : IDisposable
{
    /// <summary>Carries the player on from one state into the next.</summary>
    /// <param name="left">The predicted state before; null when there is none.</param>
    /// <param name="right">A server state, which becomes the predicted one.</param>
    void Predict(Sample inputFrame, GameState? left, GameState right, uint clientId, bool isRollback);
}

public sealed class GameStatePrediction(ClientGameLogic gameLogic) : IGameStatePrediction
{
    public void Predict(Sample inputFrame, GameState? left, GameState right, uint clientId, bool isRollback)
    {
        if (!DataConsistencyChecker.IsConsistent(right, clientId)) return;
        if (left is not null)
        {
            if (!DataConsistencyChecker.IsConsistent(left, clientId)) return;
            LocalGamestateCopier.CopyPrediction(left, right, clientId);
        }

        var input = right.WorldState.Input.Insert(clientId);
        input.Reset();
        inputFrame.CopyToComponent(input);
        gameLogic.Execute(right, clientId, isRollback);
    }

    public void Dispose() => gameLogic.Dispose();
}

/// <summary>Whether a state can be predicted at all: the player must be in it.</summary>
public static class DataConsistencyChecker
{
    public static bool IsConsistent(GameState toCheck, uint clientId) =>
        toCheck.WorldState.Client[clientId] is not null && toCheck.WorldState.Avatar[clientId] is not null;
}
