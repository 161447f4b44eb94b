using Engine;
using Tharn.Common.Logger;
using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Prediction;

/// <summary>Tells a prediction that may stay from one that the player would stumble over.</summary>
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

    public bool IsPredictionMissed(GameState serverState, GameState predictedState, uint clientId)
    {
        var (server, client) = (serverState.WorldState, predictedState.WorldState);
        if (SingletonUtils.MatchEnded(serverState) || client.Client[clientId] is null) return false;
        return PositionMismatched(server, client, clientId, serverState.Time)
            || AbilityMismatched(server, client, clientId, serverState.Time)
            || RapidFireMismatched(server, client, clientId) || WeaponShotsMismatched(server, client, clientId);
    }

    private static bool PositionMismatched(TableSet server, TableSet client, uint clientId, int tick)
    {
        if (server.CTransform[clientId] is not { } right || client.CTransform[clientId] is not { } wrong) return false;
        if (Vector3.DistanceSquared(right.Position, wrong.Position) <= MaxSquaredDistance) return false;
        Log.Debug(
            $"POSITION-MISPREDICT. Server (T{tick}): {right.Position}   Client(T{tick}): {wrong.Position}, "
            + $"client render frame = {Runtime.Current.Clock.Frame}");
        return true;
    }

    private static bool AbilityMismatched(TableSet server, TableSet client, uint clientId, int tick)
    {
        foreach (var (id, ability) in server.Ability)
        {
            if (ability.AvatarId != clientId || client.Ability[id] is not { } predicted || predicted.Stage == ability.Stage) continue;
            Log.Debug($"ABILITY-MISPREDICT. Server (T{tick}): {ability.Stage}   Client (T{tick}): {predicted.Stage}");
            return true;
        }

        return false;
    }

    private static bool RapidFireMismatched(TableSet server, TableSet client, uint clientId)
    {
        if (server.RapidFirePerk[clientId] is not { } right || client.RapidFirePerk[clientId] is not { } wrong) return false;
        if (right.Stage == wrong.Stage && right.NextStageTick == wrong.NextStageTick) return false;
        Log.Debug(
            $"RAPIDFIRE-MISPREDICT. S-Stage = {right.Stage}, C-Stage = {wrong.Stage}, "
            + $"S-Tick = {right.NextStageTick}, C-Tick = {wrong.NextStageTick}");
        return true;
    }

    private static bool WeaponShotsMismatched(TableSet server, TableSet client, uint clientId)
    {
        foreach (var (id, predicted) in client.WeaponShot)
        {
            if (server.Weapon[id]?.OwnerId != clientId || server.WeaponShot[id] is not { } shot) continue;
            if (shot.ShotsFired == predicted.ShotsFired && shot.CooldownTillTick == predicted.CooldownTillTick) continue;
            Log.Debug(
                $"WEAPON-SHOT-MISPREDICT. server ShotsFired = {shot.ShotsFired}, predicted ShotsFired = {predicted.ShotsFired}, "
                + $"server CooldownTillTick = {shot.CooldownTillTick}, predicted CooldownTillTick = {predicted.CooldownTillTick}");
            return true;
        }

        return false;
    }
}
