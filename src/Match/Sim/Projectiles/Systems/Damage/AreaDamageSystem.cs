using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Base of the systems that hurt every enemy around a projectile. Clients see the damage through the world state.</summary>
public abstract class AreaDamageSystem<TArea> : ProjectileCompensationSystemBase<Projectile, TArea>
    where TArea : struct, IComponentData
{
    private readonly OverlapUtils _overlaps;
    private IListTable<TharnHit> _hits = null!;

    protected AreaDamageSystem(ITharnWorld physics)
    {
        _overlaps = new OverlapUtils(physics);
        IsPredicted = false;
    }

    protected override void OnCreate(GameState gs, bool isServer) => _hits = gs.Projectiles!.GetListTable<TharnHit>();

    /// <summary>The enemies within reach, each of them once; valid until the next search.</summary>
    protected OverlapHitCollection FindTargets(in Projectile projectile, float radius, bool hitWeakSpots = true) =>
        _overlaps.CollectUniqueTargetsInSphere(PresentState, projectile.OwnerId, projectile.Position, radius, hitWeakSpots);

    protected void HurtAll(Ecs.Entity entity, in Projectile projectile, float radius, float damage, int damageTypeIndex)
    {
        foreach (var target in FindTargets(projectile, radius)) Hurt(entity, target, damage, damageTypeIndex);
    }

    protected void Hurt(Ecs.Entity entity, in OverlapHit target, float damage, int damageTypeIndex)
    {
        DamageUtils.CreateDamage(PresentState, target.SourceId, target.DamageTargetId, damage, damageTypeIndex, 0, 0);
        if (target.IsTharn) _hits.AddList(entity)?.Add(new TharnHit { TharnId = target.MainTargetId });
    }

    /// <summary>Whether the present tick is one of those in which something periodic acts.</summary>
    protected bool IsDue(int periodTicks) => periodTicks != 0 && PresentState.Time % periodTicks == 0;
}
