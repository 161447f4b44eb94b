using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Lays a mine where a nail strikes the ground or a wall, as long as the creature that fired it is still in play.</summary>
public sealed class NailGunMineSpawnSystem : ProjectileDataSystemBase<Projectile, ProjectileHitScanResult>
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref ProjectileHitScanResult hit)
    {
        if (!hit.IsGeometryHit()
            || State.WorldState.MineList[projectile.OwnerId] is not { } mines
            || State.WorldState.Avatar[projectile.OwnerId]?.SelectedDropTeamMemberId != projectile.DropTeamId
            || State.RuleBook.DropTeamMine[projectile.DropTeamId] is not { } rules)
        {
            return;
        }

        var mine = mines.Add();
        mine.Position = hit.HitPoint;
        mine.DetonationTick = State.Time + rules.ExplosionDelayTicks;
    }

    protected override void InitQuery(IEntityQuery query)
    {
        base.InitQuery(query);
        query.Include<ProjectileMineOnHit>();
        if (!IsServer) query.Include<PredictedClientTag>();
    }
}
