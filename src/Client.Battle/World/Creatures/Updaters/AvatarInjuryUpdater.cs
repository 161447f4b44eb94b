/*
 * Compares each creature's health with the value kept for its avatar index and passes a loss to
 * the body's motion as a share of full health, with the place it came from. OnDeath clears the
 * stored value, so a new body in that slot starts from zero and does not flinch at its first
 * update.
 */
using System.Numerics;
using Client.Creatures;
using Tharn.Net.Gameplay;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Lets a body feel its hits: whoever loses health flinches away from where it came from.</summary>
internal sealed class AvatarInjuryUpdater(int bodyCount)
{
    private readonly float[] _health = new float[bodyCount];

    public void OnUpdate(GameStateModel gsm, in PlayerModel player, in TharnBodyData data)
    {
        var health = gsm.GameState.WorldState.Health[player.AvatarId];
        // Missing health counts as 0. From 100 down to 70, with 100 full, the hurt is 0.3.
        var (before, now) = (_health[player.AvatarIndex], health?.CurrentHealth ?? 0);
        _health[player.AvatarIndex] = now;
        var full = Vitality.Of(gsm.GameState.WorldState, player.AvatarId).Full;
        if (before <= now || full <= 0) return;
        data.Body!.GetComponent<TharnMotion>()?.Hurt((before - now) / full, FindAttacker(gsm, player.AvatarId));
    }

    public void OnDeath(GameStateModel gsm, in PlayerModel player, in TharnBodyData data)
    {
        _health[player.AvatarIndex] = 0;
        var killerId = gsm.GameState.WorldState.Dead[player.AvatarId]?.KillerId ?? 0;
        data.Body!.GetComponent<TharnMotion>()?.Hurt(0.2f, FindPosition(gsm, killerId));
    }

    private static Vector3? FindAttacker(GameStateModel gsm, uint avatarId)
    {
        if (gsm.GameState.WorldState.IncomingDamageList[avatarId] is not { Count: > 0 } damages) return null;
        // The last entry of the damage list names the source.
        return FindPosition(gsm, damages.CmpAt(damages.Count - 1).SourceId);
    }

    private static Vector3? FindPosition(GameStateModel gsm, uint entityId) => gsm.GameState.WorldState.CTransform[entityId]?.Position;
}
