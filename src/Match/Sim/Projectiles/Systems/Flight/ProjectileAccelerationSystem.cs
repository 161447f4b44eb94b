/*
 * Adds the acceleration to the speed once per call and clamps the sum, leaving the direction
 * alone.
 */
using Tharn.Common.Projectiles.Components;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Speeds up or slows down within the projectile's bounds.</summary>
public sealed class ProjectileAccelerationSystem : ProjectileCompensationSystemBase<Projectile, ProjectileAcceleration>
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref ProjectileAcceleration acceleration)
    {
        var speed = projectile.Speed + acceleration.Acceleration;
        // With bounds 2 and 10, speed 9 plus 3 gives 10, and speed 3 minus 4 gives 2.
        projectile.Speed = speed < acceleration.MinSpeed ? acceleration.MinSpeed : MathF.Min(speed, acceleration.MaxSpeed);
    }
}
