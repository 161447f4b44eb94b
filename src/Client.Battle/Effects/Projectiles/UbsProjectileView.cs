using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Net.Gameplay;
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
    private TickGate _ticks;

    public UbsProjectileView(FxEngine fxEngine, IFxProvider fxProvider)
    {
        (_fxEngine, _fxProvider) = (fxEngine, fxProvider);
        _updater = new QueryUpdater<ProjectileInstance, Projectile>(this, 400);
    }

    /// <summary>Once for each tick; more calls change nothing.</summary>
    public void Update(GameState gs)
    {
        if (!_ticks.Pass(gs.Time)) return;
        _updater.Update(gs);
    }

    public void Dispose() => _updater.Dispose();

    void IQueryView<ProjectileInstance, Projectile>.InitQuery(IEntityQuery query) => query.Exclude<Laser>();

    ProjectileInstance? IQueryView<ProjectileInstance, Projectile>.Create(GameState gs, Entity entity, in Projectile projectile)
    {
        if (FindPrefab(gs, projectile) is not { Fx: not -1 } prefab) return null;
        var instance = _instancePool.Take();
        instance.Initialize(prefab, projectile);
        return instance;
    }

    void IQueryView<ProjectileInstance, Projectile>.Update(
        GameState gs, Entity entity, in Projectile projectile, ProjectileInstance? data) => data?.Update(_fxEngine, projectile);

    void IQueryView<ProjectileInstance, Projectile>.Destroy(ProjectileInstance? data)
    {
        if (data is null) return;
        data.Kill(_fxEngine);
        _instancePool.Return(data);
    }

    private ProjectileBehavior? FindPrefab(GameState gs, in Projectile projectile) =>
        gs.RuleBook.DropTeamMember[projectile.DropTeamId] is { } member
        ? _fxProvider.Find<ProjectileBehavior>(_fxProvider.GetWeaponFx(member.TharnDbId)?.Bullet)
        : null;
}
