using System.Diagnostics;
using Client.Battle;
using Client.Battle.Hud;
using Client.Preferences;
using Client.Screens;
using Client.Texts;
using Client.View;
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
    private const string PlayerId = "player";
    private const float ResultSeconds = 10;

    private readonly Runtime _runtime;
    private readonly GameInstance _game;
    private readonly TharnWorld _physics;
    private readonly KeyboardControls _keyboard;
    private readonly LocalClient _player;
    private readonly BattleScreens _screens;
    private readonly HostContent _content;
    private readonly PlayOptions _options;
    private readonly FrameTime _time;
    private readonly SceneObject _root = new("Match");
    private LocalGameplayCoreModel? _core;
    private BattleWorld? _world;
    private BattleHud? _hud;

    public PlayedMatch(Runtime runtime, HostContent content, PlayOptions options)
    {
        (_runtime, _content, _options) = (runtime, content, options);
        _time = new FrameTime(runtime.Clock);
        _keyboard = new KeyboardControls(runtime.Input);
        _game = new DebugMatchFactory(content.Game, content.Physics, _time).Create(new DebugMatch(options.Map, options.Mode, options.Seed)).Complete();
        _player = new LocalClient(_time, PlayerId, _game.Id, "local") { Name = "You" };
        _game.ClientManager.Connect(_player);
        for (var bot = 1; bot < options.Players; bot++) _game.ClientManager.ConnectBot($"bot:{bot}", BotNames.Get(options.Seed + bot));
        _physics = new TharnWorld(content.Physics, "View");
        _screens = new BattleScreens(content);
    }

    public GameStateModel? Model { get; private set; }

    public bool IsFighting => Model is { } model && model.GameState.WorldState.CTransform[model.ClientId] is not null;

    public bool IsOver { get; private set; }

    public double SimulationTime { get; private set; }

    public IBattleCameraView? Camera => _world?.Camera;

    public ITharnWorld Physics => _game.World;

    public void SelectTharn(uint memberId) => _core!.SelectTharn(new SpawnRequest(memberId, 0));

    public void Update()
    {
        if (_core is null)
        {
            // The player's avatar is there after a few ticks.
            _game.Tick();
            if (_game.CurrentGameState.WorldState.Avatar[_player.EntityId] is not null && _screens.AreReady) Begin();
            return;
        }

        _keyboard.Update();
        _keyboard.FireButtonPressed |= _runtime.Input.IsDown(Key.MouseLeft);
        _runtime.Input.WantsMouseCaptured = IsFighting;

        var input = default(Sample);
        _world!.PreUpdate(ref input);
        input.FireButtonPressed = _keyboard.FireButtonPressed;
        input.AbilityButtonPressedMask = _keyboard.AbilityButtonPressedMask;
        _world.Aim(input);
        _hud!.PreUpdate(input);
        _core.SetInput(input);

        var started = Stopwatch.GetTimestamp();
        _core.UpdateState(TimeData.Of(_time));
        SimulationTime = Stopwatch.GetElapsedTime(started).TotalMilliseconds;
        Model!.Update(_core.CurrentState);

        _world.UpdateObjects(Model);
        _world.Targeting.PostUpdate(Model.GameState);
        _hud.PostUpdate(Model.GameState, Model.ClientId, _time.UnscaledDeltaTime);
        _world.UpdateView(Model);
        _hud.PostCameraUpdate(Model.GameState, Model.ClientId, false);
        SpawnWithoutAsking();

        var match = Model.GameState.WorldState.Match[SingletonUtils.EntityId]!;
        IsOver = match.StateId == MatchState.ReadyToDispose
            || (match.StateId == MatchState.PostCombat && Model.GameState.Time > match.StateChangeTick + ResultSeconds * GameState.Hz);
    }

    public void Dispose()
    {
        _hud?.Dispose();
        _world?.Dispose();
        _core?.Dispose();
        _physics.Dispose();
        _game.Dispose();
        _screens.Dispose();
        if (!_root.IsDestroyed) _root.DestroyNow();
    }

    private void Begin()
    {
        var map = _content.Game.MapDb.GetSettings(_options.Map)!;
        _core = new LocalGameplayCoreModel(new GameState.GameStatePools(), _game, new PhysicsStateSetter(_physics), _player);
        Model = new GameStateModel(_core.CurrentState, null, _player.EntityId);
        var view = new MapView(map, _content.Resources, _physics);
        var camera = new BattleCameraView(_content.Resources.GetPrefabSync("battle_camera.prefab", _root)!, _physics);
        _world = new BattleWorld(
            new BattleWorldServices
            {
                Physics = _physics, Map = view.Map, Camera = camera, TharnDb = _content.Game.TharnDb, Resources = _content.Resources, Time = _time,
                Catalog = _content.Game.Catalog, Controls = _screens.Controls, Keyboard = _keyboard,
            },
            Model);
        _hud = new BattleHud(
            _screens.Hud,
            new BattleHudServices(camera, _world.Targeting, _world.Visibility, new GoodConnection(), _content.Game.TharnDb, view.Map, map.HudMinimap),
            Model.GameState, _player.EntityId);
        _screens.Show();
    }

    private void SpawnWithoutAsking()
    {
        var state = Model!.GameState;
        if (state.WorldState.Avatar[Model.ClientId] is not { TharnInited: false } || state.WorldState.Dead[Model.ClientId] is not null) return;
        if (state.Time % GameState.Hz != 0) return;
        foreach (var (memberId, member) in state.RuleBook.DropTeamMember)
        {
            if (member.AvatarId != Model.ClientId || (_options.Creature is { } wanted && member.TharnBalancePrefix != wanted)) continue;
            SelectTharn(memberId);
            return;
        }
    }
}
