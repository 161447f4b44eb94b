using System.Numerics;
using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>
/// What a weapon's projectiles look like. Beside an <see cref="FxParticleEffect"/> it only names that effect, and tracers are drawn by the
/// effect engine; otherwise the template's copies fly themselves.
/// </summary>
public class ProjectileBehavior : TimedDisposeFxBehavior
{
    private TickGate _ticks;
    private Vector3? _basePosition;
    private Vector3 _targetPosition;
    private Vector3 _origin;
    private bool _isVisible;

    /// <summary>From the projectile's origin to the muzzle, where it is first seen.</summary>
    [Authored]
    private float _gunOffset = 0;

    /// <summary>Vanishes at the end of the flight, while the trail still fades.</summary>
    [Authored]
    private SceneObject? _hideOnHit = null;

    /// <summary>Leaves no more behind after the flight.</summary>
    [Authored]
    private ParticleSystem[] _stopOnHit = [];

    public float GunOffset => _gunOffset;

    /// <summary>-1 for a template that flies itself.</summary>
    public int Fx => FxIds.Of(this);

    public virtual void InitProjectile(GameState gs, in Projectile projectile, uint clientId)
    {
        _isVisible = false;
        _origin = projectile.Origin + (projectile.Direction * _gunOffset);
        _ticks.Pass(gs.Time);
        (_targetPosition, _basePosition) = (projectile.Position, null);
        if (_hideOnHit is not null) _hideOnHit.Active = true;
    }

    public virtual void UpdateProjectile(GameState state, in Projectile projectile, Entity projectileEntity, float interpolationTime)
    {
        if (_ticks.Pass(state.Time)) (_basePosition, _targetPosition) = (_targetPosition, projectile.Position);
        if (_basePosition is not { } from) return;
        if (_isVisible)
        {
            UpdateTransform(projectile.Position, projectile.Direction);
            return;
        }

        // Hidden until it has left the barrel.
        var shown = from + ((_targetPosition - from) * interpolationTime);
        if (Vector3.DistanceSquared(projectile.Origin, shown) < _gunOffset * _gunOffset) return;
        UpdateTransform(_origin, projectile.Direction);
        SceneObject.Active = _isVisible = true;
    }

    public virtual void DestroyProjectile()
    {
        Transform.Position = _targetPosition;
        if (_hideOnHit is not null) _hideOnHit.Active = false;
        foreach (var wake in _stopOnHit) wake.Stop();
    }

    protected virtual void UpdateTransform(Vector3 position, Vector3 dir) =>
        Transform.SetPositionAndRotation(position, Rotations.Look(dir));
}
