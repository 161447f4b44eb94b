using System.Numerics;
using Client.Sound;
using Client.Tutorials;
using Engine;
using Nexarch.Domain.Model.Experiments;
using Session.Models;
using Session.Preferences;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;
using Map = Tharn.Sim.Physics.Objects.Map;

namespace Client.Battle;

/// <summary>What outlives a single match.</summary>
public sealed record BattleUpdatersFactory : IBattleUpdatersFactory
{
    /// <summary>Kept in step with the shown state by the gameplay model.</summary>
    public required ITharnWorld Physics { get; init; }

    public required IBattleCameraView Camera { get; init; }

    public required ITharnDb TharnDb { get; init; }

    public required IMapDb MapDb { get; init; }

    public required IResourceProvider Resources { get; init; }

    public required ITime Time { get; init; }

    public required TharnCatalog Catalog { get; init; }

    public required KeyboardControls Keyboard { get; init; }

    public required FxEngine FxEngine { get; init; }

    public IBadConnectionDataStorage Connection { get; init; } = new BadConnectionDataStorage();

    public ITutorialModel Tutorial { get; init; } = new FakeTutorialModel();

    /// <summary>Takes the pictures on the creatures' cards; without it they are those that came with the content.</summary>
    public IPhotoMaker? Photos { get; init; }

    /// <summary>Null where the player fights with a team that is not his own.</summary>
    public IPlayerInventoryViewModel? Team { get; init; }

    /// <summary>Decide whether his shots find their target by themselves; asked for each match.</summary>
    public Func<ExperimentsSnapshot?>? Experiments { get; init; }

    /// <summary>Where those who film keep their settings.</summary>
    public ICommonData? Filming { get; init; }

    public IBattleUpdaters Create(BattleWindows windows, GameStateModel model, Map map) => new BattleUpdaters(this, windows, model, map);
}

/// <inheritdoc cref="IBattleUpdaters"/>
public sealed class BattleUpdaters : IBattleUpdaters
{
    private readonly BattleUpdatersFactory _services;
    private readonly BattleWorld _world;
    private readonly BattleHud _hud;
    private readonly BattleOverlays _overlays;
    private readonly BattleEffects _effects;
    private readonly BattleTutorialUpdater _tutorial;
    private readonly BattleMusicUpdater _music = new();
    private readonly BattleCues _cues = new(Runtime.Current.Sound);
    private readonly IVideoProdUpdater _videoProd;
    private readonly ResultCamera _resultCamera;
    private readonly Map _map;
    private GameStateModel _shown;
    private bool _hasFought;

    public BattleUpdaters(BattleUpdatersFactory services, BattleWindows windows, GameStateModel model, Map map)
    {
        (_services, _map, _shown) = (services, map, model);
        var (state, clientId) = (model.GameState, model.ClientId);
        var settings = services.MapDb.GetSettings(state.RuleBook.Map[SingletonUtils.EntityId]!.PrefabId)!;
        var worldServices = new BattleWorldServices
        {
            Physics = services.Physics, Map = map, Camera = services.Camera, TharnDb = services.TharnDb, Resources = services.Resources,
            Time = services.Time, Catalog = services.Catalog, Controls = windows.Overlays.Controls, Keyboard = services.Keyboard,
            FxEngine = services.FxEngine, Experiments = services.Experiments?.Invoke(),
        };
        _world = new BattleWorld(worldServices, model);
        _effects = new BattleEffects(services.FxEngine, _world, worldServices, state);
        _videoProd = (windows.VideoProdSettingsWindow, services.Filming) is ({ } panel, { } preferences)
            ? new VideoProdUpdater(panel, services.Camera, _world.CameraUpdater, preferences)
            : new FakeVideoProdUpdater();
        _resultCamera = new ResultCamera(
            services.Camera.BattleCamera, services.Physics, _world.Bodies, windows.Overlays.PostCombatStatistic);
        _hud = new BattleHud(
            windows.Hud,
            new BattleHudServices(
                services.Camera, _world.Targeting, _world.Visibility, services.Connection, services.TharnDb, map, settings.HudMinimap),
            state, clientId);
        _overlays = new BattleOverlays(
            windows.Overlays,
            new BattleOverlayServices
            {
                Camera = services.Camera, Visibility = _world.Visibility, Targets = _world.Targets, Physics = services.Physics,
                Keyboard = services.Keyboard, Watch = shown => _world.UpdateView(shown, true), Hud = _hud, Tutorial = services.Tutorial,
                Map = map, ChooseMinimap = settings.ChooseMinimap,
                Selection = new(services.Photos ?? new StoredPhotoMaker(services.TharnDb), services.Team),
            },
            state, clientId);
        _tutorial = new BattleTutorialUpdater(new BattleTutorialServices
        {
            Model = services.Tutorial, Window = windows.BattleTutorialWindow, MovingPoints = windows.Overlays.MovingPoints,
            Settings = windows.SettingsWindow, Controls = windows.Overlays.Controls, Keyboard = services.Keyboard,
            Camera = services.Camera, Visibility = _world.Visibility, Physics = services.Physics, Map = map,
            Clock = Runtime.Current.Clock,
        });
        LookAround();
    }

    public bool NoAliveAvatar => _overlays.KillCam.NoAliveAvatar;

    public void PreUpdate(ref Sample input, bool isFree)
    {
        _world.PreUpdate(ref input);
        _overlays.PreUpdate(ref input);
        if (!isFree) input = new Sample { LookPoint = input.LookPoint };
        if (_videoProd.FreeCameraMode) return;
        _world.Aim(input);
        _hud.PreUpdate(input);
    }

    public void UpdateWorld(GameStateModel model)
    {
        if (model != _shown)
        {
            // The line was lost, and a bot may have fought in the player's place.
            model.NewOutgoingDamage.Clear();
            _hud.Forget(model.GameState, model.ClientId);
        }

        _shown = model;
        AnrProfiler.Sample("match_end_notify_updater_update");
        _overlays.UpdateAlways(model.GameState);
        _tutorial.UpdateSwitch();
        _world.UpdateObjects(model);
        AnrProfiler.Sample("music_update");
        _music.Update(model.GameState, model.ClientId);
        _cues.Update(model.GameState, model.ClientId, model.NewOutgoingDamage);
        _world.Targeting.PostUpdate(model.GameState);
    }

    public void Watch(GameStateModel model)
    {
        _world.UpdateView(model);
        if (!_hasFought) LookAround();
    }

    public void StartFight()
    {
        _hasFought = true;
        _hud.Return(_shown.GameState, _shown.ClientId);
        _videoProd.OnEnter();
    }

    public void HideBodies() => _world.HideBodies();

    public void UpdateFight(GameStateModel model, bool firstBattle)
    {
        var (state, clientId) = (model.GameState, model.ClientId);
        _effects.UpdateAids(model);
        _hud.PostUpdate(state, clientId, _services.Time.UnscaledDeltaTime);
        _videoProd.PostUpdate(state, _services.Time.UnscaledDeltaTime);
        if (_videoProd.Spectator || _videoProd.FreeCameraMode) _world.UpdateSight(model);
        else _world.UpdateView(model);
        _hud.PostCameraUpdate(state, clientId, firstBattle);
        _overlays.UpdateFight(model);
        _tutorial.PostUpdate(model, firstBattle);
    }

    public void UpdateEffects(GameStateModel model, float normalizedInterpolationTime) =>
        _effects.Update(model, normalizedInterpolationTime);

    public void EndShots() => _effects.EndShots();

    public void StartSelection()
    {
        _overlays.Selection.SetTutorial(false);
        // The first picture of the screen already knows who can be sent in.
        UpdateSelection(_shown);
    }

    public bool TryGetConfirmedSelection(out uint dropTeamMemberId) => _overlays.Selection.TryGetConfirmedSelection(out dropTeamMemberId);

    public void UpdateSelection(GameStateModel model) => _overlays.Selection.PostUpdate(model.GameState, model.ClientId);

    public void UpdatePlaces(GameStateModel model) => _overlays.UpdatePlaces(model.GameState, model.ClientId);

    public void SetPlacesTutorial(bool isShown) => _overlays.Places.SetTutorial(isShown);

    public void UpdateTable(GameStateModel model) => _overlays.Statistic.Update(model.GameState, model.ClientId);

    public void StartDeath() => _services.Camera.ShowDeathSequence();

    public void EndDeath() => _services.Camera.StopSequence();

    public void StartKillCam(GameStateModel model, uint killerId, bool isEliminated) =>
        _overlays.KillCam.Init(model, killerId, isEliminated);

    public void PreUpdateKillCam(GameStateModel model) => _overlays.KillCam.PreUpdate(model);

    public void UpdateKillCam(GameStateModel model, bool firstBattle) => _overlays.KillCam.PostUpdate(model, firstBattle);

    public void FillResults(GameStateModel model)
    {
        _overlays.PostCombat.Update(model.GameState);
        _world.HideMarks();
    }

    public void UpdateResults(IMetaData? metaData) => _overlays.PostCombat.Update(metaData);

    public void WatchEnd(GameStateModel? model)
    {
        _resultCamera.Update(model, (float)_services.Time.UnscaledDeltaTime);
        if (_resultCamera.ShowsStage) _effects.End();
    }

    public void Dispose()
    {
        _tutorial.Dispose();
        _resultCamera.Dispose();
        _overlays.Dispose();
        _hud.Dispose();
        _effects.Dispose();
        _world.Dispose();
    }

    /// <summary>Before the first creature the camera circles high over the middle of the arena, within the narrowest cliffs.</summary>
    private void LookAround()
    {
        const float radius = 40, height = 40;
        if (_map.Towers.Length == 0) return;
        // The towers stand around it.
        var middle = Vector3.Zero;
        foreach (var tower in _map.Towers) middle += tower.TowerCenter / _map.Towers.Length;
        var (sine, cosine) = Math.SinCos(_services.Time.UnscaledTime * 0.05);
        var camera = _services.Camera.BattleCamera;
        // It follows nobody yet. It may have followed somebody in the last match.
        camera.Followed = default;
        var view = camera.Transform;
        view.Position = middle + new Vector3((float)sine * radius, height, (float)cosine * radius);
        view.LookAt(middle + new Vector3(0, 4, 0));
    }
}
