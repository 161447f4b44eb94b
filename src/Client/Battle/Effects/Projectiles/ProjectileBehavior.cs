using System.Numerics;
using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>
/// What a weapon's projectiles look like. Beside an <see cref="FxParticleEffect"/> it only names that effect, and tracers are drawn by the
/// effect engine; otherwise the template's copies fly themselves.
/// </summary>
public class ProjectileBehavior : TimedDisposeFxBehavior
{
    private int _lastUpdateTick;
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
        (_lastUpdateTick, _targetPosition, _basePosition) = (gs.Time, projectile.Position, null);
        if (_hideOnHit is not null) _hideOnHit.Active = true;
    }

    public virtual void UpdateProjectile(GameState state, in Projectile projectile, Entity projectileEntity, float interpolationTime)
    {
        if (_lastUpdateTick < state.Time) (_lastUpdateTick, _basePosition, _targetPosition) = (state.Time, _targetPosition, projectile.Position);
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

    protected virtual void UpdateTransform(Vector3 position, Vector3 dir) => Transform.SetPositionAndRotation(position, Rotations.Look(dir));
}

/// <summary>A cloud whose particles live as long as the projectile.</summary>
public sealed class ProjectileBehaviorSpray : ProjectileBehavior
{
    private bool _curvesAdjusted;

    [Authored]
    private ParticleSystem? FX = null;

    /// <summary>The life for which the curves were drawn, in seconds.</summary>
    [Authored]
    private float difLifeTime = 5;

    /// <summary>Colours after this share of the life keep their time.</summary>
    [Authored]
    private float maxScalableGrad = 0.8f;

    public override void InitProjectile(GameState gs, in Projectile projectile, uint clientId)
    {
        base.InitProjectile(gs, projectile, clientId);
        if (FX is null) return;
        FX.StartLifetime = projectile.RemainingLifespan * GameState.TickDurationSec;
        AdjustCurves(projectile.RemainingLifespan);
    }

    /// <summary>Fits size and colour to a life of so many ticks. Only the first call counts.</summary>
    public void AdjustCurves(float lifeTicks)
    {
        if (_curvesAdjusted || FX is null) return;
        _curvesAdjusted = true;
        var factor = lifeTicks * GameState.TickDurationSec / difLifeTime;
        if (FX.SizeOverLife is { } size)
        {
            var points = new (float, float)[size.Keys.Length];
            for (var key = 0; key < points.Length; key++) points[key] = (size.Keys[key].Time * factor, size.Keys[key].Value);
            FX.SizeOverLife = Curve.Straight(points);
        }

        if (FX.ColorOverLife is not { } colors) return;
        var keys = colors.Keys.ToArray();
        foreach (ref var key in keys.AsSpan())
        {
            if (key.Time <= maxScalableGrad) key.Time *= factor;
        }

        FX.ColorOverLife = new Gradient(keys);
    }
}

/// <summary>A bolt with a length: its tail follows the head.</summary>
public sealed class PlasmaLanceBullet : ProjectileBehavior
{
    private LineRenderer? _lineFX;
    private List<ParticleSystem> _particleSystems = [];

    /// <summary>Stretched along its upward axis from the tail to the head.</summary>
    [Authored]
    private SceneObject? _bullet = null;

    public override void UpdateProjectile(GameState state, in Projectile projectile, Entity projectileEntity, float interpolationTime)
    {
        base.UpdateProjectile(state, projectile, projectileEntity, interpolationTime);
        ref var lance = ref state.Projectiles!.GetTable<PlasmaLance>().FindComponent(projectileEntity, out var found);
        if (!found) return;
        var length = Vector3.Distance(lance.TailPosition, projectile.Position);
        if (_bullet is not null)
        {
            _bullet.Transform.LocalScale = new Vector3(1, length, 1);
            _bullet.Transform.Position = lance.TailPosition;
        }

        if (_lineFX is not null)
        {
            _lineFX.Points.Clear();
            _lineFX.Points.Add(projectile.Position);
            _lineFX.Points.Add(lance.TailPosition);
        }

        foreach (var system in _particleSystems) system.VelocityOverLife = system.VelocityOverLife with { Z = length };
    }

    protected override void OnCreated()
    {
        _lineFX = SceneObject.GetComponentInChildren<LineRenderer>(true);
        if (_bullet is not null) _particleSystems = _bullet.GetComponentsInChildren<ParticleSystem>(true);
    }
}
