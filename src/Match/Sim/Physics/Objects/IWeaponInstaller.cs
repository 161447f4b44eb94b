using Engine;

namespace Tharn.Sim.Physics.Objects;

/// <summary>Builds the weapon model on a creature.</summary>
public interface IWeaponInstaller
{
    /// <summary>Of the installed frame, in its order.</summary>
    IReadOnlyList<MountPointSettings> MountPointSettings { get; }

    void InstallWeapon(Transform?[] gunBones, SceneObject? frame);

    void InstallDetail(SceneObject? template, WeaponDetailType detailType);

    /// <summary>Null where no such detail is installed, or where it says nothing about cameras.</summary>
    WeaponDetailCameraSettings? GetWeaponDetailSettings(WeaponDetailType detailType);
}

public enum WeaponDetailType
{
    Barrel = 1,
    Ammo = 2,
    Scope = 3,
}
