using System.Numerics;
using Engine;
using Tharn.Common.Projectiles.Components;

namespace Client.Battle;

/// <summary>What a hit looks like, beside the <see cref="FxParticleEffect"/> that shows it.</summary>
public sealed class WeaponHitBehavior : TimedDisposeFxBehavior
{
    /// <summary>The effect's forward axis leaves the surface.</summary>
    [Authored]
    private bool _useHitNormal = false;

    [Authored]
    private ParticleSystem? _system = null;

    public int Fx => FxIds.Of(this);

    public bool UseHitNormal => _useHitNormal;

    /// <summary>In degrees, as the effect engine wants it.</summary>
    public Vector3 RotationFor(Vector3 hitNormal) => _useHitNormal ? Rotations.ToEuler(Rotations.Look(hitNormal)) : Vector3.Zero;

    /// <summary>For whoever shows a hit by a copy of the template itself; in a fight the effect engine does it.</summary>
    public void PlayHit(in ProjectileHitScanResult hit)
    {
        PlayHit(hit.HitPoint, hit.HitNormal);
        Play();
    }

    public void PlayHit(in Projectile projectile)
    {
        PlayHit(projectile.Position, Vector3.UnitY);
        Play();
    }

    /// <summary>Only puts it there.</summary>
    public void PlayHit(Vector3 point, Vector3 normal)
    {
        if (_useHitNormal) Transform.SetPositionAndRotation(point, Rotations.Look(normal));
        else Transform.Position = point;
    }

    public void Play()
    {
        SceneObject.Active = true;
        _system?.Play();
    }
}

/// <summary>The look of ground that hurts for a while, beside the <see cref="FxParticleEffect"/> that shows it.</summary>
public sealed class TemporaryDamageZoneBehavior : TimedDisposeFxBehavior
{
    public int Fx => FxIds.Of(this);
}

/// <summary>Lets a template that stands beside a pooled effect know that effect's id.</summary>
internal static class FxIds
{
    public static int Of(FxBehavior behavior) => behavior.SceneObject.GetComponent<FxParticleEffect>()?.EffectId ?? -1;
}
