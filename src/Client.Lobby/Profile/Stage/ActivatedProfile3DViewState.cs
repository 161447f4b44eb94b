using Client.Creatures;
using Client.Texts;
using Engine;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

/// <summary>The stage is what the player sees, and no other scene is drawn.</summary>
internal sealed class ActivatedProfile3DViewState : Profile3DViewStateBase
{
    private static readonly TharnRenderData Nobody = new(-1, -1, -1, -1, -1, -1, -1);

    private readonly StageSet _set;
    private readonly PhotoMaker _photoMaker;
    private readonly List<Camera> _otherCameras = [];

    /// <summary>Who stands there, or is on the way.</summary>
    private TharnRenderData _shown = Nobody;
    private ProxyGameObject? _tharn;
    private ProxyGameObject? _reward;

    public ActivatedProfile3DViewState(StageSet set, PhotoMaker photoMaker) : base(photoMaker)
    {
        (_set, _photoMaker) = (set, photoMaker);
        foreach (var camera in Runtime.Current.Tracked<Camera>())
        {
            if (camera.SceneObject.Scene != set.Scene.Scene) _otherCameras.Add(camera);
        }

        foreach (var camera in _otherCameras) camera.Enabled = false;
        Stage.SceneRoot.Active = true;
        set.Services.World.ActivateAdditiveScene(set.Scene);
        photoMaker.IsStageShown = true;
        Stage.OverrideRenderSettings.Apply(Stage.SceneRoot);
    }

    public override Profile3DState State => Profile3DState.Activated;

    private Profile3DViewBehaviour Stage => _set.Stage;

    private StageServices Services => _set.Services;

    public override void Update()
    {
        _tharn?.Process();
        _reward?.Process();
        Stage.FollowWindow();
    }

    public override void DisableView()
    {
        Leave();
        SetNewState(new DisabledProfile3DViewState(_set, _photoMaker));
    }

    public override void UnloadView()
    {
        Leave();
        Services.World.SetActiveMainScene();
        Services.World.UnloadAdditiveWorld(_set.Scene);
        SetNewState(new Unloaded3DProfileState(Services));
    }

    public override void ShowTharn(TharnRenderData tharn, TharnSize size, bool immediately)
    {
        if (_tharn is not null && _shown.TharnDbId == tharn.TharnDbId && SkinOf(_shown) == SkinOf(tharn))
        {
            SetPieces(tharn);
            SetWeaponDetailsView(tharn.ScopeDbId, tharn.AmmoDbId, tharn.BarrelDbId);
        }
        else
        {
            _tharn?.Dispose();
            _shown = tharn;
            _tharn = Services.Place(tharn, Stage.TharnPlatform.SpawnPoint, Dress);
        }

        Stage.ShowTharnView(size, GroupOf(tharn.TharnDbId), immediately);
        ShowWhole();
        Stage.ShowBackgroundEffects(true);
    }

    public override void SetWeaponDetailsView(int scopeDbId, int ammoDbId, int barrelDbId)
    {
        var before = _shown;
        _shown = before with { ScopeDbId = scopeDbId, AmmoDbId = ammoDbId, BarrelDbId = barrelDbId };
        InstallDetail(WeaponDetailType.Scope, static shown => shown.ScopeDbId);
        InstallDetail(WeaponDetailType.Ammo, static shown => shown.AmmoDbId);
        InstallDetail(WeaponDetailType.Barrel, static shown => shown.BarrelDbId);

        void InstallDetail(WeaponDetailType type, Func<TharnRenderData, int> choose) => Install<SceneObject>(
            before, choose, id => Services.TharnDb.FindDetailLook(id)?.Prefab,
            (behaviour, template) => behaviour.InstallDetail(template, type));
    }

    public override void ZoomToWeaponDetail(WeaponDetailType type, bool isConfirmation)
    {
        var moves = Stage.CameraMoves;
        _tharn?.ScheduleAction(model =>
        {
            // The player may have gone back before it was there.
            if (moves != Stage.CameraMoves || model.GetComponent<TharnLobbyBehaviour>() is not { } behaviour) return;
            var own = behaviour.GetWeaponDetailCameraSettings(type);
            var views = own ?? Stage.WeaponView;
            var view = isConfirmation ? views.Confirmation : views.Overview;
            var distance = view.CameraHorizontalDistance * (own is null ? behaviour.WeaponReach : 1);
            if ((view.CameraFocus ?? behaviour.WeaponLever) is not { } focus) return;
            var angle = behaviour.CurrentAroundWeaponRotation;
            behaviour.SetActiveDetailWeaponRender(true);
            Stage.TharnPlatform.SetPlatformsActive(false);
            // The camera goes to where the weapon will be once it has turned.
            behaviour.SetRotationAroundWeapon(view.WeaponAngle);
            Stage.ZoomCameraToWeaponDetail(focus.Position, distance, view.CameraAngle);
            behaviour.SetRotationAroundWeapon(angle);
            behaviour.RotateAroundWeaponWithAnimation(view.WeaponAngle, Stage.TransitionDuration);
        });
    }

    public override void ShowTharnReward(TharnRenderData tharn, TharnSize size)
    {
        _reward?.Dispose();
        _reward = Services.Place(tharn, Stage.RewardSpawnPoint, Dress);
        Stage.ShowTharnReward(size, GroupOf(tharn.TharnDbId));
    }

    public override void ShowAbility(int abilityDbId, Rarity background)
    {
        Stage.ShowAbility(Services.TharnDb.GetAbilitySettings(abilityDbId)?.UiSettings?.Icon, background);
        Stage.ShowBackgroundEffects(true);
    }

    public override void RotateItem(float angle) => Stage.RotateItem(angle);

    public override void RotateTharn(float angle) => Stage.RotateTharn(angle);

    public override void ConfirmItem() => Stage.ConfirmItem();

    public override void ConfirmTharn(int tharnDbId, TharnSize size, bool fullTharnInfo)
    {
        Stage.ConfirmTharn(size, GroupOf(tharnDbId), fullTharnInfo);
        ShowWhole();
    }

    public override void ShowTharnFx(LobbyTharnFx fx)
    {
        _tharn?.ScheduleAction(Play);
        _reward?.ScheduleAction(Play);

        void Play(SceneObject model) => model.GetComponent<TharnLobbyBehaviour>()?.Play(fx);
    }

    public override void ShowEmptyTharnPlatform(TharnSize size)
    {
        Stage.ShowEmptyTharnPlatform(size);
        Stage.ShowBackgroundEffects(true);
        Clear();
    }

    public override void ShowEmptyItemPlatform()
    {
        Stage.ShowEmptyItemPlatform();
        Stage.ShowBackgroundEffects(true);
    }

    public override void ShowEmptyBackground()
    {
        ClearReward();
        Stage.ShowEmptyBackground();
    }

    public override void ShowBackgroundEffects(bool show) => Stage.ShowBackgroundEffects(show);

    public override void SetBackgroundEffect(LobbyBackgroundFx background)
    {
        Stage.SetBackgroundEffect(background);
        if (background != LobbyBackgroundFx.Rewards) ClearReward();
    }

    private void Dress(SceneObject model, TharnResourcesContainer resources)
    {
        if (model.GetComponent<TharnLobbyBehaviour>() is not { } behaviour) return;
        behaviour.SetVfxProvider(Services.Effects);
        resources.ApplyResources(behaviour);
    }

    /// <summary>Armour may be a whole skin, which takes another body.</summary>
    private (string? Model, string? Material) SkinOf(in TharnRenderData tharn)
    {
        var look = Services.TharnDb.FindArmorLook(tharn.ArmorDbId);
        return (look?.CommonFbx ?? "", look?.LobbyMaterial ?? "");
    }

    private void SetPieces(TharnRenderData tharn)
    {
        var before = _shown;
        _shown = before with { ArmorDbId = tharn.ArmorDbId, ImplantDbId = tharn.ImplantDbId, ReactorDbId = tharn.ReactorDbId };
        InstallPiece(ArmorDetailType.Armor, static shown => shown.ArmorDbId);
        InstallPiece(ArmorDetailType.Implant, static shown => shown.ImplantDbId);
        InstallPiece(ArmorDetailType.Reactor, static shown => shown.ReactorDbId);

        void InstallPiece(ArmorDetailType place, Func<TharnRenderData, int> choose) => Install<Model>(
            before, choose, id => Services.TharnDb.FindArmorLook(id)?.Piece, (behaviour, piece) => behaviour.InstallPiece(piece, place));
    }

    /// <summary>Only what changes is fitted, and what arrives after the player has chosen something else stays away.</summary>
    private void Install<T>(
        in TharnRenderData before, Func<TharnRenderData, int> choose, Func<int, string?> getName, Action<TharnLobbyBehaviour, T?> install)
        where T : class
    {
        var id = choose(_shown);
        if (_tharn is not { } tharn || choose(before) == id) return;
        var part = getName(id) is { Length: > 0 } name
            ? Services.Resources.GetAssetAsync<T>(name, tharn.Referrer) ?? AsyncResult<T>.Failed(null)
            : new AsyncResult<T> { AsyncResultType = AsyncResultType.Complete };
        tharn.ScheduleAsyncAction(part, model =>
        {
            if (choose(_shown) == id && model.GetComponent<TharnLobbyBehaviour>() is { } behaviour) install(behaviour, part.Result);
        });
    }

    private void ShowWhole() => _tharn?.ScheduleAction(model =>
    {
        Stage.TharnPlatform.SetPlatformsActive(true);
        if (model.GetComponent<TharnLobbyBehaviour>() is not { } behaviour) return;
        behaviour.SetRotationAroundWeapon(0);
        behaviour.SetActiveDetailWeaponRender(false);
    });

    private string GroupOf(int tharnDbId) => Services.TharnDb.GetUi(tharnDbId)?.TharnGroup ?? "";

    private void Leave()
    {
        Clear();
        Stage.OverrideRenderSettings.Restore();
        foreach (var camera in _otherCameras)
        {
            if (camera.IsAlive()) camera.Enabled = true;
        }
    }

    private void Clear()
    {
        ClearReward();
        _tharn?.Dispose();
        (_tharn, _shown) = (null, Nobody);
    }

    private void ClearReward()
    {
        _reward?.Dispose();
        _reward = null;
    }
}
