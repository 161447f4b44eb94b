/*
 * Decides whether a server state and the client's own state for the same tick differ enough to
 * call the prediction wrong. RollbackSystem asks after its consistency checks, and a true answer
 * makes it mend the prediction and replay the later ticks. Four checks run in turn, and the first
 * mismatch logs both values and ends the comparison. Data that one side lacks counts as no
 * mismatch, and neither state is changed.
 */
using Engine;
using Tharn.Common.Logger;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Prediction;

public interface IGamestateComparer
{
    /// <summary>Whether the client has to take its prediction back. Both states are of the same tick.</summary>
    bool IsPredictionMissed(GameState serverState, GameState predictedState, uint clientId);
}

/// <summary>Looks at the player's place, his abilities and his shots: what he would notice, or what would lead ever further away.</summary>
public sealed class GamestateComparer : IGamestateComparer
{
    /// <summary>About 0.316 units.</summary>
    private const float MaxSquaredDistance = 0.1f;

    /// <summary>
    /// After the match has ended on the server, or without the player's Client entry in the
    /// predicted state, the answer is false before anything is compared.
    /// </summary>
    public bool IsPredictionMissed(GameState serverState, GameState predictedState, uint clientId) =>
        !SingletonUtils.MatchEnded(serverState) && predictedState.WorldState.Client[clientId] is not null
        && (PositionMismatched(serverState, predictedState, clientId) || ClientAbilityMismatched(serverState, predictedState, clientId)
            || RapidFireMismatched(serverState, predictedState, clientId) || WeaponShotsMismatched(serverState, predictedState, clientId));

    private static bool PositionMismatched(GameState server, GameState client, uint clientId)
    {
        if (server.WorldState.CTransform[clientId] is not { } right || client.WorldState.CTransform[clientId] is not { } wrong) return false;
        // Squared lengths spare a root: 0.3 units apart gives 0.09 and passes, 0.32 gives 0.1024
        // and is a miss.
        if (Vector3.DistanceSquared(right.Position, wrong.Position) <= MaxSquaredDistance) return false;
        Log.Debug(
            $"POSITION-MISPREDICT. Server (T{server.Time}): {right.Position}   Client(T{client.Time}): {wrong.Position}, "
            + $"client render frame = {Runtime.Current.Clock.Frame}");
        return true;
    }

    private static bool ClientAbilityMismatched(GameState server, GameState client, uint clientId)
    {
        foreach (var (id, ability) in server.WorldState.Ability)
        {
            // An ability that the client's state lacks is skipped, so a differing Stage is what
            // counts here.
            if (ability.AvatarId != clientId || client.WorldState.Ability[id] is not { } predicted || predicted.Stage == ability.Stage) continue;
            Log.Debug($"ABILITY-MISPREDICT. Server (T{server.Time}): {ability.Stage}   Client (T{client.Time}): {predicted.Stage}");
            return true;
        }

        return false;
    }

    private static bool RapidFireMismatched(GameState server, GameState client, uint clientId)
    {
        if (server.WorldState.RapidFirePerk[clientId] is not { } right || client.WorldState.RapidFirePerk[clientId] is not { } wrong) return false;
        // No tolerance here: with equal stages, a next tick of 120 against 121 is already a miss.
        if (right.Stage == wrong.Stage && right.NextStageTick == wrong.NextStageTick) return false;
        Log.Debug(
            $"RAPIDFIRE-MISPREDICT. S-Stage = {right.Stage}, C-Stage = {wrong.Stage}, "
            + $"S-Tick = {right.NextStageTick}, C-Tick = {wrong.NextStageTick}");
        return true;
    }

    private static bool WeaponShotsMismatched(GameState server, GameState client, uint clientId)
    {
        foreach (var (id, predicted) in client.WorldState.WeaponShot)
        {
            // The server's state settles who owns the weapon; one that is missing there has a null
            // owner and is skipped too.
            if (server.WorldState.Weapon[id]?.OwnerId != clientId || server.WorldState.WeaponShot[id] is not { } shot) continue;
            // Either difference is enough: 4 shots against 5 is a miss even with equal cooldowns.
            if (shot.ShotsFired == predicted.ShotsFired && shot.CooldownTillTick == predicted.CooldownTillTick) continue;
            Log.Debug(
                $"WEAPON-SHOT-MISPREDICT. server ShotsFired = {shot.ShotsFired}, predicted ShotsFired = {predicted.ShotsFired}, "
                + $"server CooldownTillTick = {shot.CooldownTillTick}, predicted CooldownTillTick = {predicted.CooldownTillTick}");
            return true;
        }

        return false;
    }
}
