using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Turns its object about its own forward axis.</summary>
public sealed class Rotator : Component
{
    /// <summary>Degrees a second.</summary>
    public float Speed = 5;

    protected override void OnUpdate() => Transform.LocalRotation *= Rotations.About(Vector3.UnitZ, Speed * Clock.DeltaTime);
}
