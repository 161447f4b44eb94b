/*
 * Casts a ray ahead of the blade, as long as its charge allows, and shifts the blade forward by a
 * smoothed bonus range. The bonus stays on the blade between passes. Once it is within the blade's
 * radius of the surface, a hit result is stored and the projectile stops.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Lets a blade that hit nothing reach out to a surface just ahead of it.</summary>
public sealed class SawBladeHitScanCorrectionSystem(ITharnWorld physics) : ProjectileCompensationSystemBase<Projectile, SawBlade>
{
    private Ecs.IComponentTable<ProjectileHitScanResult> _results = null!;

    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref SawBlade blade)
    {
        var reach = blade.MaxBonusHitScanRange * Math.Clamp(blade.ChargeNormalized, 0, 1);
        var share = Math.Clamp(blade.HitScanInterpolationK, 0, 1);
        if (PhysicsUtils.IgnoreSelfRaycast<IgnoreAlliedSummons>(
            physics, PastState, projectile.OwnerId, projectile.Position, projectile.Direction, reach, LayerIds.HitScanMask, out var hit))
        {
            var distance = Vector3.Distance(hit.Point, projectile.Position);
            // A nearer surface shortens the bonus at once, so the blade does not pass through it,
            // while a farther one is approached by shares. With a share of 0.25, a bonus of 2
            // becomes 3 for a surface at 6.
            blade.BonusRangeFromHitScan =
                distance < blade.BonusRangeFromHitScan ? distance : float.Lerp(blade.BonusRangeFromHitScan, distance, share);
            if (blade.Radius > MathF.Abs(blade.BonusRangeFromHitScan - distance))
            {
                _results.AddProjectileHitScanResult(entity, PastState, hit, projectile);
                projectile.IsStopped = true;
            }
        }
        else
        {
            blade.BonusRangeFromHitScan = float.Lerp(blade.BonusRangeFromHitScan, 0, share);
        }

        projectile.Position += projectile.Direction * blade.BonusRangeFromHitScan;
    }

    protected override void InitQuery(IEntityQuery query, bool isServer)
    {
        base.InitQuery(query, isServer);
        // A blade that already has a result is neither shifted nor given a second one.
        query.Exclude<ProjectileHitScanResult>();
    }

    protected override void OnCreate(GameState gs, bool isServer) => _results = gs.Projectiles!.GetTable<ProjectileHitScanResult>();
}
