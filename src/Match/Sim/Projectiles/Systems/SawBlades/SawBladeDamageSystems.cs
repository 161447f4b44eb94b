/*
 * Two systems take turns on a blade's SphereDamagePeriodic component, whose presence marks the
 * blade as dangerous. The first adds it to an active blade with period, radius and damage type.
 * The second sets its damage from the charge and deletes it once the blade is inactive, after
 * which the first can match the blade again.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Makes a blade dangerous as soon as it runs.</summary>
public sealed class SawBladeDamageActivationSystem : ProjectileDataSystemBase<SawBlade>
{
    public SawBladeDamageActivationSystem() => IsPredicted = false;

    public override void Process(Ecs.Entity entity, ref SawBlade blade)
    {
        if (!blade.IsActive) return;

        var rules = State.RuleBook.DropTeamSawBlade[World.GetTable<Projectile>().FindComponent(entity).DropTeamId]!;
        // Damage is left out here, as SawBladeDamageSystem writes it for blades that also carry
        // SawBladeDamage.
        World.GetTable<SphereDamagePeriodic>().AddComponent(entity, new SphereDamagePeriodic
        {
            PeriodTicks = rules.DamagePeriodTicks,
            Radius = rules.DamageRadius,
            DamageTypeIndex = rules.DamageTypeIndex,
        });
    }

    protected override void InitQuery(IEntityQuery query)
    {
        base.InitQuery(query);
        // Without this, a running blade would be given the component again on each pass.
        query.Exclude<SphereDamagePeriodic>();
    }
}

/// <summary>Lets the damage of a running blade grow with its charge, and ends it when the blade rests.</summary>
public sealed class SawBladeDamageSystem : ProjectileDataSystemBase<SphereDamagePeriodic, SawBlade, SawBladeDamage>
{
    public SawBladeDamageSystem() => IsPredicted = false;

    public override void Process(Ecs.Entity entity, ref SphereDamagePeriodic area, ref SawBlade blade, ref SawBladeDamage damage)
    {
        if (blade.IsActive)
            area.Damage = float.Lerp(damage.MinMeleeDamage, damage.MaxMeleeDamage, Math.Clamp(blade.ChargeNormalized, 0, 1));
        else World.GetTable<SphereDamagePeriodic>().Delete(entity);
    }
}
