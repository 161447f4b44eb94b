/*
 * Raises the shooter's rapid fire count for each hit on an enemy tower or creature, up to the
 * threshold of the perk. At the highest stage a hit on a creature also puts an effect on it. The
 * stage is only read here, not advanced.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Counts the hits that quicken a weapon's fire. No match applies this perk yet.</summary>
public sealed class RapidFireHitSystem(IEffectFactory effects) : ProjectileDataSystemBase<Projectile, ProjectileHitScanResult>
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref ProjectileHitScanResult hit)
    {
        if (hit.TargetAllegiance != HitTargetAllegiance.Enemy
            || hit.TargetType is not (Components.HitTargetType.Tower or Components.HitTargetType.Tharn)
            || State.WorldState.RapidFirePerk[projectile.OwnerId] is not { } progress)
        {
            return;
        }

        var perk = State.RuleBook.DropTeamRapidFirePerk[projectile.DropTeamId]!;
        // With a threshold of 5, a sixth hit leaves the count at 5.
        if (progress.HitCount < perk.HitCountThreshold) progress.HitCount++;
        // Towers add to the count but get no effect, and an effect id of 0 means that the perk has
        // none. The effect is created at each such hit, not just when the stage is reached.
        if (progress.Stage == perk.MaxStageCount && perk.DamageReductionEffectId != 0 && hit.TargetType == Components.HitTargetType.Tharn)
            effects.CreateEffect(State, hit.TargetId, perk.DamageReductionEffectId, 0, 0);
    }

    protected override void InitQuery(IEntityQuery query)
    {
        base.InitQuery(query);
        query.Include<ProjectileRapidFire>();
        if (!IsServer) query.Include<PredictedClientTag>();
    }
}
