using System.Numerics;
using Engine;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Client.Battle;

/// <summary>
/// Everything of a running match that stands in the world: camera, creatures, towers, bushes, zones, mines and summons. Build it when the
/// battle begins. In each frame let it write the input, then give the input to the game, then update it with the state to show.
/// </summary>
public sealed class BattleWorld : IDisposable
{
    private readonly SceneObject _referrer;
    private readonly AvatarUpdater _avatars;
    private readonly SummonUpdater _summons;
    private readonly DestructibleStateUpdater _destructibles;
    private readonly DamageZoneUpdater _damageZones;
    private readonly CapturePointUpdater _towers;
    private readonly BushStateUpdater _bushes;
    private readonly SafeZoneUpdater _safeZones;
    private readonly ExplosiveMineUpdater _mines;
    private readonly TemporaryDamageZoneUpdater _patches;
    private readonly SideMarks _marks = new();
    private readonly BattleWorldServices _services;
    private readonly VisibilityManager _visibility = new();
    private readonly TharnBodyView _bodies;

    public BattleWorld(BattleWorldServices services, GameStateModel model)
    {
        _services = services;
        _referrer = new SceneObject("BattleWorld");
        _referrer.KeepAcrossScenes();
        var (clientId, map, camera) = (model.ClientId, services.Map, services.Camera);
        services.Resources.GetAsset<MapLook>(MapLook.FileName, _referrer)?.Dress(map, services.Physics);
        Targets = new TargetRegistry(services.Physics);
        var fx = new MineFxProvider(services.TharnDb, services.Resources, _referrer);
        _bodies = new TharnBodyView(SpawnPlaces, services.TharnDb, services.Resources, services.Physics);
        Targeting = new TargetingController(
            camera, Targets, services.TharnDb, services.Time, services.Physics, clientId, model.GameState, services.Catalog);
        CameraUpdater = new BattleCameraUpdater(
            services.Physics, Targeting, camera, services.Controls, services.TharnDb, services.Time, services.Keyboard,
            ABTestHelper.IsAimAssistEnabledAB(services.Catalog, services.Experiments), _bodies);
        VisibleAvatars = new VisibleAvatarsUpdater(camera, services.TharnDb, services.Physics, _visibility, _bodies);
        _avatars = new AvatarUpdater(_bodies, Targeting, camera.BattleCamera);
        _summons = new SummonUpdater(services.TharnDb, services.Resources, _referrer, services.Time);
        _summons.Preload(model.GameState);
        _destructibles = new DestructibleStateUpdater(map);
        _damageZones = new DamageZoneUpdater(map);
        _towers = new CapturePointUpdater(services.FxEngine, map, camera.BattleCamera);
        _bushes = new BushStateUpdater(map, clientId);
        _safeZones = new SafeZoneUpdater(camera, map, services.Physics);
        _mines = new ExplosiveMineUpdater(services.FxEngine, fx);
        _mines.Preload(model.GameState);
        _patches = new TemporaryDamageZoneUpdater(services.FxEngine, fx);
    }

    public IBattleCameraView Camera => _services.Camera;

    public TargetingController Targeting { get; }

    public ITargetRegistry Targets { get; }

    /// <summary>Knows the point under the crosshair.</summary>
    public BattleCameraUpdater CameraUpdater { get; }

    public VisibleAvatarsUpdater VisibleAvatars { get; }

    public IVisibilityResolver Visibility => _visibility;

    public ITharnBodyView Bodies => _bodies;

    /// <summary>What effects attach to.</summary>
    public FxSpawnPlaceContainer SpawnPlaces { get; } = new();

    /// <summary>Writes where the player walks and looks. The buttons come after this, and then <see cref="Aim"/>.</summary>
    public void PreUpdate(ref Sample input) => CameraUpdater.PreUpdate(ref input);

    /// <summary>With the complete input of the frame.</summary>
    public void Aim(in Sample input) => Targeting.PreUpdate(input);

    /// <summary>The whole frame, for whoever shows nothing else in between.</summary>
    public void Update(GameStateModel model)
    {
        UpdateObjects(model);
        Targeting.PostUpdate(model.GameState);
        UpdateView(model);
    }

    /// <summary>Everything that stands in the world, in every state of the battle.</summary>
    public void UpdateObjects(GameStateModel model)
    {
        var (state, clientId) = (model.GameState, model.ClientId);
        AnrProfiler.Sample("avatars_update");
        _avatars.Update(model);
        AnrProfiler.Sample("summons_update");
        _summons.Update(state, clientId);
        AnrProfiler.Sample("obstacle_update");
        _destructibles.PostUpdate(state, clientId);
        AnrProfiler.Sample("damage_zone_update");
        _damageZones.PostUpdate(state, clientId);
        AnrProfiler.Sample("tower_update");
        _towers.PostUpdate(model);
        _mines.PostUpdate(state, clientId);
        _patches.PostUpdate(state);
    }

    /// <summary>What depends on whose eyes look: bushes, camera, visibility, and the marks of the sides.</summary>
    /// <param name="model">What is shown.</param>
    /// <param name="spectator">The player only watches the current player.</param>
    public void UpdateView(GameStateModel model, bool spectator = false)
    {
        CameraUpdater.PostUpdate(model.GameState, spectator ? model.CurrentPlayerId : model.ClientId, spectator);
        UpdateSight(model);
    }

    /// <summary>All of <see cref="UpdateView"/> but the camera, for whoever places that in another way.</summary>
    public void UpdateSight(GameStateModel model)
    {
        var state = model.GameState;
        _bushes.PostUpdate(state);
        VisibleAvatars.ProcessUpdater(model);
        _safeZones.Update(state, model.ClientId);
        ShowMarks(model);
    }

    public void HideBodies() => _avatars.RemoveAllSurfaces();

    /// <summary>Once the match is over, nobody needs to be told friend from enemy.</summary>
    public void HideMarks()
    {
        _marks.Begin();
        _marks.End();
    }

    public void Dispose()
    {
        _summons.Dispose();
        _mines.Dispose();
        _patches.Dispose();
        _marks.Dispose();
        _bodies.Dispose();
        if (!_referrer.IsDestroyed) _referrer.DestroyNow();
    }

    private void ShowMarks(GameStateModel model)
    {
        var eye = Camera.BattleCamera.Transform.Position;
        _marks.Begin();
        var towers = _services.Map.Towers;
        for (var index = 0; index < Math.Min(model.Towers.Count, towers.Length); index++)
        {
            if (model.Towers[index] is { CaptureState: TowerCaptureState.Captured, ColorState: not TowerColorState.Neutral } tower)
                _marks.Add(towers[index].TowerCenter + new Vector3(0, 16, 0), 1.5f, tower.ColorState == TowerColorState.Ally, eye);
        }

        _marks.End();
    }
}
