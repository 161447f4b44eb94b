using Client.Creatures;
using Client.Effects;
using Engine;
using Tharn.Common.Logger;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

/// <summary>On a creature outside a match: dresses and arms it, and keeps skin and weapon ready for effects, each by itself.</summary>
public sealed class TharnLobbyBehaviour : Component, ITharnResourcesApplicable
{
    /// <summary>The profile's camera sees only this layer.</summary>
    private const int ProfileLayer = 19;

    /// <summary>Radians: a raised weapon is seen above the head.</summary>
    private const float ProudPitch = 0.4f;

    private static readonly int TeamColorId = NameId.Of("_TeamColor");

    private readonly LobbyWeaponInstaller _weaponInstaller = new();
    private IVfxProvider? _vfxProvider;

    public TharnBody TharnBody = null!;

    public void SetVfxProvider(IVfxProvider vfxProvider) => _vfxProvider = vfxProvider;

    /// <summary>Armour without a look of its own leaves the template's skin on.</summary>
    public void ApplyResources(
        Mesh? mesh, Material? bodyMaterial, Model? avatar, SceneObject? frame, SceneObject? scope, SceneObject? ammo, SceneObject? barrel)
    {
        if (GetComponentInChildren<SkinnedMeshRenderer>() is not { } body)
        {
            Log.Error("TharnRenderer is missing");
            return;
        }

        CleanUpEffects();
        if (TharnBody.Animator is { } animator) animator.Avatar = avatar;
        (body.Mesh, body.SharedMaterial) = (mesh ?? body.Mesh, bodyMaterial ?? body.SharedMaterial);
        var motion = TharnMotion.Install(TharnBody, ground: null);
        _weaponInstaller.InstallWeapon(TharnBody.GunBones, frame);
        _weaponInstaller.InstallDetail(scope, WeaponDetailType.Scope);
        _weaponInstaller.InstallDetail(ammo, WeaponDetailType.Ammo);
        _weaponInstaller.InstallDetail(barrel, WeaponDetailType.Barrel);
        if (GetComponentInChildren<MountPointScript>(true) is { } installed) motion.Carry(installed);
        motion.Aim(0, ProudPitch);
        TharnBody.SetAnimatorActive(true);
        TakeInNewParts();
    }

    public void InstallDetail(SceneObject? template, WeaponDetailType detailType)
    {
        CleanUpEffects();
        _weaponInstaller.InstallDetail(template, detailType);
        TakeInNewParts();
    }

    private void TakeInNewParts()
    {
        foreach (var part in GetComponentsInChildren<Transform>(true)) part.SceneObject.Layer = ProfileLayer;
        GetComponent<ModelInstance>()?.KeepFinest();
        var lever = _weaponInstaller.MountPointSettings is [var first, ..] ? first.Lever : null;
        Renderer[] weapon = [.. lever?.GetComponentsInChildren<MeshRenderer>() ?? []];
        PrepareEffects(SceneObject, [.. GetComponentsInChildren<MeshRenderer>().Except(weapon)]);
        if (lever is not null) PrepareEffects(lever.SceneObject, weapon);
    }

    private void PrepareEffects(SceneObject owner, Renderer[] renderers)
    {
        var renderer = owner.GetComponent<VfxRenderer>() ?? owner.AddComponent<VfxRenderer>();
        renderer.Initialize(renderers, true);
        renderer.SetColor(TeamColorId, SideColors.Paint(isOwn: true));
        if (_vfxProvider?.GetVfxDatabase() is not { } database) return;
        (owner.GetComponent<VfxManager>() ?? owner.AddComponent<VfxManager>()).Initialize(database, renderer);
    }

    private void CleanUpEffects()
    {
        foreach (var manager in GetComponentsInChildren<VfxManager>(true)) manager.Cleanup();
        foreach (var renderer in GetComponentsInChildren<VfxRenderer>(true)) renderer.Cleanup(restoreMaterials: true);
    }
}
