using System.Diagnostics;
using System.Numerics;
using Client.Battle;
using Client.Battle.Hud;
using Client.Battle.Overlays;
using Engine;
using Tharn.Common;
using Tharn.Content;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharnfall.Play;

/// <summary>One match against bots, with the server in this process: the player's frame from the keys to the picture.</summary>
public sealed class PlayedMatch : IDisposable
{
    private const float DeathSeconds = 4;

    private readonly Runtime _runtime;
    private readonly PlayedContent _content;
    private readonly PlayOptions _options;
    private readonly FrameTime _time;
    private readonly GameInstance _game;
    private readonly TharnWorld _physics;
    private readonly MapSettings _mapSettings;
    private readonly KeyboardControls _keyboard;
    private readonly DesktopControls _controls;
    private readonly LocalClient _player;
    private readonly BattleCameraView _camera;
    private readonly FxEngine _fxEngine;
    private readonly BattleScreens _screens;
    private readonly SceneObject _root = new("Match");
    private LocalGameplayCoreModel? _core;
    private MapView? _map;
    private BattleWorld? _world;
    private BattleEffects? _effects;
    private BattleHud? _hud;
    private BattleOverlays? _overlays;
    private double _phaseBegan;
    private bool _hasFought;

    public PlayedMatch(Runtime runtime, PlayedContent content, PlayOptions options)
    {
        (_runtime, _content, _options) = (runtime, content, options);
        _time = new FrameTime(runtime.Clock);
        _keyboard = new KeyboardControls(runtime.Input);
        _controls = new DesktopControls(runtime, _keyboard);
        _mapSettings = content.Game.MapDb.GetSettings(options.Map) ?? throw new ArgumentException($"There is no map \"{options.Map}\".");
        var settings = content.Resources.GetAsset<AuthoredCatalogPart>("localmatch.asset", _root)!.Settings.ToBundle();
        _game = new DebugMatchFactory(content.Game, content.Physics, _time)
            .Create(new DebugMatch(options.Map, options.Mode, options.Seed) { Settings = settings }).Complete();
        _player = new LocalClient(_time, "player", _game.Id, "local") { Name = "You" };
        _game.ClientManager.Connect(_player);
        for (var bot = 1; bot < options.Players; bot++) _game.ClientManager.ConnectBot($"bot:{bot}", BotNames.Get(options.Seed + bot));
        _physics = new TharnWorld(content.Physics, "View");
        _camera = new BattleCameraView(content.Resources.GetPrefabSync("battle_camera.prefab", _root)!, _physics);
        _fxEngine = BattleEffects.CreateEngine(content.Resources, _camera.BattleCamera);
        _screens = new BattleScreens(content.Game.TharnDb, content.Templates, content.Resources, _camera);
    }

    private enum Phase
    {
        Loading,
        Choosing,
        Fighting,
        Dead,
        Result,
        Statistic,
    }

    private Phase Current { get; set; }

    public GameStateModel? Model { get; private set; }

    public bool IsChoosing => Current == Phase.Choosing;

    public bool IsFighting => Current == Phase.Fighting;

    /// <summary>The player has seen the results and wants the next match.</summary>
    public bool IsOver { get; private set; }

    /// <summary>Milliseconds that the simulation took in the last frame.</summary>
    public double SimulationTime { get; private set; }

    public IBattleCameraView Camera => _camera;

    public ITharnWorld Physics => _physics;

    public SceneObject MapTemplate => _content.Physics.GetMapPrefab(_mapSettings.EcsId);

    /// <summary>Sends the wanted creature in, or the first that may come.</summary>
    public void ChooseCreature()
    {
        var rules = Model!.GameState.RuleBook;
        var team = rules.DropTeamMember.Where(member => member.Row.AvatarId == Model.ClientId).ToList();
        var wanted = team.FindIndex(member => member.Row.TharnBalancePrefix == _options.Creature);
        Enter(team[Math.Max(wanted, 0)].Id);
    }

    public void Update()
    {
        if (_core is null)
        {
            // The player's avatar is there after a few ticks.
            _game.Tick();
            if (_game.CurrentGameState.WorldState.Avatar[_player.EntityId] is not null && _screens.AreReady) Begin();
            return;
        }

        UpdateMatch();
        var (world, model) = (_world!, Model!);
        world.UpdateObjects(model);
        world.Targeting.PostUpdate(model.GameState);
        if (Current == Phase.Fighting) _hud!.PostUpdate(model.GameState, model.ClientId, _time.UnscaledDeltaTime);
        world.UpdateView(model);
        _effects!.Update(model);
        if (Current == Phase.Fighting)
        {
            _hud!.PostCameraUpdate(model.GameState, model.ClientId, false);
            _overlays!.UpdateFight(model);
        }

        _overlays!.UpdateAlways(model.GameState);
        UpdatePhase();
    }

    public void Dispose()
    {
        _overlays?.Dispose();
        _hud?.Dispose();
        _effects?.Dispose();
        _world?.Dispose();
        _core?.Dispose();
        _map?.Dispose();
        _fxEngine.SceneObject.DestroyNow();
        _camera.Dispose();
        _physics.Dispose();
        _game.Dispose();
        _screens.Dispose();
        if (!_root.IsDestroyed) _root.DestroyNow();
    }

    private void UpdateMatch()
    {
        var isOpen = _screens.Leaving.IsShown;
        _runtime.Input.WantsMouseCaptured = Current == Phase.Fighting && !isOpen;
        var input = default(Sample);
        if (Current == Phase.Fighting)
        {
            if (!isOpen) _controls.Update();
            _world!.PreUpdate(ref input);
            _overlays!.PreUpdate(ref input);
            _world.Aim(input);
            _hud!.PreUpdate(input);
        }

        _core!.SetInput(input);
        var started = Stopwatch.GetTimestamp();
        _core.UpdateState(TimeData.Of(_time));
        SimulationTime = Stopwatch.GetElapsedTime(started).TotalMilliseconds;
        Model!.Update(_core.CurrentState);
    }

    private void Begin()
    {
        _core = new LocalGameplayCoreModel(new GameState.GameStatePools(), _game, new PhysicsStateSetter(_physics), _player);
        Model = new GameStateModel(_core.CurrentState, null, _player.EntityId);
        var (resources, game) = (_content.Resources, _content.Game);
        _map = new MapView(_mapSettings, resources);
        var services = new BattleWorldServices
        {
            Physics = _physics, Map = _map.Map, Camera = _camera, TharnDb = game.TharnDb, Resources = resources, Time = _time,
            Catalog = game.Catalog, Controls = _screens.Overlays.Controls, Keyboard = _keyboard, FxEngine = _fxEngine,
        };
        _world = new BattleWorld(services, Model);
        _effects = new BattleEffects(_fxEngine, _world, services);
        _screens.Arrange();
        var (state, clientId) = (Model.GameState, Model.ClientId);
        _hud = new BattleHud(
            _screens.Hud,
            new BattleHudServices(
                _camera, _world.Targeting, _world.Visibility, new BadConnectionDataStorage(), game.TharnDb, _map.Map, _mapSettings.HudMinimap),
            state, clientId);
        _overlays = new BattleOverlays(
            _screens.Overlays,
            new BattleOverlayServices
            {
                Camera = _camera, Visibility = _world.Visibility, Targets = _world.Targets, Physics = _physics, Keyboard = _keyboard,
                Watch = model => _world.UpdateView(model, true), Hud = _hud, Map = _map.Map,
            },
            state, clientId);
        Enter(Phase.Choosing);
    }

    private void Enter(uint dropTeamMemberId) => _core!.SelectTharn(new SpawnRequest(dropTeamMemberId, 0));

    private void Enter(Phase phase)
    {
        (Current, _phaseBegan) = (phase, _time.UnscaledTime);
        _hasFought |= phase == Phase.Fighting;
        _screens.ShowFight(phase == Phase.Fighting);
        var windows = _screens.Overlays;
        BattleScreens.Show(windows.TharnSelect, phase == Phase.Choosing);
        BattleScreens.Show(windows.Death, phase == Phase.Dead);
        BattleScreens.Show(windows.MatchResult, phase == Phase.Result);
        BattleScreens.Show(windows.PostCombatStatistic, phase == Phase.Statistic);
        windows.MatchStatistic.Hide();
        if (phase == Phase.Choosing) _overlays!.Selection.SetTutorial(false);
    }

    private void UpdatePhase()
    {
        var (state, clientId) = (Model!.GameState, Model.ClientId);
        var isOver = state.WorldState.Match[SingletonUtils.EntityId]!.StateId >= MatchState.PostCombat;
        if (isOver && Current < Phase.Result)
        {
            Enter(Phase.Result);
            _screens.Overlays.MatchResult.Initialize(state, clientId);
        }

        switch (Current)
        {
            case Phase.Choosing:
                if (!_hasFought) LookAround();
                var selection = _overlays!.Selection;
                if (selection.TryGetConfirmedSelection(out var member)) Enter(member);
                selection.PostUpdate(state, clientId);
                if (state.WorldState.CTransform[clientId] is not null) Enter(Phase.Fighting);
                break;
            case Phase.Fighting:
                if (state.WorldState.CTransform[clientId] is null) Die(state, clientId);
                else UpdateTable(state);
                break;
            case Phase.Dead:
                if (_time.UnscaledTime - _phaseBegan < DeathSeconds) break;
                _camera.StopSequence();
                Enter(Phase.Choosing);
                break;
            case Phase.Result:
                if (!_screens.Overlays.MatchResult.SkipClick) break;
                Enter(Phase.Statistic);
                _overlays!.PostCombat.Update(state);
                break;
            case Phase.Statistic:
                _overlays!.PostCombat.Update((TimeSpan?)null);
                IsOver = _screens.Overlays.PostCombatStatistic.Continue.TryGet();
                break;
        }

        UpdateLeaving(state.WorldState.Eliminated[clientId] is not null);
    }

    /// <summary>Before the first creature the camera circles high over the middle of the arena.</summary>
    private void LookAround()
    {
        var towers = _map!.Map.Towers;
        var middle = towers[towers.Length / 2].TowerCenter;
        var (sine, cosine) = Math.SinCos(_time.UnscaledTime * 0.05);
        var view = _camera.BattleCamera.Transform;
        view.Position = middle + new Vector3((float)sine * 75, 34, (float)cosine * 75);
        view.LookAt(middle + new Vector3(0, 4, 0));
    }

    private void Die(GameState state, uint clientId)
    {
        Enter(Phase.Dead);
        _camera.ShowDeathSequence();
        var killer = state.WorldState.Dead[clientId]?.KillerId ?? 0;
        var name = state.WorldState.Client[killer]?.Name ?? "";
        _screens.Overlays.Death.Initialize(DeathSeconds, name, name.Length > 0, state.WorldState.Eliminated[clientId] is not null);
    }

    private void UpdateTable(GameState state)
    {
        var (window, isHeld) = (_screens.Overlays.MatchStatistic, _runtime.Input.IsDown(Key.Tab));
        if (window.IsShown != isHeld) BattleScreens.Show(window, isHeld);
        if (isHeld) _overlays!.Statistic.Update(state, Model!.ClientId);
    }

    /// <summary>Escape asks whether to go; the window closes with the match.</summary>
    private void UpdateLeaving(bool isEliminated)
    {
        var popup = _screens.Leaving;
        if (popup.Leave.TryGet()) _runtime.Quit();
        if (popup.Close.TryGet()) popup.Hide();
        if (!_runtime.Input.WasPressed(Key.Escape)) return;
        if (popup.IsShown)
        {
            popup.Hide();
            return;
        }

        popup.SetData(isEliminated);
        popup.Show();
    }
}
