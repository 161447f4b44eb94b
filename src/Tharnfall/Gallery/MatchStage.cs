using System.Numerics;
using Client.Battle;
using Client.Creatures;
using Client.Screens;
using Client.View;
using Engine;
using Tharn.Common;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;
using Tharnfall.Commands;
using Workshop;

namespace Tharnfall.Gallery;

/// <summary>A real match of bots, seen with the eyes of one of them: the world without its interface.</summary>
internal sealed class MatchStage(Runtime runtime)
{
    /// <summary>Bots need a while until they fight for the towers.</summary>
    private const float FirstSeconds = 60;
    private const int Players = 10;
    private const string MapId = "Basin";

    public void Show()
    {
        var library = ContentFiles.Open(ContentHalf.Both, ContentCommand.Print);
        var resources = new DirectResourceProvider(library, runtime);
        var content = new HostContent(library);
        WeaponInstallers.Register();
        var time = new FrameTime(runtime.Clock);
        var game = new DebugMatchFactory(content.Game, content.Physics, time).Create(new DebugMatch(MapId, MatchMode.Conquest, 5) { Id = "gallery" }).Complete();
        for (var bot = 0; bot < Players; bot++) game.ClientManager.ConnectBot($"bot:{bot}", $"Bot {bot + 1}");
        while (game.CurrentGameState.Time < FirstSeconds * GameState.Hz || FindViewer(game.CurrentGameState) == 0) game.Tick();

        var physics = new TharnWorld(content.Physics, "View");
        var watcher = new LocalClient(time, "watcher", game.Id, "gallery");
        var core = new LocalGameplayCoreModel(new GameState.GameStatePools(), game, new PhysicsStateSetter(physics), watcher);
        var model = new GameStateModel(core.CurrentState, null, FindViewer(game.CurrentGameState));
        var map = new MapView(content.Game.MapDb.GetSettings(MapId)!, resources);
        var root = new SceneObject("Match");
        var camera = new BattleCameraView(resources.GetPrefabSync("battle_camera.prefab", root)!, physics);
        var world = new BattleWorld(
            new BattleWorldServices
            {
                Physics = physics, Map = map.Map, Camera = camera, TharnDb = content.Game.TharnDb, Resources = resources, Time = time,
                Catalog = content.Game.Catalog, Controls = ScreenStandIn.Create<IPlayerControlsWindow>(), Keyboard = new KeyboardControls(runtime.Input),
            },
            model);
        var frame = root.AddComponent<MatchFrame>();
        (frame.Core, frame.Model, frame.World, frame.Game) = (core, model, world, game);
    }

    /// <summary>Whoever stands next to a creature that will not last long; 0 while all are well.</summary>
    private static uint FindViewer(GameState state)
    {
        var world = state.WorldState;
        foreach (var (id, health) in world.Health)
        {
            if (health.CurrentHealth > health.MaxHealth * 0.3f || world.Avatar[id] is null || world.CTransform[id] is not { } victim) continue;
            var near = world.Avatar.Where(other => other.Id != id && world.CTransform[other.Id] is not null)
                .MinBy(other => Vector3.Distance(world.CTransform[other.Id]!.Position, victim.Position)).Id;
            if (near != 0 && Vector3.Distance(world.CTransform[near]!.Position, victim.Position) < 18) return near;
        }

        return 0;
    }

    private sealed class MatchFrame : Component
    {
        public LocalGameplayCoreModel Core = null!;
        public GameStateModel Model = null!;
        public BattleWorld World = null!;
        public GameInstance Game = null!;
        private double _diedAt;

        protected override void OnUpdate()
        {
            var sample = default(Sample);
            World.PreUpdate(ref sample);
            // The bot's own wishes lead its camera.
            if (Game.CurrentGameState.WorldState.Input[Model.CurrentPlayerId] is { } input)
            {
                sample.LookPoint = input.LookPoint;
                sample.MoveDirection = input.MoveDirection;
                sample.FireButtonPressed = input.FireButtonPressed;
                Follow(input.LookPoint, input.MoveDirection);
            }

            World.Aim(sample);
            Core.UpdateState(new TimeData { UnscaledDeltaTime = Clock.UnscaledDeltaTime, UnscaledRealTimeSinceStartUp = Clock.UnscaledTime });
            Model.Update(Core.CurrentState);
            World.UpdateObjects(Model);
            World.Targeting.PostUpdate(Model.GameState);
            WatchDeath();
            World.UpdateView(Model, spectator: Model.CurrentPlayerId != Model.ClientId);
        }

        /// <summary>Stays a while with the fallen; then his friends are worth a look.</summary>
        private void WatchDeath()
        {
            if (Model.CurrentPlayer.IsAlive)
            {
                _diedAt = 0;
                return;
            }

            if (_diedAt == 0)
            {
                _diedAt = Clock.Time;
                World.Camera.ShowDeathSequence();
                Console.WriteLine($"{Model.CurrentPlayer.PlayerName} died at {_diedAt:0.0}.");
            }

            if (Clock.Time - _diedAt < 4) return;
            World.Camera.StopSequence();
            FindNext();
        }

        private void FindNext()
        {
            for (var index = 0; index < Model.Players.Count; index++)
            {
                if (!Model.Players[index].IsAlive || !Model.Players[index].IsAlly) continue;
                Model.SetCurrentPlayer(index);
                return;
            }
        }

        /// <summary>A calm hand: turns to where the bot looks or walks, a little downwards.</summary>
        private void Follow(Vector3 lookPoint, Vector2 move)
        {
            if (Model.GameState.WorldState.CTransform[Model.CurrentPlayerId] is not { } place) return;
            var way = lookPoint - place.Position;
            if (lookPoint.LengthSquared() < 0.1f || way.LengthSquared() < 9) way = new Vector3(move.X, 0, move.Y);
            if (way.LengthSquared() < 0.1f) return;
            var goal = Rotations.FromEuler(6, Rotations.ToEuler(Rotations.Look(way with { Y = 0 })).Y, 0);
            World.Camera.CameraRotation = Quaternion.Slerp(World.Camera.CameraRotation, goal, MathF.Min(1, Clock.DeltaTime * 4));
        }
    }

    /// <summary>Game time that follows the frames, however slow they are drawn.</summary>
    private sealed class FrameTime(FrameClock clock) : ITime
    {
        public double TimeScale { get; set; } = 1;

        public double UnscaledDeltaTime => clock.UnscaledDeltaTime;

        public double ScaledTime => clock.Time;

        public double UnscaledTime => clock.UnscaledTime;

        public long ElapsedMilliseconds => (long)(clock.UnscaledTime * 1000);

        public void ResetScaledTime()
        {
        }
    }
}
