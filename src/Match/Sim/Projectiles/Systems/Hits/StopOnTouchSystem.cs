using Tharn.Common.Projectiles.Components;
using Tharn.Sim.Physics;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>The fuse of explosives: stops them as soon as an enemy is near.</summary>
public sealed class StopOnTouchSystem(ITharnWorld physics) : ProjectileCompensationSystemBase<Projectile, StopOnTouch>
{
    private const int TouchMask = 1 << LayerIds.Default;

    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref StopOnTouch fuse)
    {
        var touched = physics.OverlapSphere(projectile.Position, fuse.Radius, TouchMask);
        for (var i = 0; i < touched.Count; i++)
        {
            var targetId = touched[i].EntityId;
            if (targetId == 0 || !OverlapUtils.IsEnemy(PresentState.WorldState.TeamRef[targetId], projectile.OwnerTeamId)) continue;

            projectile.IsStopped = true;
            return;
        }
    }
}
