using Tharn.Common.Logger;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;
using Laser = Tharn.Common.Projectiles.Components.Laser;

namespace Client.Battle;

/// <summary>Shows the projectiles that are objects of their own: rockets, shells, clouds, blades.</summary>
public sealed class ProjectileView : IQueryView<ProjectileBehavior, Projectile>, IDisposable
{
    private readonly IFxProvider _fxProvider;
    private readonly IFxPool _projectilePool;
    private readonly QueryUpdater<ProjectileBehavior, Projectile> _updater;
    private float _interpolatedTime;
    private uint _clientId;

    public ProjectileView(IFxProvider fxProvider, IFxPool pool)
    {
        (_fxProvider, _projectilePool) = (fxProvider, pool);
        _updater = new QueryUpdater<ProjectileBehavior, Projectile>(this, 400);
    }

    public void Update(GameState gs, float interpolatedTime, uint clientId)
    {
        (_interpolatedTime, _clientId) = (interpolatedTime, clientId);
        _updater.Update(gs);
    }

    public void Dispose() => _updater.Dispose();

    void IQueryView<ProjectileBehavior, Projectile>.InitQuery(IEntityQuery query) => query.Exclude<Laser>();

    ProjectileBehavior? IQueryView<ProjectileBehavior, Projectile>.Create(GameState gs, Entity entity, in Projectile projectile)
    {
        if (FindPrefab(gs, projectile) is not { Fx: -1 } prefab) return null;
        var instance = _projectilePool.Get(prefab);
        instance.InitProjectile(gs, projectile, _clientId);
        return instance;
    }

    void IQueryView<ProjectileBehavior, Projectile>.Update(
        GameState gs, Entity entity, in Projectile projectile, ProjectileBehavior? data) =>
        data?.UpdateProjectile(gs, projectile, entity, _interpolatedTime);

    void IQueryView<ProjectileBehavior, Projectile>.Destroy(ProjectileBehavior? data)
    {
        if (data is null) return;
        data.DestroyProjectile();
        _projectilePool.DeferredReturn(data);
    }

    private ProjectileBehavior? FindPrefab(GameState gs, in Projectile projectile)
    {
        if (gs.RuleBook.DropTeamMember[projectile.DropTeamId] is { } member)
            return _fxProvider.Find<ProjectileBehavior>(_fxProvider.GetWeaponFx(member.TharnDbId)?.Bullet);
        var (world, owner) = (gs.WorldState, projectile.OwnerId);
        Log.Error(
            $"DropTeam is missing. EntityId: {projectile.DropTeamId}. Type: {projectile.WeaponType}. WeaponId: {projectile.WeaponId}. "
            + $"Owner exists: {world.Avatar[owner] is not null}. "
            + $"Owner state: {world.BlockedTransform[owner] is not null} {world.CTransform[owner] is not null}");
        return null;
    }
}
