/*
 * Works on projectiles that have a hit result, and either stops them at the hit point or reflects,
 * slows and possibly stops them.
 */
using Engine;
using Tharn.Common.Projectiles.Components;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Throws projectiles back from what they hit, slower each time.</summary>
public sealed class BounceSystem : ProjectileCompensationSystemBase<Projectile, ProjectileHitScanResult, ProjectileBounce>
{
    /// <summary>Away from the surface, so that the next ray does not start inside it.</summary>
    private const float Clearance = 0.1f;

    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref ProjectileHitScanResult hit, ref ProjectileBounce bounce)
    {
        // In this mode anything but geometry ends the flight, without counting as a bounce.
        if (bounce.Mode == BounceMode.GeometryOnly && !hit.IsGeometryHit())
        {
            projectile.Position = hit.HitPoint;
            projectile.IsStopped = true;
            return;
        }

        var rules = PresentState.RuleBook.DropTeamProjectileBounce[projectile.DropTeamId]!;
        projectile.Position = hit.HitPoint + hit.HitNormal * Clearance;
        // Off a floor with normal (0, 1, 0), direction (0.6, -0.8, 0) becomes (0.6, 0.8, 0).
        projectile.Direction = Vectors.Normalize(Vector3.Reflect(projectile.Direction, hit.HitNormal));
        // A bounce can shorten the remaining life but never extend it: with a limit of 30, 50
        // becomes 30 and 20 stays 20.
        projectile.RemainingLifespan = Math.Min(projectile.RemainingLifespan, rules.LifeAfterCollision);
        projectile.Speed *= rules.BounceSpeedDecreaseMod;
        // Compares the speed after the slowdown, so the bounce that stops a projectile is still
        // counted below.
        if (projectile.Speed <= rules.MovementStopThreshold) projectile.IsStopped = true;
        bounce.BounceCount++;
        bounce.LastBounceTick = PresentState.Time;
    }
}
