/*
 * Holds the shown state of one weapon: whether it is visible, whether it can shoot, and the
 * transforms that effects attach to. Both setters remember their last value and touch the scene
 * only when it changes, so they can be called on every update.
 */
using Engine;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>A shown weapon: what its shots and charge effects attach to.</summary>
public sealed class WeaponBehaviour : Component, IFxSpawnPlace
{
    private bool _isVisible = true;
    private bool _canShoot;

    [NotAuthored]
    public uint WeaponId;

    [NotAuthored]
    public MountPointSettings? MountPoint;
    public GunLight? GunLight;

    public Transform Root => Transform;

    public Transform CenterTransform => Transform;

    /// <summary>
    /// An unknown bone falls back to the weapon's own transform, so effects still have a place.
    /// </summary>
    public Transform GetByBone(string boneName) => Transform.FindActive(boneName) ?? Transform;

    public void Init()
    {
        SetVisibility(true);
        SetCanShoot(false);
    }

    public void SetVisibility(bool isVisible)
    {
        if (_isVisible == isVisible) return;
        SceneObject.Active = _isVisible = isVisible;
    }

    public void SetCanShoot(bool canShoot)
    {
        if (_canShoot == canShoot) return;
        _canShoot = canShoot;
        if (GunLight is not { } light) return;
        // Either light may be missing; with both, exactly one is on.
        if (light.GreenLight is not null) light.GreenLight.Active = canShoot;
        if (light.RedLight is not null) light.RedLight.Active = !canShoot;
    }
}
