using Engine;
using Tharn.Sim.Systems;

namespace Tharn.Sim.Physics.Objects;

/// <summary>A creature's weapon frame: which of the body's gun bones carries it, and where its weapons sit.</summary>
public sealed class MountPointScript : GameplayObject
{
    /// <summary>For tools that let people author frames: whether they show where the weapons turn.</summary>
    public bool ShowGizmo = true;
    public byte BoneIndex;
    public MountPointSettings[] WeaponMountPoints = [];
}

/// <summary>
/// One weapon's place on a frame. The lever turns about the vertical axis, the weapon root on it about its sideways axis; all
/// angles in degrees.
/// </summary>
public sealed class MountPointSettings : IMountPoint
{
    public Transform? WeaponRoot;
    public Transform? Lever;
    public Transform? Hull;
    public Transform? LobbyWeaponRoot;
    public Transform? OfferWeaponRoot;
    public Transform? LobbyLeverTransformation;
    public Transform? OfferLeverTransformation;
    public Transform? ScopeRoot;
    public Transform? AmmoRoot;
    public Transform? BarrelRoot;
    public float MinXAngle = -180f;
    public float MaxXAngle = 180f;
    public float XAngleOffset;
    public float MinYAngle = -180f;
    public float MaxYAngle = 180f;
    public float YAngleOffset;

    public float LeverAngleY => NormalizeAngle(Lever!.LocalEulerAngles.Y);

    public float GunAngleX => NormalizeAngle(WeaponRoot!.LocalEulerAngles.X);

    public Vector3 WeaponPosition => WeaponRoot!.Position;

    public Vector3 WeaponDirection => WeaponRoot!.Forward;

    /// <summary>For one frame: the axes about which lever and weapon turn.</summary>
    public void DrawDebugLines(Color color)
    {
        DebugLine.Draw(Lever!.Position + (Lever.Up * 2), Lever.Position - (Lever.Up * 6), 0, nameof(Lever), color);
        DebugLine.Draw(
            WeaponRoot!.Position + (WeaponRoot.Forward * 6), WeaponRoot.Position - (WeaponRoot.Forward * 2), 0, nameof(WeaponRoot), color);
    }

    /// <summary>Only angles above 180 are brought down: -200 stays as it is.</summary>
    public static float NormalizeAngle(float angle)
    {
        angle %= 360f;
        return angle > 180f ? angle - 360f : angle;
    }

    public static bool AngleInRange(float angle, float min, float max)
    {
        angle = NormalizeAngle(angle);
        return angle >= min && angle <= max;
    }

    public bool LookAt(Vector3 aimPoint)
    {
        Lever!.LookAt(aimPoint with { Y = Lever.Position.Y });
        WeaponRoot!.LookAt(aimPoint);
        return AngleInRange(LeverAngleY - YAngleOffset, MinYAngle, MaxYAngle)
            && AngleInRange(GunAngleX - XAngleOffset, MinXAngle, MaxXAngle);
    }

    public void SetRotation(float leverAngleY, float gunAngleX)
    {
        Lever!.LocalRotation = Rotations.Yaw(leverAngleY);
        WeaponRoot!.LocalRotation = Rotations.Pitch(gunAngleX);
    }

    public void ResetRotation() => SetRotation(0, 0);
}
