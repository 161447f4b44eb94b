namespace Tharn.Sim.Physics;

/// <summary>
/// Shows a shooter's target where the shooter saw it: puts the physics of a match back to a past tick. Whoever travels returns to
/// the present before leaving, in a finally block.
/// </summary>
public interface ITimeMachine
{
    /// <summary>The state of that tick, with all bodies where they stood; the present when the tick is no longer known.</summary>
    GameState TravelToTime(int tick);
}
