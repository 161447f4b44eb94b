/*
 * Steers towards the stored TargetLocation, which ProjectileTargetSwitchSystem renews only while
 * locked; an idle projectile therefore still turns to the last stored point.
 */
using Engine;
using Tharn.Common.Projectiles.Components;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Turns a homing projectile towards its target.</summary>
public sealed class ProjectileTargetFollowSystem : ProjectileCompensationSystemBase<Projectile, ProjectileFollow>
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref ProjectileFollow follow)
    {
        var way = follow.TargetLocation - projectile.Position;
        // A projectile exactly at its target has no direction to normalize; the negated test also
        // stops on NaN.
        if (!(way.LengthSquared() > 0)) return;

        var rules = PresentState.RuleBook.DropTeamProjectileFollow[projectile.DropTeamId]!;
        var share = follow.IsLocked ? rules.FollowAmountLocked : rules.FollowAmountIdle;
        projectile.Direction = Vectors.Slerp(projectile.Direction, Vectors.Normalize(way), share);
    }
}
