using Tharn.Sim;

namespace Tharn.Net.Gameplay;

/// <summary>One match as the player's client runs it: takes his input, moves the match on and gives the state to show.</summary>
public interface IGameplayCoreModel : IDisposable
{
    /// <summary>The state of this frame.</summary>
    GameState CurrentState { get; }

    bool IsConnected { get; }

    /// <summary>One frame.</summary>
    void UpdateState(TimeData time);

    /// <summary>Holds until the next call.</summary>
    void SetInput(Sample sample);

    void SelectTharn(SpawnRequest request);

    void Disconnect();
}
