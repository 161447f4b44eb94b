using Tharn.Sim.Systems;

namespace Tharn.Sim.Physics;

/// <summary>Past states of a match by tick.</summary>
public interface IGameStateHistory
{
    /// <summary>What stands in the tick's place; its time tells which tick that really is.</summary>
    GameState Get(int tick);
}

/// <param name="history">The match's past states.</param>
/// <param name="presentState">The live state.</param>
/// <param name="timeInitSystems">What rebuilds the physics from a state, in order.</param>
public sealed class TimeMachine(IGameStateHistory history, GameState presentState, params ExecutableSystem[] timeInitSystems) : ITimeMachine
{
    /// <summary>How many ticks abilities and projectiles may look back.</summary>
    public const int MaxTravelDistance = 30;

    private GameState _pastState = presentState;

    public GameState TravelToTime(int tick)
    {
        if (_pastState.Time == tick)
        {
            return _pastState;
        }

        _pastState = tick == presentState.Time ? presentState : history.Get(tick);
        if (_pastState.Time != tick)
        {
            _pastState = presentState;
        }

        foreach (var system in timeInitSystems)
        {
            system.Execute(_pastState);
        }

        return _pastState;
    }
}
