/*
 * Searches all creature bodies afresh in each call, so a projectile can change its target in
 * flight. The result is a point, not an entity: ProjectileTargetFollowSystem steers towards the
 * centre stored here.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Chooses whom a homing projectile follows: the nearest visible enemy, when one is near enough.</summary>
public sealed class ProjectileTargetSwitchSystem(ITharnWorld physics) : ProjectileCompensationSystemBase<Projectile, ProjectileFollow>
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref ProjectileFollow follow)
    {
        var nearest = float.MaxValue;
        var candidate = follow.TargetLocation;
        var bodies = physics.Tharns;
        for (var i = 0; i < bodies.Count; i++)
        {
            var body = bodies[i];
            // Passes over the ignored target, the owner's team and whoever the owner, not the
            // projectile, can't see.
            if (body.EntityId == follow.IgnoreTargetId
                || PresentState.WorldState.TeamRef[body.EntityId]?.TeamId == projectile.OwnerTeamId
                || !AvatarHelpers.IsVisible(PresentState, projectile.OwnerId, body.EntityId))
            {
                continue;
            }

            var center = ((IInteractiveCollider)body).Center;
            var distance = Vector3.Distance(projectile.Position, center);
            // Of two bodies equally far away, the first in the list wins.
            if (distance >= nearest) continue;

            nearest = distance;
            candidate = center;
        }

        // The radius is inclusive: with 8, a distance of 8 locks and 8.1 does not. When no body
        // qualified, nearest is still float.MaxValue, far beyond an ordinary radius.
        follow.IsLocked = nearest <= PresentState.RuleBook.DropTeamProjectileFollow[projectile.DropTeamId]!.TargetLockRadius;
        if (follow.IsLocked) follow.TargetLocation = candidate;
    }
}
