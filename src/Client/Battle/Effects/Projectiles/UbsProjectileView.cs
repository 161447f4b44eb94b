/*
 * Mirrors each non-laser projectile of the simulation as a tracer in the effect engine. Once per
 * tick the QueryUpdater walks the projectiles and calls back into Create, Update and Destroy,
 * which keep a pooled ProjectileInstance for each one whose template names an engine effect. The
 * instance holds the engine's handle: it spawns the tracer once the projectile has left the
 * barrel, moves it on later ticks and kills it at the end.
 */
using System.Numerics;
using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;
using Laser = Tharn.Common.Projectiles.Components.Laser;

namespace Client.Battle;

/// <summary>Shows the projectiles that the effect engine draws: tracers and whatever else flies by the dozen.</summary>
public sealed class UbsProjectileView : IQueryView<ProjectileInstance, Projectile>, IDisposable
{
    private readonly FxEngine _fxEngine;
    private readonly IFxProvider _fxProvider;
    private readonly QueryUpdater<ProjectileInstance, Projectile> _updater;
    private readonly Spares<ProjectileInstance> _instancePool = new(1000, static () => new ProjectileInstance());
    private int _lastUpdateTime;

    public UbsProjectileView(FxEngine fxEngine, IFxProvider fxProvider)
    {
        (_fxEngine, _fxProvider) = (fxEngine, fxProvider);
        _updater = new QueryUpdater<ProjectileInstance, Projectile>(this, 400);
    }

    /// <summary>Once for each tick; more calls change nothing.</summary>
    public void Update(GameState gs)
    {
        // With three frames in tick 100, the first does the work and the other two return here.
        if (_lastUpdateTime >= gs.Time) return;
        _lastUpdateTime = gs.Time;
        _updater.Update(gs);
    }

    public void Dispose() => _updater.Dispose();

    void IQueryView<ProjectileInstance, Projectile>.InitQuery(IEntityQuery query) => query.Exclude<Laser>();

    ProjectileInstance? IQueryView<ProjectileInstance, Projectile>.Create(GameState gs, Entity entity, in Projectile projectile)
    {
        // Null for a weapon without a template, or with one that flies itself (-1). Update and
        // Destroy then receive null as data and skip it.
        if (FindPrefab(gs, projectile) is not { Fx: not -1 } prefab) return null;
        var instance = _instancePool.Take();
        instance.Initialize(prefab, projectile);
        return instance;
    }

    void IQueryView<ProjectileInstance, Projectile>.Update(GameState gs, Entity entity, in Projectile projectile, ProjectileInstance? data) =>
        data?.Update(_fxEngine, projectile, gs.Time);

    void IQueryView<ProjectileInstance, Projectile>.Destroy(ProjectileInstance? data)
    {
        if (data is null) return;
        // Must precede the return to the spares, since Initialize overwrites the handle without
        // ending its tracer.
        data.Kill(_fxEngine);
        _instancePool.Return(data);
    }

    /// <summary>
    /// Goes from the projectile's drop team member to its tharn, then to that tharn's weapon
    /// effects and the bullet template.
    /// </summary>
    private ProjectileBehavior? FindPrefab(GameState gs, in Projectile projectile) => gs.RuleBook.DropTeamMember[projectile.DropTeamId] is { } member
        ? _fxProvider.Find<ProjectileBehavior>(_fxProvider.GetWeaponFx(member.TharnDbId)?.Bullet)
        : null;
}

/// <summary>One projectile that the effect engine draws.</summary>
public sealed class ProjectileInstance
{
    private const int None = -1;

    private int _lastUpdateTick;
    private Vector3 _projectileOrigin;
    private Vector3 _projectileDirection;
    private Vector3 _projectilePosition;
    private Vector3 _spawnOrigin;
    private float _gunOffset;
    /// <summary>
    /// Set to None once the projectile has stopped, which makes all later calls do nothing.
    /// </summary>
    private int _fxId;
    /// <summary>
    /// Handle of the running tracer, or None while there is none to move.
    /// </summary>
    private int _fxInstance = None;

    /// <summary>
    /// Resets what a previous projectile left behind, as instances are reused.
    /// </summary>
    public void Initialize(ProjectileBehavior behavior, in Projectile projectile)
    {
        (_gunOffset, _fxId, _lastUpdateTick, _fxInstance) = (behavior.GunOffset, behavior.Fx, None, None);
        // Needs the new _gunOffset, so it comes after the assignment.
        UpdateProjectileParams(projectile);
    }

    public void Update(FxEngine fxEngine, in Projectile projectile, int tick)
    {
        if (_fxId == None) return;
        // Done ahead of the tick check, so that Kill works with the latest position.
        UpdateProjectileParams(projectile);
        if (_lastUpdateTick >= tick) return;
        _lastUpdateTick = tick;
        if (projectile.IsStopped)
        {
            // It stays in the world for one more tick, in which a tracer would fly on through what was hit.
            Kill(fxEngine);
            // Without this, the Kill that follows from Destroy would find no handle and could
            // spawn a second tracer for the same projectile.
            _fxId = None;
            return;
        }

        // Squares spare a root. With a gun offset of 2, a projectile 1.5 from its origin gives
        // 2.25 against 4 and stays unseen; at 3 it gives 9, and the tracer starts at the muzzle.
        if (_fxInstance != None) fxEngine.SetTransform(_fxInstance, _projectilePosition, _projectileDirection);
        else if (Vector3.DistanceSquared(_projectileOrigin, _projectilePosition) > _gunOffset * _gunOffset)
            _fxInstance = fxEngine.SpawnBullet(_fxId, _spawnOrigin, _projectileDirection, 0);
    }

    public void Kill(FxEngine fxEngine)
    {
        if (_fxInstance == None && _fxId != None)
        {
            // It ended before anybody saw it, but not within the barrel.
            var distance = Vector3.Distance(_spawnOrigin, _projectilePosition);
            if (distance > _gunOffset) _fxInstance = fxEngine.SpawnBullet(_fxId, _spawnOrigin, _projectileDirection, distance);
        }

        // Puts the tracer at the projectile's last position before it ends, and forgets the handle
        // so that a repeated Kill leaves the engine alone.
        if (_fxInstance != None) fxEngine.TransformAndKill(_fxInstance, _projectilePosition, _projectileDirection);
        _fxInstance = None;
    }

    private void UpdateProjectileParams(in Projectile projectile)
    {
        (_projectileOrigin, _projectileDirection, _projectilePosition) = (projectile.Origin, projectile.Direction, projectile.Position);
        // With origin (10, 0, 0), direction (1, 0, 0) and offset 2, the muzzle is at (12, 0, 0).
        _spawnOrigin = projectile.Origin + (projectile.Direction * _gunOffset);
    }
}
