using System.Numerics;
using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;

namespace Client.Battle;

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
