/*
 * Copies the multipliers of the weapon's current charge into the beam's modifier and, on the
 * server, stores the damage scaled by it as the beam's SingleTargetDamage.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Lets a beam's damage follow the charge of its weapon.</summary>
public sealed class LaserDamageModifierSystem : ProjectileDataSystemBase<Projectile, ChargeDamageModifier>
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref ChargeDamageModifier modifier)
    {
        // A missing weapon gives charge id 0. Without a modifier under that id the beam keeps its
        // former values.
        var chargeId = State.WorldState.Weapon[projectile.WeaponId]?.ChargeId ?? 0;
        if (State.WorldState.DamageModifierByCharge[chargeId] is not { } charge) return;

        modifier.DamageMultiplier = charge.DamageMultiplier;
        modifier.NormalizedDamageMultiplier = charge.NormalizedDamageMultiplier;
        // Comes after both assignments, so that the damage is taken from this tick's modifier.
        if (IsServer) World.GetTable<SingleTargetDamage>().AddComponent(entity, modifier.ScaledDamage());
    }

    protected override void InitQuery(IEntityQuery query)
    {
        base.InitQuery(query);
        query.Include<Components.Laser>();
    }
}
