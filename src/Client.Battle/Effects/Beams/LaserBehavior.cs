using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>A beam from the muzzle to where it ends. Its body is drawn one hundredth as large as it is seen.</summary>
public class LaserBehavior : FxBehavior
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
        // Weapons are as large as their creature, and the beam must not grow with them.
        if (_bullet is not null) _bullet.Transform.LocalScale = new Vector3(Lenght / MathF.Max(Transform.WorldScale.Z, 0.0001f));
    }
}

/// <summary>A beam with particles that run along it.</summary>
public sealed class ChargingLaserBehavior : LaserBehavior
{
    private List<ParticleSystem> _children = [];

    protected override void OnCreated() => _children = Bullet?.GetComponentsInChildren<ParticleSystem>(true) ?? [];

    protected override void Stretch()
    {
        base.Stretch();
        foreach (var system in _children) system.VelocityOverLife = new Vector3(0, 0, Lenght);
    }
}
