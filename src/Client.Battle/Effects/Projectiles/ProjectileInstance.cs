using System.Numerics;
using Tharn.Common.Projectiles.Components;

namespace Client.Battle;

/// <summary>One projectile that the effect engine draws.</summary>
public sealed class ProjectileInstance
{
    private const int None = -1;

    private Vector3 _projectileOrigin;
    private Vector3 _projectileDirection;
    private Vector3 _projectilePosition;
    private Vector3 _spawnOrigin;
    private float _gunOffset;
    private int _fxId;
    private int _fxInstance = None;

    public void Initialize(ProjectileBehavior behavior, in Projectile projectile)
    {
        (_gunOffset, _fxId, _fxInstance) = (behavior.GunOffset, behavior.Fx, None);
        UpdateProjectileParams(projectile);
    }

    public void Update(FxEngine fxEngine, in Projectile projectile)
    {
        if (_fxId == None) return;
        UpdateProjectileParams(projectile);
        if (projectile.IsStopped)
        {
            // It stays in the world for one more tick, in which a tracer would fly on through what was hit.
            Kill(fxEngine);
            _fxId = None;
            return;
        }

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

        if (_fxInstance != None) fxEngine.TransformAndKill(_fxInstance, _projectilePosition, _projectileDirection);
        _fxInstance = None;
    }

    private void UpdateProjectileParams(in Projectile projectile)
    {
        (_projectileOrigin, _projectileDirection, _projectilePosition) = (projectile.Origin, projectile.Direction, projectile.Position);
        _spawnOrigin = projectile.Origin + (projectile.Direction * _gunOffset);
    }
}
