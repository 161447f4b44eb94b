using Tharn.Sim;

namespace Tharn.Net.Prediction;

/// <summary>Makes the state to show out of what the server sends.</summary>
public interface IReplicator : IDisposable
{
    GameState CurrentState { get; }

    /// <summary>One frame.</summary>
    void UpdateState(SimTime simTime, float deltaTime);

    /// <summary>The player's input for a tick that is about to be predicted.</summary>
    void AddInput(Sample sample);
}

/// <summary>Shows the verified server state as it is: a bot need not feel at home.</summary>
public sealed class BotReplicator : IReplicator
{
    private readonly INetworkModel _network;

    public BotReplicator(INetworkModel network, GameState.GameStatePools pools)
    {
        _network = network;
        CurrentState = new GameState(pools);
        CurrentState.Copy(network.InitialState);
    }

    public GameState CurrentState { get; }

    public void UpdateState(SimTime simTime, float deltaTime) => _network.CopyServerState(CurrentState, simTime.VerifiedServerTick, out _);

    public void AddInput(Sample sample)
    {
    }

    public void Dispose()
    {
    }
}
