/*
 * Joins direction and speed into one velocity, pulls it down, and splits it again into length and
 * unit direction.
 */
using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Lets projectiles fall, except in the tick in which they hit something.</summary>
public sealed class ProjectileBallisticSystem : ProjectileCompensationSystemBase<ProjectileBallistic, Projectile>
{
    public override void Process(Ecs.Entity entity, ref ProjectileBallistic ballistic, ref Projectile projectile)
    {
        // Level flight at speed 4 with gravity 3 becomes (4, -3, 0): speed 5, direction (0.8,
        // -0.6, 0).
        var velocity = projectile.Direction * projectile.Speed - Vector3.UnitY * ballistic.GravityPerTick;
        projectile.Speed = velocity.Length();
        projectile.Direction = Vectors.Normalize(velocity);
    }

    protected override void InitQuery(IEntityQuery query, bool isServer)
    {
        base.InitQuery(query, isServer);
        // A projectile with a hit result keeps its speed and direction here.
        query.Exclude<ProjectileHitScanResult>();
    }
}
