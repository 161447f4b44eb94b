using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>A beam from the muzzle to where it ends. Its body is drawn one hundredth as large as it is seen.</summary>
public class LaserBehavior : Component
{
    [Authored]
    private SceneObject? _bullet = null;

    /// <summary>Shown at the far end while the weapon is overheated.</summary>
    public SceneObject? End;

    /// <summary>In hundreds of metres.</summary>
    [NotAuthored]
    public float Lenght = 1;

    protected SceneObject? Bullet => _bullet;

    public void SetEnd(bool active)
    {
        if (End is not null) End.Active = active;
    }

    protected override void OnUpdate() => Stretch();

    protected virtual void Stretch()
    {
        if (_bullet is not null) _bullet.Transform.LocalScale = new Vector3(Lenght);
    }
}

/// <summary>A beam with particles that run along it.</summary>
public sealed class ChargingLaserBehavior : LaserBehavior
{
    private List<(ParticleSystem System, float Speed)> _children = [];

    protected override void OnCreated() =>
        _children = Bullet?.GetComponentsInChildren<ParticleSystem>(true).ConvertAll(static system => (system, system.SimulationSpeed)) ?? [];

    protected override void Stretch()
    {
        base.Stretch();
        foreach (var (system, _) in _children) system.VelocityOverLife = new Vector3(0, 0, Lenght);
    }
}
