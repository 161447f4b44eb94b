using System.Numerics;
using Client.Battle;
using Engine;
using Tharn.Common;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Tharnfall.Gallery;

/// <summary>A real match of bots, seen with the eyes of one who is about to win a fight: the world without its interface.</summary>
/// <param name="isVictim">With the eyes of the one who falls.</param>
/// <param name="mapId">Where they fight.</param>
internal sealed class MatchStage(Runtime runtime, bool isVictim = false, string mapId = "Basin")
{
    /// <summary>Bots need a while until they fight for the towers.</summary>
    private const float FirstSeconds = 60;
    private const int LeadSeconds = 3;
    private const int Players = 10;
    private const int Seed = 5;

    public void Show()
    {
        var theatre = new MatchTheatre(runtime, mapId);
        var (tick, viewer) = FindKill(theatre);
        var game = Start(theatre);
        while (game.CurrentGameState.Time < tick - (LeadSeconds * GameState.Hz)) game.Tick();

        var frame = new SceneObject("MatchFrame").AddComponent<MatchFrame>();
        (frame.Game, frame.Shown) = (game,
            new ShownMatch(theatre, game, new LocalClient(theatre.Time, "watcher", game.Id, "gallery"), viewer));
    }

    private static GameInstance Start(MatchTheatre theatre)
    {
        var game = theatre.Start(Seed);
        for (var bot = 0; bot < Players; bot++) game.ClientManager.ConnectBot($"bot:{bot}", $"Bot {bot + 1}");
        return game;
    }

    /// <summary>Plays the match ahead: when somebody falls within sight of who felled him, and whose eyes see it.</summary>
    private (int Tick, uint Viewer) FindKill(MatchTheatre theatre)
    {
        using var game = Start(theatre);
        while (game.MatchState < MatchState.PostCombat)
        {
            game.Tick();
            var world = game.CurrentGameState.WorldState;
            if (game.CurrentGameState.Time < FirstSeconds * GameState.Hz) continue;
            foreach (var (id, dead) in world.Dead)
            {
                if (world.CTransform[dead.KillerId] is { } killer && Vector3.Distance(killer.Position, dead.Position) < 16)
                    return (game.CurrentGameState.Time, isVictim ? id : dead.KillerId);
            }
        }

        return (0, game.CurrentGameState.WorldState.Avatar.IdAt(0));
    }

    private sealed class MatchFrame : Component
    {
        public GameInstance Game = null!;
        public ShownMatch Shown = null!;
        private double _diedAt;

        private GameStateModel Model => Shown.Model;

        private BattleWorld World => Shown.World;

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

            Shown.Play(sample);
            WatchDeath();
            Shown.Show();
        }

        /// <summary>Stays a while with the fallen; then his friends are worth a look.</summary>
        private void WatchDeath()
        {
            if (Model.CurrentPlayer.IsAlive)
            {
                if (_diedAt != 0) World.Camera.StopSequence();
                _diedAt = 0;
                return;
            }

            if (_diedAt == 0)
            {
                _diedAt = Clock.Time;
                World.Camera.ShowDeathSequence();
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
}
