using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Looks along each projectile's step of the tick, before it flies, and notes what is in its way.</summary>
public sealed class ProjectileHitScanSystem(ITharnWorld physics) : ProjectileCompensationSystemBase<Projectile, ProjectileHitScan>
{
    private Ecs.IComponentTable<ProjectileHitScanResult> _results = null!;

    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref ProjectileHitScan hitScan)
    {
        if (projectile.IsStopped) return;

        if (IsServer && CrossesSafeZone(projectile))
        {
            projectile.Position += projectile.Direction * (projectile.Speed * 0.5f);
            projectile.IsStopped = true;
            return;
        }

        if (PhysicsUtils.IgnoreSelfRaycast<IgnoreAlliedSummons>(
            physics, PastState, projectile.OwnerId, projectile.Position, projectile.Direction, projectile.Speed, LayerIds.HitScanMask,
            out var hit))
        {
            _results.AddProjectileHitScanResult(entity, PastState, hit, projectile);
        }
    }

    protected override void OnCreate(GameState gs, bool isServer) => _results = gs.Projectiles!.GetTable<ProjectileHitScanResult>();

    /// <summary>Whoever stands in a safe zone can't hurt those outside with what was fired out there, nor the other way round.</summary>
    private bool CrossesSafeZone(in Projectile projectile)
    {
        if (PresentState.WorldState.CTransform[projectile.OwnerId] is not { } owner || physics.Map is not { } map) return false;

        var zones = map.SafeZones;
        for (var i = 0; i < zones.Count; i++)
        {
            if (IsInside(zones[i], owner.Position) != IsInside(zones[i], projectile.Origin)) return true;
        }

        return false;
    }

    private static bool IsInside(ISafeZone zone, Vector3 point) =>
        Vectors.HorizontalDistanceSquared(zone.Position, point) < zone.Radius * zone.Radius;
}
