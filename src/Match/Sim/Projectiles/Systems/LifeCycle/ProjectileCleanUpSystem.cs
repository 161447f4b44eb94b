using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Starts the tick: forgets the hits of the last one and destroys the projectiles that stopped in it.</summary>
public sealed class ProjectileCleanUpSystem : ProjectileDataSystemBase<Projectile>
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile)
    {
        if (projectile.IsStopped) World.DestroyEntity(entity);
    }

    protected override void InitQuery(IEntityQuery query)
    {
        base.InitQuery(query);
        query.Include<DestroyOnStop>();
    }

    protected override void OnExecute()
    {
        World.GetTable<ProjectileHitScanResult>().Clear();
        World.GetListTable<TharnHit>().Clear();
        base.OnExecute();
    }
}
