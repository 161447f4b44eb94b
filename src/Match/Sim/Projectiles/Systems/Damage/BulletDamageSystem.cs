using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Hurts the one enemy that a projectile's ray hit in this tick.</summary>
public sealed class BulletDamageSystem : ProjectileDataSystemBase<Projectile, ProjectileHitScanResult, SingleTargetDamage>
{
    private IListTable<TharnHit> _hits = null!;

    public BulletDamageSystem() => IsPredicted = false;

    public override void Process(
        Ecs.Entity entity, ref Projectile projectile, ref ProjectileHitScanResult hit, ref SingleTargetDamage damage)
    {
        if (hit.TargetAllegiance != HitTargetAllegiance.Enemy) return;

        // The creature is what counts as hit, also when its weak spot takes the damage: effects and stacks know creatures only.
        if (hit.TargetType == Components.HitTargetType.Tharn) _hits.AddList(entity)?.Add(new TharnHit { TharnId = hit.TargetId });

        var targetId = hit.TargetWeakSpotId != 0 ? hit.TargetWeakSpotId : hit.TargetId;
        DamageUtils.CreateDamage(State, projectile.OwnerId, targetId, damage.Damage, damage.DamageTypeIndex, 0, 0);
        if (State.AnalyticsMetrics.GetPlayerMetrics(projectile.OwnerId) is { } metrics) metrics.ProjectilesHit++;
    }

    protected override void OnCreate(GameState gs)
    {
        base.OnCreate(gs);
        _hits = World.GetListTable<TharnHit>();
    }
}
