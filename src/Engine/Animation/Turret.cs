using System.Numerics;

namespace Engine;

/// <summary>Turns a weapon model on its base and tips its barrel, as the animal that carries it aims.</summary>
public sealed class Turret : Component
{
    private Transform? _turntable;
    private Transform? _barrel;
    private Transform? _rotor;
    private Transform? _wheel;
    private Vector3 _barrelRest;
    private float _kick;
    private float _spin;
    private float _spun;

    /// <summary>Whose aim and recoil it follows.</summary>
    [NotAuthored]
    public Gait? Carrier;

    /// <summary>Where shots leave, looking along them.</summary>
    public Transform? Muzzle { get; private set; }

    protected override void OnStarted()
    {
        if (GetComponent<ModelInstance>() is not { Model: { } model } instance) return;
        (_turntable, _barrel, Muzzle) = (instance.FindBone("Turntable"), instance.FindBone("Barrel"), instance.FindBone("Muzzle"));
        (_rotor, _wheel) = (instance.FindBone("Rotor"), instance.FindBone("Wheel"));
        _barrelRest = _barrel?.LocalPosition ?? default;
        _kick = model.Numbers.GetValueOrDefault("kick").X;
    }

    /// <summary>The weapon stays on its target, however the back below it moves; a fallen animal's weapon falls with it.</summary>
    protected override void OnLateUpdate()
    {
        if (Carrier is null || _turntable is null || _barrel is null) return;
        var (yaw, pitch) = (Carrier.AimYaw, Carrier.AimPitch);
        var (sine, cosine) = MathF.SinCos(yaw);
        var flat = MathF.Cos(pitch);
        var aim = Vector3.Transform(new Vector3(sine * flat, MathF.Sin(pitch), cosine * flat), Carrier.Transform.Rotation);
        var seen = Transform.InverseTransformDirection(aim);
        var steady = 1 - Carrier.Death;
        yaw = MathF.Atan2(seen.X, seen.Z) * steady;
        pitch = float.Lerp(pitch, MathF.Atan2(seen.Y, MathF.Sqrt((seen.X * seen.X) + (seen.Z * seen.Z))), steady);
        _turntable.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw);
        _barrel.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, -pitch);
        _barrel.LocalPosition = _barrelRest - new Vector3(0, 0, Carrier.Recoil * _kick);
        Spin(Carrier.Recoil > 0 ? 16 : 0.7f * steady);
    }

    /// <summary>A rotor turns around the barrel, a wheel across it. They race while the weapon fires, and run down after.</summary>
    private void Spin(float wanted)
    {
        _spin += (wanted - _spin) * MathF.Min(1, Clock.DeltaTime * (wanted > _spin ? 12 : 1.5f));
        _spun = (_spun + (_spin * Clock.DeltaTime)) % MathF.Tau;
        if (_rotor is not null) _rotor.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, _spun);
        if (_wheel is not null) _wheel.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, _spun);
    }
}
