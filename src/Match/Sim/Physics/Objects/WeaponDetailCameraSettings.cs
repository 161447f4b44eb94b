using Engine;

namespace Tharn.Sim.Physics.Objects;

/// <summary>On the template of a weapon detail: how the profile's camera looks at it.</summary>
public sealed class WeaponDetailCameraSettings : Component
{
    public Settings Overview = new();
    public Settings Confirmation = new();

    /// <summary>Angles in degrees.</summary>
    public sealed class Settings
    {
        public Transform? CameraFocus;
        public float CameraHorizontalDistance = 3;
        public float CameraAngle = 45;
        public float WeaponAngle = 45;
    }
}
