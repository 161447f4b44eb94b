using Engine;
using Tharn.Common.Logger;

namespace Tharn.Sim.Physics.Objects;

public sealed partial class TharnBody : IFxSpawnPlace, ITharnResourcesApplicable
{
    private ITharnMaterials? _materials;
    private IWeaponInstaller? _weaponInstaller;
    private bool _isPlayer;

    /// <summary>Set by the client: makes the way in which weapons are built for each use of a body.</summary>
    public static Func<LoadMode, IWeaponInstaller?>? WeaponInstallerFactory { get; set; }

    public LoadMode LoadMode;
    public Animator? Animator;

    /// <summary>How far away the body still casts a shadow.</summary>
    public float ShadowDistance;

    /// <summary>The view has shown the creature's arrival.</summary>
    public bool IsAlreadySpawned { get; set; }

    /// <summary>The player who sees it plays it.</summary>
    public bool IsPlayer => _isPlayer;

    /// <summary>On the side of the player who sees it.</summary>
    public bool IsAlly { get; private set; }

    public ITharnMaterials? Materials => _materials ??= SceneObject.GetComponentInChildren<ITharnMaterials>(true);

    public Transform Root => Transform;

    public Transform? CenterTransform => Center;

    public void SetIsPlayer(bool isPlayer)
    {
        _isPlayer = isPlayer;
        Materials?.SetIsPlayer(isPlayer);
    }

    public void SetIsAlly(bool isAlly)
    {
        IsAlly = isAlly;
        Materials?.SetIsAlly(isAlly);
    }

    /// <summary>Seen through the scope, the player's own body is out of the way.</summary>
    public void SetZoomed(bool isZoomedIn)
    {
        if (Animator is not null) Animator.SceneObject.Active = !isZoomedIn;

        if (Materials?.BakedWeapons is { } weapons) weapons.SceneObject.Active = !isZoomedIn;
    }

    public void UpdateVisibility(bool isVisible) => Materials?.SetTharnInvisible(!isVisible);

    /// <summary>The player's own body moves in every frame, others only where a camera sees them.</summary>
    public void UpdateAnimation()
    {
        if (!_isPlayer)
        {
            SetAnimatorActive(Materials?.IsVisibleInCamera ?? false);
            return;
        }

        SetAnimatorActive(false);
        Animator?.Advance(Clock.DeltaTime);
    }

    public void SetAnimatorActive(bool isActive)
    {
        if (Animator is not null) Animator.Enabled = isActive;
    }

    /// <summary>Only active objects are looked at. An unknown name is an error, and answers the body itself.</summary>
    public Transform GetByBone(string boneName)
    {
        if (Transform.FindActive(boneName) is { } bone) return bone;

        Log.Error($"Can't find bone \"{boneName}\" in {Name}");
        return Transform;
    }

    public void ApplyResources(
        Mesh? mesh, Material? bodyMaterial, Model? avatar, SceneObject? frame, SceneObject? scope, SceneObject? ammo, SceneObject? barrel)
    {
        if (Animator is not null) Animator.Avatar = avatar;

        Materials?.ChangeBodyRenderer(mesh, bodyMaterial);
        _weaponInstaller ??= WeaponInstallerFactory?.Invoke(LoadMode);
        if (_weaponInstaller is null) return;

        _weaponInstaller.InstallWeapon(GunBones, frame);
        _weaponInstaller.InstallDetail(scope, WeaponDetailType.Scope);
        _weaponInstaller.InstallDetail(ammo, WeaponDetailType.Ammo);
        _weaponInstaller.InstallDetail(barrel, WeaponDetailType.Barrel);
    }

    public void InstallDetail(SceneObject? template, WeaponDetailType detailType) => _weaponInstaller?.InstallDetail(template, detailType);
}
