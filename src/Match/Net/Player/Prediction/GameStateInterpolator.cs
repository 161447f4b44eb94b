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

        // Who pulls the trigger or uses an ability waits for the answer: both are shown as soon as they are worked out, not a tick later.
        foreach (var (id, shot) in toFill.WorldState.WeaponShot)
        {
            if (nextState.WorldState.WeaponShot[id] is { } newest) shot.ShotsFired = newest.ShotsFired;
        }

        // Only the wind-up: later stages come with what they do to the creature. A scope that opened after its stage would sound twice.
        foreach (var (id, ability) in toFill.WorldState.Ability)
        {
            if (nextState.WorldState.Ability[id] is { Stage: AbilityStage.FirstStageCharge } newest) ability.Stage = newest.Stage;
        }
    }
}
