using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Tilts a scene's camera a little with the device. Without a gyroscope it stays as it was set.</summary>
public sealed class GyroCamera : Component
{
    public const float CameraGyroHorizontalSpeed = 2;
    public const float CameraGyroHorizontalRotationBorder = 1;
    public const float CameraGyroVerticalSpeed = 1;
    public const float CameraGyroVerticalRotationDownBorder = 0.2f;
    public const float CameraGyroVerticalRotationUpBorder = 0.4f;

    private Vector3 _start;
    private Vector3 _euler;

    /// <summary>Radians a second about the device's axes; null where there is no gyroscope.</summary>
    public static Func<Vector3>? RotationRate { get; set; }

    protected override void OnEnabled() => _start = _euler = Transform.LocalEulerAngles;

    protected override void OnUpdate()
    {
        if (RotationRate is null) return;
        var rate = RotationRate() * Clock.DeltaTime;
        _euler.Y = Math.Clamp(
            _euler.Y + (rate.Y * CameraGyroHorizontalSpeed), _start.Y - CameraGyroHorizontalRotationBorder,
            _start.Y + CameraGyroHorizontalRotationBorder);
        _euler.X = Math.Clamp(
            _euler.X + (rate.X * CameraGyroVerticalSpeed), _start.X - CameraGyroVerticalRotationDownBorder,
            _start.X + CameraGyroVerticalRotationUpBorder);
        Transform.LocalRotation = Rotations.FromEuler(_euler);
    }
}
