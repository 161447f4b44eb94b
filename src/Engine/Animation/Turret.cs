using System.Numerics;

namespace Engine;

/// <summary>Turns a weapon model on its base and tips its barrel, as the animal that carries it aims.</summary>
public sealed class Turret : Component
{
    private Transform? _turntable;
    private Transform? _barrel;
    private Vector3 _barrelRest;
    private float _kick;

    /// <summary>Whose aim and recoil it follows.</summary>
    [NotAuthored]
    public Gait? Carrier;

    /// <summary>Where shots leave, looking along them.</summary>
    public Transform? Muzzle { get; private set; }

    protected override void OnStarted()
    {
        if (GetComponent<ModelInstance>() is not { Model: { } model } instance) return;
        (_turntable, _barrel, Muzzle) = (instance.FindBone("Turntable"), instance.FindBone("Barrel"), instance.FindBone("Muzzle"));
        _barrelRest = _barrel?.LocalPosition ?? default;
        _kick = model.Numbers.GetValueOrDefault("kick").X;
    }

    protected override void OnLateUpdate()
    {
        if (Carrier is null || _turntable is null || _barrel is null) return;
        _turntable.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, Carrier.AimYaw);
        _barrel.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, -Carrier.AimPitch);
        _barrel.LocalPosition = _barrelRest - new Vector3(0, 0, Carrier.Recoil * _kick);
    }
}
