using Client.Battle;
using Client.View;
using Engine;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharnfall.Gallery;

/// <summary>A running match as one of its players sees it: the game's own world and effects, without the interface.</summary>
internal sealed class ShownMatch : IDisposable
{
    private readonly SceneObject _root = new("Match");
    private readonly TharnWorld _physics;
    private readonly LocalGameplayCoreModel _core;
    private readonly BattleEffects _effects;
    private readonly FxEngine _engine;

    /// <param name="theatre">Where it is shown.</param>
    /// <param name="game">Ends with this.</param>
    /// <param name="client">Gets the input.</param>
    /// <param name="viewer">The avatar through whose eyes it is seen.</param>
    public ShownMatch(MatchTheatre theatre, GameInstance game, LocalClient client, uint viewer)
    {
        var (content, resources) = (theatre.Content.Game, theatre.Resources);
        _physics = new TharnWorld(theatre.Content.Physics, "View");
        _core = new LocalGameplayCoreModel(new GameState.GameStatePools(), game, new PhysicsStateSetter(_physics), client);
        Model = new GameStateModel(_core.CurrentState, null, viewer);
        var camera = new BattleCameraView(resources.GetPrefabSync("battle_camera.prefab", _root)!, _physics);
        _engine = BattleEffects.CreateEngine(resources, camera.BattleCamera);
        var services = new BattleWorldServices
        {
            Physics = _physics, Map = theatre.Scenery.Map, Camera = camera, TharnDb = content.TharnDb, Resources = resources,
            Time = theatre.Time, Catalog = content.Catalog, FxEngine = _engine, Controls = ScreenStandIn.Create<IPlayerControlsWindow>(),
            Keyboard = new KeyboardControls(theatre.Runtime.Input),
        };
        World = new BattleWorld(services, Model);
        _effects = new BattleEffects(_engine, World, services, Model.GameState);
    }

    public GameStateModel Model { get; }

    public BattleWorld World { get; }

    /// <summary>The first half of a frame: the match goes on, and what stands in the world follows.</summary>
    public void Play(in Sample input)
    {
        var clock = _root.Runtime.Clock;
        World.Aim(input);
        _core.SetInput(input);
        _core.UpdateState(new TimeData { UnscaledDeltaTime = clock.UnscaledDeltaTime, UnscaledRealTimeSinceStartUp = clock.UnscaledTime });
        Model.Update(_core.CurrentState);
        World.UpdateObjects(Model);
        World.Targeting.PostUpdate(Model.GameState);
    }

    /// <summary>The second half: camera and effects.</summary>
    public void Show()
    {
        World.UpdateView(Model, spectator: Model.CurrentPlayerId != Model.ClientId);
        _effects.UpdateAids(Model);
        _effects.Update(Model);
    }

    public void Dispose()
    {
        _effects.Dispose();
        World.Dispose();
        _core.Dispose();
        _physics.Dispose();
        _engine.SceneObject.DestroyNow();
        var rig = World.Camera.BattleCamera.Transform;
        while (rig.Parent is { } parent) rig = parent;
        rig.SceneObject.DestroyNow();
        _root.DestroyNow();
    }
}
