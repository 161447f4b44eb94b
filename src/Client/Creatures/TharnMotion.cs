using System.Numerics;
using Engine;
using Tharn.Common;
using Tharn.Sim.Physics.Objects;

namespace Client.Creatures;

/// <summary>
/// Acts out what happens to a creature: it aims, shoots, is hit, bites, and falls when its animator is told of its death. The
/// <see cref="Gait"/> beside it moves the bones.
/// </summary>
public sealed class TharnMotion : Component
{
    private static readonly int DeathId = NameId.Of("Death");

    private TharnBody _body = null!;
    private Gait? _gait;
    private float _fallTime = 1;
    private float _hit;
    private float _aimYaw;
    private float _aimPitch;
    private double _lastShot;

    /// <summary>What it looks at: radians relative to the body.</summary>
    public void Aim(float yaw, float pitch) => (_aimYaw, _aimPitch) = (yaw, pitch);

    /// <summary>A rare shot kicks harder than one of many.</summary>
    public void Shoot()
    {
        if (_gait is null) return;
        var pause = (float)(Clock.Time - _lastShot);
        _lastShot = Clock.Time;
        _gait.Recoil = MathF.Max(_gait.Recoil, Math.Clamp(0.35f + (pause * 0.45f), 0.4f, 1));
    }

    /// <param name="share">Of its whole health that it lost at once.</param>
    /// <param name="from">Where the blow came from, if anybody knows.</param>
    public void Hurt(float share, Vector3? from)
    {
        if (_gait is null) return;
        var strength = Math.Clamp(0.15f + (share * 6), 0, 1);
        _hit = MathF.Max(_hit, strength);
        _gait.Flinch = MathF.Max(_gait.Flinch, strength * 0.9f);
        if (from is not { } source) return;
        var way = Vectors.Normalize((_body.Transform.Position - source) with { Y = 0 });
        _gait.Push(way, strength * 0.55f);
        // If that was the last one, it falls away from it.
        _gait.FallSide = Vector3.Dot(way, _body.Transform.Right) > 0 ? -1 : 1;
    }

    public void ShowAbility(AbilityType ability)
    {
        if (_gait is null) return;
        if (ability is AbilityType.Charge or AbilityType.Blink) _gait.Push(_body.Transform.Forward, 0.8f);
        ref var move = ref MoveOf(_gait, ability);
        // What is under way goes on: begun anew by the next stage, it would jerk back in the middle of the blow.
        if (move == 0) move = 1;
    }

    /// <summary>Called as long as the last blow is still to fall: jaws stay open and horns down until then.</summary>
    public void AwaitBlow(AbilityType ability)
    {
        if (_gait is null) return;
        if (ability == AbilityType.Bite) _gait.Bite = MathF.Max(_gait.Bite, 0.8f);
        if (ability == AbilityType.Charge) _gait.Rush = MathF.Max(_gait.Rush, 0.3f);
        // Half as high as at first: shots meet the neck where it rests.
        if (ability == AbilityType.Roar) _gait.Roar = MathF.Max(_gait.Roar, 0.2f);
    }

    public void Revive()
    {
        _hit = _aimYaw = _aimPitch = 0;
        _body.Animator?.ResetTrigger(DeathId);
        _gait?.Revive();
    }

    /// <summary>Weapons point where the creature aims.</summary>
    public void Carry(MountPointScript frame)
    {
        foreach (var turret in frame.GetComponentsInChildren<Turret>(true)) turret.Carrier = _gait;
    }

    /// <summary>
    /// Lets a freshly built body walk on the ground and carry its weapons on its back, not on the place where that rests.
    /// </summary>
    public static TharnMotion Install(TharnBody body, Func<float, float, float>? ground)
    {
        var motion = body.GetComponent<TharnMotion>() ?? body.AddComponent<TharnMotion>();
        motion._body = body;
        if (body.GetComponent<ModelInstance>() is not { Model.Rig.Body: { } form } model) return motion;
        motion._gait = body.GetComponent<Gait>() ?? body.AddComponent<Gait>();
        motion._gait.Ground = ground;
        motion._fallTime = 0.9f + (form.Length * 0.06f);
        foreach (var bone in body.GunBones) bone?.SetParent(model.Bones[form.Mount], true);
        return motion;
    }

    protected override void OnUpdate()
    {
        if (_gait is null) return;
        var seconds = Clock.DeltaTime;
        var isDying = _body.Animator?.GetBool(DeathId) ?? false;
        if (isDying) _gait.Death = MathF.Min(1, _gait.Death + (seconds / _fallTime));
        // A dying animal's weapon sinks.
        var (yaw, pitch) = isDying ? (0, -0.4f) : (_aimYaw, _aimPitch);
        var share = MathF.Min(1, seconds * (isDying ? 2 : 18));
        // The short way, also when that leads past its tail.
        _gait.AimYaw += MathF.IEEERemainder(yaw - _gait.AimYaw, MathF.Tau) * share;
        _gait.AimPitch += (pitch - _gait.AimPitch) * share;
        if (_hit <= 0) return;
        _hit = MathF.Max(0, _hit - (seconds * 5));
        (_body.Materials as TharnMaterialManager)?.SetHit(_hit);
    }

    private static ref float MoveOf(Gait gait, AbilityType ability)
    {
        switch (ability)
        {
            case AbilityType.Bite:
                return ref gait.Bite;
            case AbilityType.TailSweep:
                return ref gait.Sweep;
            case AbilityType.Roar or AbilityType.Nova or AbilityType.Pterodactyls or AbilityType.Haste:
                return ref gait.Roar;
            case AbilityType.Charge or AbilityType.Blink:
                return ref gait.Rush;
            default:
                return ref gait.Brace;
        }
    }
}
