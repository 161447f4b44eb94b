using System.Numerics;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Content;
using Tharn.Sim;
using HitTargetType = Tharn.Common.Projectiles.Components.HitTargetType;
using Laser = Tharn.Common.Projectiles.Components.Laser;

namespace Client.Battle;

/// <summary>Shows where projectiles hit. Beams and saw blades do that themselves.</summary>
public sealed class ProjectileHitView(FxEngine fxEngine, IFxProvider fxProvider)
{
    private readonly HashSet<Entity> _endedInAir = new(512);
    private IEntityQuery? _collisionQuery;
    private IEntityQuery? _missQuery;
    private int _lastTime = -1;

    /// <summary>Once for each tick; more calls change nothing.</summary>
    public void Update(GameState gs)
    {
        if (gs.Time == _lastTime || gs.Projectiles is not { } world) return;
        _lastTime = gs.Time;
        if (_collisionQuery is null || _collisionQuery.WorldId != world.SequenceNumber)
        {
            _collisionQuery = world.CreateQuery(500);
            _collisionQuery.Include<ProjectileHitScanResult>();
            _collisionQuery.Include<Projectile>();
            _collisionQuery.Exclude<Laser>();
            _collisionQuery.Exclude<SawBlade>();
            _missQuery = world.CreateQuery(500);
            _missQuery.Include<Projectile>();
            _missQuery.Exclude<ProjectileHitScanResult>();
            _missQuery.Exclude<Laser>();
            _missQuery.Exclude<SawBlade>();
            _endedInAir.Clear();
        }

        _collisionQuery.Update();
        var entities = _collisionQuery.GetEntities();
        var (projectiles, hits) = (_collisionQuery.GetComponents<Projectile>(), _collisionQuery.GetComponents<ProjectileHitScanResult>());
        for (var index = 0; index < _collisionQuery.EntityCount; index++)
        {
            ref readonly var hit = ref hits[index];
            // What hit something has had its end.
            if (projectiles[index].IsStopped) _endedInAir.Add(entities[index]);
            if (FindHitPrefab(gs, projectiles[index], hit) is { Fx: not -1 } prefab)
                fxEngine.SpawnEffect(prefab.Fx, hit.HitPoint, prefab.RotationFor(hit.HitNormal));
        }

        ShowAirBursts(gs, world);
    }

    /// <summary>Shells that burst near somebody or at the end of their way. Each is shown once, however long it lies there.</summary>
    private void ShowAirBursts(GameState gs, World world)
    {
        foreach (var entity in _endedInAir)
        {
            // A set may lose items while it is walked.
            if (!world.IsAlive(entity)) _endedInAir.Remove(entity);
        }

        _missQuery!.Update();
        var (entities, projectiles) = (_missQuery.GetEntities(), _missQuery.GetComponents<Projectile>());
        for (var index = 0; index < entities.Count; index++)
        {
            ref readonly var projectile = ref projectiles[index];
            if (!projectile.IsStopped || !_endedInAir.Add(entities[index])) continue;
            if (gs.RuleBook.DropTeamMember[projectile.DropTeamId] is not { } member) continue;
            if (fxProvider.Find<WeaponHitBehavior>(fxProvider.GetWeaponFx(member.TharnDbId)?.Hits.Nothing) is { Fx: not -1 } prefab)
                fxEngine.SpawnEffect(prefab.Fx, projectile.Position, prefab.RotationFor(Vector3.UnitY));
        }
    }

    /// <summary>By what a stopped projectile or a beam hit.</summary>
    internal static string ChooseHit(HitFx hits, HitTargetType target) => target switch
    {
        HitTargetType.Terrain or HitTargetType.Wall => hits.Geometry,
        HitTargetType.Tower or HitTargetType.Summon => hits.Tower,
        HitTargetType.Tharn => hits.Tharn,
        _ => "",
    };

    private WeaponHitBehavior? FindHitPrefab(GameState gs, in Projectile projectile, in ProjectileHitScanResult hit)
    {
        if (gs.RuleBook.DropTeamMember[projectile.DropTeamId] is not { } member
            || fxProvider.GetWeaponFx(member.TharnDbId) is not { } settings)
        {
            return null;
        }
        // One that flies on has bounced or gone through.
        return fxProvider.Find<WeaponHitBehavior>(projectile.IsStopped ? ChooseHit(settings.Hits, hit.TargetType) : settings.Hits.Bounce);
    }
}
