using Tharn.Sim;

namespace Tharn.Net.Prediction;

public interface IGameStateInterpolator
{
    /// <summary>Fills the state with what lies between the tick and the next one. Leaves it as it is when they aren't known.</summary>
    void Interpolate(GameState toFill, int tick, float normalizedTime);
}

/// <summary>Draws from the predicted states, beyond the newest by carrying on its movement.</summary>
public sealed class GameStateInterpolator(IGameStateHistory gameStateHistory) : IGameStateInterpolator
{
    public void Interpolate(GameState toFill, int tick, float normalizedTime)
    {
        if (tick >= gameStateHistory.LastTick)
        {
            normalizedTime += 1 + (tick - gameStateHistory.LastTick);
            tick = gameStateHistory.LastTick - 1;
        }

        var baseState = gameStateHistory.Get(tick);
        var nextState = gameStateHistory.Get(tick + 1);
        if (baseState.Time == tick && nextState.Time == tick + 1) Interpolate(toFill, baseState, nextState, tick, normalizedTime);
    }

    public static void Interpolate(GameState toFill, GameState baseState, GameState nextState, int tick, float normalizedTime)
    {
        toFill.Time = tick;
        toFill.RuleBook = baseState.RuleBook;
        toFill.ServerTime = baseState.ServerTime;
        toFill.ClientTime = baseState.ClientTime;
        toFill.Projectiles = baseState.Projectiles;
        toFill.WorldState.Interpolate(baseState.WorldState, nextState.WorldState, normalizedTime);

        // Who pulls the trigger waits for flash, bang and kick: a shot is shown as soon as it is worked out, not a tick later.
        foreach (var (id, shot) in toFill.WorldState.WeaponShot)
        {
            if (nextState.WorldState.WeaponShot[id] is { } newest) shot.ShotsFired = newest.ShotsFired;
        }
    }
}
