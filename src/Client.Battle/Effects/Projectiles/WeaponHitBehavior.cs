using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>What a hit looks like, beside the <see cref="FxParticleEffect"/> that shows it.</summary>
public sealed class WeaponHitBehavior : TimedDisposeFxBehavior
{
    /// <summary>The effect's forward axis leaves the surface.</summary>
    [Authored]
    private bool _useHitNormal = false;

    public int Fx => FxIds.Of(this);

    public bool UseHitNormal => _useHitNormal;

    /// <summary>In degrees, as the effect engine wants it.</summary>
    public Vector3 RotationFor(Vector3 hitNormal) => _useHitNormal ? Rotations.ToEuler(Rotations.Look(hitNormal)) : Vector3.Zero;
}

/// <summary>Lets a template that stands beside a pooled effect know that effect's id.</summary>
internal static class FxIds
{
    public static int Of(FxBehavior behavior) => behavior.SceneObject.GetComponent<FxParticleEffect>()?.EffectId ?? -1;
}
