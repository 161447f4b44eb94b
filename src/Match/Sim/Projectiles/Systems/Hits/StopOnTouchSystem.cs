/*
 * Stops the projectile where it is, without moving it to the enemy; systems such as
 * ExplosionOnStopSystem then act on IsStopped.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Sim.Physics;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>The fuse of explosives: stops them as soon as an enemy is near.</summary>
public sealed class StopOnTouchSystem(ITharnWorld physics) : ProjectileCompensationSystemBase<Projectile, StopOnTouch>
{
    private const int TouchMask = 1 << LayerIds.Default;

    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref StopOnTouch fuse)
    {
        foreach (var touched in physics.OverlapSphere(projectile.Position, fuse.Radius, TouchMask))
        {
            // Entity id 0 is not looked up; it goes to IsEnemy with a null team, as does an entity
            // without a TeamRef.
            var team = touched.EntityId == 0 ? null : PresentState.WorldState.TeamRef[touched.EntityId];
            if (!OverlapUtils.IsEnemy(team, projectile.OwnerTeamId)) continue;

            projectile.IsStopped = true;
            // One enemy is enough, so the other overlaps need no check.
            return;
        }
    }
}
