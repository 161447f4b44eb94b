using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Stops the head of a lance at whatever it hits but creatures, which it pierces.</summary>
public sealed class PlasmaLanceCollisionSystem : ProjectileCompensationSystemBase<Projectile, ProjectileHitScanResult>
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref ProjectileHitScanResult hit)
    {
        if (hit.TargetType == Components.HitTargetType.Tharn) return;

        projectile.Position = hit.HitPoint;
        projectile.IsStopped = true;
    }

    protected override void InitQuery(IEntityQuery query, bool isServer)
    {
        base.InitQuery(query, isServer);
        query.Include<Components.PlasmaLance>();
    }
}
