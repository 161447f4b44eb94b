/*
 * Runs three independent perk checks for each hit on an enemy creature. CountDown and FireTriggers
 * choose effects and hand them to Fire, while ChangeSniperCooldown alters an ability's cooldown on
 * the server only. The counters live in the world state, where WeaponHitCountdownTimeoutSystem and
 * SniperProjectileImpactCounterClearSystem reset them.
 */
using Tharn.Common.Logger;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Common.RuleBook;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>
/// What perks do when a projectile hits an enemy creature: the countdown of hits on one target, the sniper's cooldown, and the triggers
/// that put a status effect on the target or the shooter. No match applies these perks yet.
/// </summary>
public sealed class WeaponOnHitTriggerSystem(IEffectFactory effects) : ProjectileDataSystemBase<Projectile, ProjectileHitScanResult>
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref ProjectileHitScanResult hit)
    {
        if (!hit.IsEnemyTharnHit()) return;

        CountDown(projectile, hit.TargetId);
        if (IsServer) ChangeSniperCooldown(projectile, hit.TargetId);
        FireTriggers(entity, projectile, hit);
    }

    protected override void InitQuery(IEntityQuery query)
    {
        base.InitQuery(query);
        // A client handles only projectiles that carry the tag for prediction.
        if (!IsServer) query.Include<PredictedClientTag>();
    }

    private void CountDown(in Projectile projectile, uint targetId)
    {
        if (State.WorldState.WeaponHitCountdownPerk[projectile.OwnerId] is not { } countdown) return;
        // Hits during the cooldown change nothing, neither the target nor the time of the last
        // hit. The tick CooldownTillTick itself counts again.
        if (State.Time < countdown.CooldownTillTick) return;

        // The owner has a countdown, but the member that fired this projectile has no rules for
        // it; the warning records the mismatch and the countdown stays as it was.
        if (State.RuleBook.DropTeamWeaponHitCountdownPerk[projectile.DropTeamId] is not { } perk)
        {
            var weaponType = State.RuleBook.DropTeamWeapon[projectile.DropTeamId]?.WeaponType;
            var isDead = State.WorldState.CTransform[projectile.OwnerId] is null;
            Log.Warning(
                $"MISSING PERK! ID: {projectile.DropTeamId}, BULLET: {projectile.WeaponType}, WEAPON: {weaponType}, DEAD: {isDead}");
            return;
        }

        var isSameTarget = countdown.TargetId == targetId;
        countdown.TargetId = targetId;
        countdown.LastHitTick = State.Time;
        countdown.RemainingHits--;
        // With TargetHitCount 3, the third counted hit in a row on one target fires. Under
        // ResetOnTargetChange a hit on another target only refills the count to 3 and isn't
        // counted itself, so three more are needed. Without that rule hits on different targets
        // add up.
        if (!isSameTarget && perk.ResetOnTargetChange)
        {
            countdown.RemainingHits = perk.TargetHitCount;
        }
        else if (countdown.RemainingHits == 0)
        {
            // Count and cooldown are renewed before the triggers are looked up, so the cycle
            // starts over even when there are none.
            countdown.RemainingHits = perk.TargetHitCount;
            countdown.CooldownTillTick = State.Time + perk.CooldownTicks;
            if (State.RuleBook.WeaponHitCountTriggers[projectile.DropTeamId] is not { } triggers) return;

            foreach (var trigger in triggers) Fire(trigger.EffectRulesId, trigger.TargetType, projectile.OwnerId, targetId);
        }
    }

    /// <summary>
    /// Adds the perk's step to the cooldown modifier of the shooter's sniper ability when the
    /// target has lost enough health: at 30 of 100 health the loss is 0.7, which meets a
    /// WeakSpotHeat of 0.5.
    /// </summary>
    private void ChangeSniperCooldown(in Projectile projectile, uint targetId)
    {
        // The negated comparison also rejects the not-a-number that GetLostHealth gives for a
        // target without health; a plain "less than" would let it pass.
        if (State.RuleBook.DropTeamChangeCooldownDurationPerk[projectile.DropTeamId] is not { } perk
            || !IsSniping(projectile.OwnerId)
            || !(GetLostHealth(targetId) >= perk.WeakSpotHeat))
        {
            return;
        }

        // Only the first sniper ability found for the shooter is changed; the method then returns.
        foreach (var (abilityId, ability) in State.WorldState.Ability)
        {
            if (ability.AvatarId != projectile.OwnerId) continue;
            if (State.RuleBook.AbilityRules[ability.RulesId]?.Type != AbilityType.Sniper) continue;

            var cooldown = State.WorldState.CooldownDurationModifier.Insert(abilityId);
            // The modifier stays between 0 and MaxModifierValue: 0.9 plus 0.2 becomes 1 at a
            // maximum of 1. Clamp throws if that maximum is negative.
            cooldown.DurationModifier = Math.Clamp(cooldown.DurationModifier + perk.CooldownModifierDelta, 0, perk.MaxModifierValue);
            return;
        }
    }

    private void FireTriggers(Ecs.Entity entity, in Projectile projectile, in ProjectileHitScanResult hit)
    {
        if (State.RuleBook.WeaponHitTriggers[projectile.DropTeamId] is not { Count: > 0 } triggers) return;

        // Counted once before the loop, so that several triggers share one result and one hit
        // doesn't count several times. Hits of a member without triggers are not counted.
        var isAccurate = CountAccurateHit(projectile);
        foreach (var trigger in triggers)
        {
            if (IsMet(trigger, entity, projectile.OwnerId, hit, isAccurate))
                Fire(trigger.EffectRulesId, trigger.EffectTargetType, projectile.OwnerId, hit.TargetId);
        }
    }

    private bool CountAccurateHit(in Projectile projectile)
    {
        if (State.RuleBook.DropTeamAccuracyBonusPerk[projectile.DropTeamId] is not { } perk
            || State.WorldState.SniperProjectileImpactCounter[projectile.OwnerId] is not { } counter)
        {
            return false;
        }

        // The hit that fills the counter is already accurate: with ActivationCount 3 the third hit
        // returns true, and so do later ones until the counter is cleared.
        if (counter.Count < perk.ActivationCount) counter.Count++;
        return counter.Count >= perk.ActivationCount;
    }

    /// <summary>
    /// A trigger's flags only narrow it: one that is not set lets the hit pass, and all that are
    /// set must hold together.
    /// </summary>
    private bool IsMet(DropTeamOnHitEffectTrigger trigger, Ecs.Entity entity, uint ownerId, in ProjectileHitScanResult hit, bool isAccurate)
    {
        // Id 0 means that no weak spot was hit. The id also picks whose health the last condition
        // reads, which is the weak spot's and not the creature's.
        var isWeakSpot = hit.TargetWeakSpotId != 0;
        // The health condition applies only to weak spots and thresholds above zero. The loss must
        // exceed the threshold, unlike the sniper check, where equal is enough; a weak spot
        // without health fails.
        return (!trigger.IsEmpowered || World.GetTable<ProjectileEmpowered>().HasComponent(entity))
            && (!trigger.IsSniper || IsSniping(ownerId))
            && (trigger.HitTargetType & (isWeakSpot ? HitTargetType.EnemyWeakSpot : HitTargetType.Enemy)) != 0
            && (!trigger.IsAccuracyPerk || isAccurate)
            && (!trigger.IsInfectionDotGem || World.GetTable<ProjectileInfection>().HasComponent(entity))
            && (!isWeakSpot || trigger.WeakSpotHeat <= 0 || GetLostHealth(hit.TargetWeakSpotId) > trigger.WeakSpotHeat);
    }

    /// <summary>Clients leave what happens to others to the server.</summary>
    private void Fire(uint effectRulesId, EffectTargetType target, uint ownerId, uint targetId)
    {
        switch (target)
        {
            case EffectTargetType.Self:
                // Created on clients as well, so the shooter sees effects on itself without
                // waiting for the server.
                effects.CreateEffect(State, ownerId, effectRulesId, 0, 0);
                break;
            case EffectTargetType.Enemy:
                if (IsServer) effects.CreateEffect(State, targetId, effectRulesId, 0, 0);
                break;
            default:
                Log.Warning($"Target '{target}' is not implemented.");
                break;
        }
    }

    private bool IsSniping(uint avatarId) => State.WorldState.EffectModifiers[avatarId] is { SniperMode: true };

    /// <summary>The share of its health that an entity has lost; not a number when it has none.</summary>
    private float GetLostHealth(uint entityId) =>
        State.WorldState.Health[entityId] is { } health ? 1 - health.CurrentHealth / health.MaxHealth : float.NaN;
}
