using Engine;
using Tharn.Common.Logger;
using Tharn.Sim.Physics.Objects;

namespace Client.Creatures;

/// <summary>
/// Builds a creature's weapon: a frame on one of its gun bones, and the same details on every mount point of the frame. Details go with
/// their frame, so a new frame needs them installed again.
/// </summary>
public class WeaponInstaller : IWeaponInstaller
{
    private readonly List<MountPointSettings> _mountPointScripts = [];
    private readonly List<SceneObject> _scopes = [];
    private readonly List<SceneObject> _ammo = [];
    private readonly List<SceneObject> _barrels = [];
    private MountPointScript? _frame;

    public IReadOnlyList<MountPointSettings> MountPointSettings => _mountPointScripts;

    public void InstallWeapon(Transform?[] gunBones, SceneObject? frame)
    {
        Remove(_scopes);
        Remove(_ammo);
        Remove(_barrels);
        if (_frame.IsAlive()) _frame.SceneObject.DestroyNow();
        _frame = null;
        _mountPointScripts.Clear();
        if (frame is null)
        {
            Log.Warning($"[WeaponInstaller] Can't install weapons. leverPrefab: {frame}");
            return;
        }

        if (frame.GetComponent<MountPointScript>() is not { } template)
        {
            Log.Error("Can't find MountPointScript on " + frame.Name);
            return;
        }

        var copy = frame.Instantiate(gunBones[template.BoneIndex]);
        _frame = copy.GetComponent<MountPointScript>()!;
        _mountPointScripts.AddRange(_frame.WeaponMountPoints);
        copy.Transform.LocalPosition = System.Numerics.Vector3.Zero;
        copy.Transform.LocalRotation = System.Numerics.Quaternion.Identity;
        InstallGun(_frame);
        foreach (var point in _frame.WeaponMountPoints) HangDetailsOnBarrel(point);
    }

    public void InstallDetail(SceneObject? template, WeaponDetailType detailType)
    {
        if (_frame.IsGone()) return;
        switch (detailType)
        {
            case WeaponDetailType.Barrel:
                InstallDetail(template, _barrels, static point => point.BarrelRoot, "BarrelRoot");
                break;
            case WeaponDetailType.Ammo:
                InstallDetail(template, _ammo, static point => point.AmmoRoot, "AmmoRoot");
                break;
            case WeaponDetailType.Scope:
                InstallDetail(template, _scopes, static point => point.ScopeRoot, "ScopeRoot");
                break;
        }
    }

    public WeaponDetailCameraSettings? GetWeaponDetailSettings(WeaponDetailType detailType)
    {
        var details = detailType switch
        {
            WeaponDetailType.Barrel => _barrels,
            WeaponDetailType.Ammo => _ammo,
            WeaponDetailType.Scope => _scopes,
            _ => null,
        };
        return details is [var first, ..] ? first.GetComponent<WeaponDetailCameraSettings>() : null;
    }

    protected virtual void InstallGun(MountPointScript frame)
    {
        foreach (var point in frame.WeaponMountPoints) Turn(point.Hull, point.WeaponRoot);
    }

    private protected static void Turn(Transform? part, Transform? like)
    {
        if (part is not null && like is not null) part.Rotation = like.Rotation;
    }

    /// <summary>They tip and kick with it.</summary>
    private static void HangDetailsOnBarrel(MountPointSettings point)
    {
        if (point.Lever?.SceneObject.GetComponentInChildren<ModelInstance>(true)?.FindBone("Barrel") is not { } barrel) return;
        point.ScopeRoot?.SetParent(barrel, true);
        point.AmmoRoot?.SetParent(barrel, true);
        point.BarrelRoot?.SetParent(barrel, true);
    }

    private static void Remove(List<SceneObject> details)
    {
        foreach (var detail in details) detail.DestroyNow();
        details.Clear();
    }

    private void InstallDetail(
        SceneObject? template, List<SceneObject> installed, Func<MountPointSettings, Transform?> rootOf, string rootName)
    {
        Remove(installed);
        // Many creatures carry a weapon without details of its own look.
        if (template is null) return;
        foreach (var point in _mountPointScripts)
        {
            if (rootOf(point) is { } root) installed.Add(template.Instantiate(root));
            else Log.Error($"There is no {rootName} on {_frame!.Name}");
        }
    }
}

/// <summary>Lets a weapon point as it looks best in lobby and profile.</summary>
public sealed class LobbyWeaponInstaller : WeaponInstaller
{
    protected override void InstallGun(MountPointScript frame)
    {
        foreach (var point in frame.WeaponMountPoints)
        {
            Turn(point.Lever, point.LobbyLeverTransformation);
            Turn(point.Hull, point.LobbyWeaponRoot ?? point.WeaponRoot);
        }
    }
}

/// <summary>Lets a weapon point as it looks best on the picture of an offer.</summary>
public sealed class OfferWeaponInstaller : WeaponInstaller
{
    protected override void InstallGun(MountPointScript frame)
    {
        foreach (var point in frame.WeaponMountPoints)
        {
            Turn(point.Lever, point.OfferLeverTransformation);
            Turn(point.Hull, point.OfferWeaponRoot ?? point.WeaponRoot);
        }
    }
}

public static class WeaponInstallers
{
    /// <summary>Call once at start-up: bodies ask for the installer of the use that they are loaded for.</summary>
    public static void Register() => TharnBody.WeaponInstallerFactory = static mode => mode switch
    {
        LoadMode.Offer => new OfferWeaponInstaller(),
        LoadMode.Lobby => new LobbyWeaponInstaller(),
        _ => new WeaponInstaller(),
    };
}
