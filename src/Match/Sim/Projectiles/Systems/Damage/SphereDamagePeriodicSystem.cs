/*
 * Uses the match's tick, not the projectile's age: with PeriodTicks 20 it acts in ticks 40 and 60
 * whenever the projectile was fired, and with 0 never.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Sim.Physics;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Hurts everybody around a projectile every few ticks.</summary>
public sealed class SphereDamagePeriodicSystem(ITharnWorld physics) : AreaDamageSystem<SphereDamagePeriodic>(physics)
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref SphereDamagePeriodic area)
    {
        if (IsDue(area.PeriodTicks)) HurtAll(entity, projectile, area.Radius, area.Damage, area.DamageTypeIndex);
    }
}
