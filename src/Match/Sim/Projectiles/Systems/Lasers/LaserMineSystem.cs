using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Common.WorldState;
using Tharn.Sim.Physics;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Lays a trail of mines along the ground and walls that a beam sweeps.</summary>
public sealed class LaserMineSystem(ITharnWorld physics) : ProjectileDataSystemBase<Projectile, ProjectileHitScanResult>
{
    /// <summary>Mines further apart than this are two trails; the gap between them stays.</summary>
    private const float MaxGap = 10;

    /// <summary>The beam has not moved on yet.</summary>
    private const float MinGap = 0.1f;

    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref ProjectileHitScanResult hit)
    {
        if (!hit.IsGeometryHit()) return;

        var trail = State.WorldState.ExplodingLaser[projectile.OwnerId];
        if (trail is not null && State.Time >= trail.ExplosionTick)
            trail.ExplosionTick = State.Time + State.RuleBook.DropTeamMine[projectile.DropTeamId]!.ExplosionDelayTicks;

        if (trail is null || State.WorldState.MineList[projectile.OwnerId] is not { } mines) return;
        if (!TryPlace(projectile, hit.HitPoint, mines, out var place)) return;

        var mine = mines.Add();
        mine.Position = place;
        mine.DetonationTick = trail.ExplosionTick;
    }

    protected override void InitQuery(IEntityQuery query)
    {
        base.InitQuery(query);
        query.Include<LaserMine>();
        if (!IsServer) query.Include<PredictedClientTag>();
    }

    private bool TryPlace(in Projectile projectile, Vector3 hitPoint, ComponentList<Mine> mines, out Vector3 place)
    {
        place = hitPoint;
        if (mines.Count == 0) return true;

        var last = mines.CmpAt(mines.Count - 1).Position;
        var gap = Vector3.DistanceSquared(hitPoint, last);
        if (gap > MaxGap * MaxGap) return true;
        if (gap <= MinGap * MinGap) return false;

        // Between two hits the mine goes where the beam must have touched on its way.
        var muzzle = State.WorldState.WeaponTransform[projectile.WeaponId]!.Point;
        var way = Vectors.Normalize((hitPoint + last) * 0.5f - muzzle);
        var range = State.RuleBook.DropTeamWeapon[projectile.DropTeamId]!.Range;
        if (!PhysicsUtils.IgnoreSelfRaycast<IgnoreAlliedSummons>(
            physics, State, projectile.OwnerId, muzzle, way, range, LayerIds.HitScanMask, out var between))
        {
            return false;
        }

        place = between.Point;
        return true;
    }
}
