using Tharn.Sim.Systems;

namespace Tharn.Sim.Physics;

/// <summary>Keeps the physics of one match at one tick, and rebuilds it only when another one is asked for.</summary>
/// <param name="history">The match's past states.</param>
/// <param name="presentState">The live state.</param>
/// <param name="timeInitSystems">What rebuilds the physics from a state, in order.</param>
public sealed class TimeMachine(IGameStateHistory history, GameState presentState, params ExecutableSystem[] timeInitSystems) : ITimeMachine
{
    private readonly GameState _presentState = presentState;
    private GameState? _pastState;

    /// <summary>How many ticks abilities and projectiles may look back.</summary>
    public const int MaxTravelDistance = 30;

    public GameState TravelToTime(int tick)
    {
        var shown = _pastState ?? _presentState;
        if (shown.Time == tick) return shown;

        shown = tick == _presentState.Time ? _presentState : history.Get(tick);
        if (shown.Time != tick) shown = _presentState;

        _pastState = shown;

        foreach (var system in timeInitSystems) system.Execute(shown);

        return shown;
    }
}
