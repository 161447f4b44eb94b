using Tharn.Common.Projectiles.Components;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Moves each projectile by its step of the tick and stops it at the end of its lifespan.</summary>
public sealed class ProjectileFlySystem : ProjectileCompensationSystemBase<Projectile>
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile)
    {
        if (projectile.IsStopped) return;

        if (projectile.RemainingLifespan < 1)
        {
            projectile.IsStopped = true;
            return;
        }

        projectile.RemainingLifespan--;
        projectile.Position += projectile.Direction * projectile.Speed;
    }
}
