using Tharn.Common.Projectiles.Components;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Charges a blade that runs, discharges one that rests and ends one whose weapon is gone.</summary>
public sealed class SawBladeChargeSystem : ProjectileDataSystemBase<Projectile, SawBlade>
{
    public SawBladeChargeSystem() => CanRollback = false;

    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref SawBlade blade)
    {
        var weapon = State.WorldState.WeaponSawBlade[projectile.WeaponId];
        if (weapon is null || weapon.SawProjectileId != entity.Id)
        {
            World.DestroyEntity(entity);
            return;
        }

        blade.ChargeTicks = blade.IsActive
            ? Math.Min(blade.ChargeTicks + 1, blade.FullChargeTicks)
            : Math.Max(blade.ChargeTicks - blade.DischargeSpeedPerTick, 0);

        // A blade that needs no time to charge is always ready.
        blade.ChargeNormalized = blade.FullChargeTicks > 0 ? (float)blade.ChargeTicks / blade.FullChargeTicks : 1;
        blade.IsActive = weapon.IsActive;
    }
}
