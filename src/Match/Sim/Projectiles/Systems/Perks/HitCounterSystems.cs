/*
 * Resets the hit counters that WeaponOnHitTriggerSystem advances. One system refills a shooter's
 * countdown after a pause in hits, the other sets the sniper counter to zero outside sniper mode.
 */
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Starts the countdown of hits anew when the shooter pauses. Belongs to <see cref="WeaponOnHitTriggerSystem"/>.</summary>
public sealed class WeaponHitCountdownTimeoutSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var avatarId in gs.WorldState.WeaponHitCountdownPerk.ComponentIds) CheckTimeout(gs, avatarId);
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        // A client checks only its own avatar, and not while ticks are replayed in a rollback.
        if (!isRollback) CheckTimeout(gs, clientId);
    }

    private static void CheckTimeout(GameState gs, uint avatarId)
    {
        // During the cooldown hits are not counted either, so there is nothing to time out.
        if (gs.WorldState.WeaponHitCountdownPerk[avatarId] is not { } countdown || gs.Time < countdown.CooldownTillTick) return;

        var memberId = gs.WorldState.Avatar[avatarId]?.SelectedDropTeamMemberId ?? 0;
        if (gs.RuleBook.DropTeamWeaponHitCountdownPerk[memberId] is not { } perk) return;
        // With a last hit at tick 100 and TimeoutTicks 60, the reset comes at tick 160.
        if (gs.Time - countdown.LastHitTick < perk.TimeoutTicks) return;

        // Moving the last hit to now makes the next reset wait a whole timeout instead of coming
        // again in the next tick.
        countdown.LastHitTick = gs.Time;
        countdown.RemainingHits = perk.TargetHitCount;
        // No target is remembered, so the next hit counts as a change of target.
        countdown.TargetId = 0;
    }
}

/// <summary>Forgets a sniper's accurate hits with the end of sniping. Belongs to <see cref="WeaponOnHitTriggerSystem"/>.</summary>
public sealed class SniperProjectileImpactCounterClearSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (avatarId, counter) in gs.WorldState.SniperProjectileImpactCounter)
        {
            // An avatar without effect modifiers counts as not sniping and loses its count too.
            if (gs.WorldState.EffectModifiers[avatarId] is not { SniperMode: true }) counter.Count = 0;
        }
    }
}
