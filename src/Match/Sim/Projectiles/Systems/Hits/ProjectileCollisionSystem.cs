/*
 * Moves the projectile to the noted hit point and sets IsStopped, the flag on which the explosion
 * systems act.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Stops projectiles where they hit something.</summary>
public sealed class ProjectileCollisionSystem : ProjectileCompensationSystemBase<Projectile, ProjectileHitScanResult>
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref ProjectileHitScanResult hit)
    {
        projectile.Position = hit.HitPoint;
        projectile.IsStopped = true;
    }

    protected override void InitQuery(IEntityQuery query, bool isServer)
    {
        base.InitQuery(query, isServer);
        // Only filters: projectiles without StopOnCollision are left out, and Process is not
        // handed the component.
        query.Include<StopOnCollision>();
    }
}
