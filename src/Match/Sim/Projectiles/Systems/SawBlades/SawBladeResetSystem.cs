using Engine;
using Tharn.Common.Projectiles.Components;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Puts each blade back to its weapon; its speed is its reach in this tick.</summary>
public sealed class SawBladeResetSystem : ProjectileDataSystemBase<Projectile, SawBlade, ProjectileHitScan>
{
    public SawBladeResetSystem() => CanRollback = false;

    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref SawBlade blade, ref ProjectileHitScan hitScan)
    {
        var aim = State.WorldState.WeaponTransform[projectile.WeaponId]!;
        var reach = float.Lerp(blade.MinRange, blade.MaxRange, Math.Clamp(blade.ChargeNormalized, 0, 1));
        projectile.Speed = reach + GetRotationBonus(projectile, blade, aim.Point);
        projectile.Origin = projectile.Position = aim.Point;
        projectile.Direction = Vectors.Normalize(Vectors.Slerp(projectile.Direction, aim.Direction, blade.AngularInterpolationK));
        projectile.IsStopped = false;
        projectile.RemainingLifespan = 2;
    }

    /// <summary>A blade that still points to the owner's side of the muzzle has just been swung, and reaches further.</summary>
    private float GetRotationBonus(in Projectile projectile, in SawBlade blade, Vector3 muzzle)
    {
        if (State.WorldState.CTransform[projectile.OwnerId] is not { } owner) return 0;

        var bladeWay = Vectors.Normalize(projectile.Direction with { Y = 0 });
        var ownerWay = Vectors.Normalize((owner.Position - muzzle) with { Y = 0 });
        return MathF.Max(0, Vector3.Dot(bladeWay, ownerWay) * blade.MaxBonusRangeFromRotation);
    }
}
