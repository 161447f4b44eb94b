using System.Numerics;
using Client.Creatures;
using Client.Effects;
using Client.Texts;
using Engine;
using Tharn.Common.Logger;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

/// <summary>On a creature outside a match: dresses and arms it, and keeps skin and weapon ready for effects, each by itself.</summary>
public class TharnLobbyBehaviour : Component, ITharnResourcesApplicable
{
    /// <summary>The profile's camera sees only this layer.</summary>
    private const int ProfileLayer = 19;

    /// <summary>Radians: a raised weapon is seen above the head.</summary>
    private const float ProudPitch = 0.4f;

    private const string TharnFade = "TharnFade";

    private static readonly int TeamColorId = NameId.Of("_TeamColor");

    /// <summary>Of an effect animator.</summary>
    private static readonly (LobbyTharnFx Effect, int Id)[] Switches =
    [
        (LobbyTharnFx.PlayAfterBuy, NameId.Of("AfterBuy")), (LobbyTharnFx.PlayGifted, NameId.Of("AfterBuy")),
        (LobbyTharnFx.PlayGradeUpB, NameId.Of("GradeUp_B")), (LobbyTharnFx.PlayGradeUpS, NameId.Of("GradeUp_B")),
        (LobbyTharnFx.PlayGradeUpA, NameId.Of("GradeUp_A")), (LobbyTharnFx.PlayBeforeBuy, NameId.Of("BeforeBuy")),
        (LobbyTharnFx.PlayLevelUp, NameId.Of("LevelUp")), (LobbyTharnFx.PlayLocked, NameId.Of("Locked")),
    ];

    private readonly LobbyWeaponInstaller _weaponInstaller = new();
    private readonly SequenceSlot _rotation = new();
    private IVfxProvider? _vfxProvider;
    private Vector3[]? _ambientProbesOverride;
    private VfxContext? _mainVfxContext;

    /// <summary>Of the weapon; null without one.</summary>
    private VfxContext? _leverVfxContext;

    /// <summary>What <see cref="SetActiveDetailWeaponRender"/> was told last.</summary>
    private bool _showOnlyWeaponCache;

    /// <summary>The last one that was asked for; null for none.</summary>
    private string? _effect;

    public TharnBody TharnBody = null!;

    /// <summary>Plays beside the effects where a template has one. Each sets its switch, and only the default look clears them.</summary>
    [Authored]
    private Animator? _fxAnimator = null;

    /// <summary>Degrees.</summary>
    public float CurrentAroundWeaponRotation { get; private set; }

    /// <summary>What of its weapon turns; null while it has none.</summary>
    public Transform? WeaponLever => _weaponInstaller.MountPointSettings is [var first, ..] ? first.Lever : null;

    /// <summary>Metres from <see cref="WeaponLever"/> to its farthest part.</summary>
    public float WeaponReach
    {
        get
        {
            if (WeaponLever is not { } lever) return 0;
            var reach = 0f;
            foreach (var part in lever.GetComponentsInChildren<MeshRenderer>())
            {
                var (min, max) = part.LocalBounds;
                foreach (var corner in (ReadOnlySpan<Vector3>)[min, max])
                    reach = MathF.Max(reach, Vector3.Distance(part.Transform.TransformPoint(corner), lever.Position));
            }

            return reach;
        }
    }

    /// <summary>
    /// An effect that plays once has not come to its end. Others, which stay until the next one, are at theirs as soon as they are fully
    /// there.
    /// </summary>
    private bool IsCelebrating => _effect is { } effect && GetComponent<VfxManager>() is { } body
        && body.GetEffectState(effect) == VfxState.Enabled && body.GetEffectProgress(effect) < 1;

    private bool HasEffects => _mainVfxContext is not null && _vfxProvider?.GetVfxDatabase() is not null;

    public void SetVfxProvider(IVfxProvider vfxProvider) => _vfxProvider = vfxProvider;

    /// <summary>Lights the creature by a probe in place of the scene's air, whatever it puts on later.</summary>
    /// <param name="probes">As <see cref="VfxRenderer.OverrideAmbient"/> takes them.</param>
    public void OverrideAmbient(Vector3[] probes)
    {
        _ambientProbesOverride = probes;
        _mainVfxContext?.OverrideAmbient(probes);
        _leverVfxContext?.OverrideAmbient(probes);
    }

    /// <summary>Null where the part does not say how it wants to be seen.</summary>
    public WeaponDetailCameraSettings? GetWeaponDetailCameraSettings(WeaponDetailType type) =>
        _weaponInstaller.GetWeaponDetailSettings(type);

    /// <summary>Ends what it showed before. Only <see cref="LobbyTharnFx.PlayDefault"/> lets a celebration come to its own end.</summary>
    public void Play(LobbyTharnFx fx)
    {
        if (fx == LobbyTharnFx.PlayTapTharn)
        {
            GetComponentInChildren<AnimationExecutor>(true)?.Play();
            return;
        }

        var effect = NameOf(fx);
        if (effect is null && IsCelebrating) return;
        CleanUpEffects();
        TakeInNewParts();
        _effect = effect;
        SetSwitches(fx);
        if (effect is null || !HasEffects) return;
        _mainVfxContext?.EnableEffect(effect);
        _leverVfxContext?.EnableEffect(effect);
    }

    /// <summary>Turns the whole creature so that its weapon stays where it is.</summary>
    public void SetRotationAroundWeapon(float angle)
    {
        _rotation.Kill(complete: true);
        RotateAroundWeapon(angle);
    }

    /// <inheritdoc cref="SetRotationAroundWeapon"/>
    public void RotateAroundWeaponWithAnimation(float angle, float duration)
    {
        _rotation.Kill(complete: true);
        _rotation.Restart().Number(() => CurrentAroundWeaponRotation, RotateAroundWeapon, angle, duration, this);
    }

    /// <summary>The creature steps back into the dark and holds still, so that its weapon can be looked at.</summary>
    public void SetActiveDetailWeaponRender(bool showOnlyWeapon)
    {
        if (GetComponentInChildren<Gait>() is { } gait) gait.Enabled = !showOnlyWeapon;
        if (!HasEffects) return;
        // Another part of the weapon takes all effects off the creature, which is in the dark already.
        if (showOnlyWeapon) _mainVfxContext!.EnableEffect(TharnFade, immediately: _showOnlyWeaponCache);
        else _mainVfxContext!.DisableEffect(TharnFade, false);
        _showOnlyWeaponCache = showOnlyWeapon;
    }

    /// <summary>Armour without a look of its own leaves the template's skin on.</summary>
    public virtual void ApplyResources(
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

    public virtual void InstallDetail(SceneObject? template, WeaponDetailType detailType)
    {
        CleanUpEffects();
        _weaponInstaller.InstallDetail(template, detailType);
        TakeInNewParts();
    }

    /// <summary>Null takes off what it wears there.</summary>
    public void InstallPiece(Model? piece, ArmorDetailType place)
    {
        CleanUpEffects();
        GetComponent<ModelInstance>()?.Wear(place, piece);
        TakeInNewParts();
    }

    protected override void OnDisabled() => _rotation.Kill(complete: true);

    private void SetSwitches(LobbyTharnFx fx)
    {
        if (_fxAnimator is null) return;
        foreach (var (effect, id) in Switches)
        {
            if (fx == LobbyTharnFx.PlayDefault) _fxAnimator.SetBool(id, false);
            else if (fx == effect) _fxAnimator.SetBool(id, true);
        }
    }

    /// <summary>Null for none.</summary>
    private static string? NameOf(LobbyTharnFx fx) => fx switch
    {
        LobbyTharnFx.PlayAfterBuy => "AfterBuy",
        LobbyTharnFx.PlayGradeUpB => "GradeUp_B",
        LobbyTharnFx.PlayGradeUpA => "GradeUp_A",
        LobbyTharnFx.PlayGradeUpS => "GradeUp_S",
        LobbyTharnFx.PlayLevelUp => "LevelUp",
        LobbyTharnFx.PlayGifted => "Gifted",
        LobbyTharnFx.PlayLocked => "Locked",
        LobbyTharnFx.PlayBeforeBuy => "BeforeBuy",
        LobbyTharnFx.PlayBeforeLevelUp => "BeforeLevelUp",
        LobbyTharnFx.PlayBeforeGradeUpC => "BeforeGradeUp_C",
        LobbyTharnFx.PlayBeforeGradeUpB => "BeforeGradeUp_B",
        LobbyTharnFx.PlayBeforeGradeUpA => "BeforeGradeUp_A",
        LobbyTharnFx.PlayBeforeGradeUpS => "BeforeGradeUp_S",
        LobbyTharnFx.PlayDefault => null,
        _ => throw new ArgumentOutOfRangeException(nameof(fx), fx, null),
    };

    private void RotateAroundWeapon(float angle)
    {
        if (WeaponLever is not { } lever) return;
        (Transform.LocalPosition, Transform.LocalRotation) = (default, Quaternion.Identity);
        var (turn, pivot) = (Rotations.Yaw(angle), lever.Position);
        (Transform.Position, Transform.Rotation) = (pivot + Vector3.Transform(Transform.Position - pivot, turn), turn * Transform.Rotation);
        CurrentAroundWeaponRotation = angle;
    }

    private void TakeInNewParts()
    {
        foreach (var part in GetComponentsInChildren<Transform>(true)) part.SceneObject.Layer = ProfileLayer;
        GetComponent<ModelInstance>()?.KeepFinest();
        var lever = WeaponLever;
        Renderer[] weapon = [.. lever?.GetComponentsInChildren<MeshRenderer>() ?? []];
        _mainVfxContext = PrepareEffects(SceneObject, [.. GetComponentsInChildren<MeshRenderer>().Except(weapon)]);
        _leverVfxContext = lever is null ? null : PrepareEffects(lever.SceneObject, weapon);
    }

    private VfxContext PrepareEffects(SceneObject owner, Renderer[] renderers)
    {
        var renderer = owner.GetComponent<VfxRenderer>() ?? owner.AddComponent<VfxRenderer>();
        renderer.Initialize(renderers, true);
        renderer.SetColor(TeamColorId, SideColors.Paint(isOwn: true));
        var manager = owner.GetComponent<VfxManager>() ?? owner.AddComponent<VfxManager>();
        if (_vfxProvider?.GetVfxDatabase() is { } database) manager.Initialize(database, renderer);
        var context = new VfxContext(manager, renderer);
        if (_ambientProbesOverride is { } probes) context.OverrideAmbient(probes);
        return context;
    }

    private void CleanUpEffects()
    {
        _mainVfxContext?.Cleanup();
        _leverVfxContext?.Cleanup();
    }
}
