using System.Numerics;
using Client.Battle;
using Engine;
using Engine.Physics;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharnfall.Play;

namespace Tharnfall.Commands;

/// <summary>
/// The part of the survey that needs no window: lets battle cameras follow everybody in matches of bots, turned by people's hands at 60
/// frames a second, and says how often they leap and what they show too much or too little of.
/// </summary>
/// <param name="template">Of the battle camera.</param>
internal sealed class LeapReport(SceneObject template, HostContent content, string map, int seed)
{
    private const int Matches = 3, Rate = 60, FramesPerTick = Rate / GameState.Hz;

    /// <summary>Metres in a frame that nobody overlooks, and how often in a minute that may be.</summary>
    private const float Leap = 1.5f, Allowed = 0.2f;

    /// <summary>Rays across and down a picture.</summary>
    private const int Columns = 16, Rows = 9;

    /// <summary>How far the camera usually stands from its creature, in heights.</summary>
    private const float Arm = 1.6f;

    private readonly TharnWorld _world = new(content.Physics, "Leaps");
    private readonly Dictionary<uint, Rider> _riders = [];
    private int _frames, _leaps, _pictures, _covered, _lost, _gun, _wall;

    /// <summary>Answers false where the camera leaps too often.</summary>
    public bool Run()
    {
        _world.InitMap(content.Game.MapDb.GetSettings(map)!.EcsId);
        for (var match = 0; match < Matches; match++)
        {
            new BotMatch(map, MatchMode.Conquest, seed + match) { Watch = Follow }.Play(content, TextWriter.Null);
            foreach (var rider in _riders.Values) rider.Camera.Dispose();
            _riders.Clear();
        }

        _world.Dispose();
        var (minutes, pictures) = ((float)_frames / Rate / 60, (float)_pictures);
        Console.WriteLine(
            $"{map,-10} {minutes,4:0} minutes: {_leaps / minutes:0.00} leaps a minute; land before the creature covers a third of the picture in "
            + $"{_covered / pictures:P2}, the creature is out of it in {_lost / pictures:P2}; at the crosshair is its own gun in "
            + $"{_gun / pictures:P2}, a wall beside it in {_wall / pictures:P2}");
        return _leaps <= minutes * Allowed;
    }

    private void Follow(GameState state)
    {
        var world = state.WorldState;
        foreach (var (id, avatar) in world.Avatar)
        {
            if (world.CTransform[id] is not { } place || world.Input[id] is not { } input
                || state.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId] is not { } member)
            {
                continue;
            }

            if (!_riders.TryGetValue(id, out var rider))
                _riders.Add(id, rider = new Rider(new BattleCameraView(template, _world), new SeededRandom(seed + (int)id)));
            if (rider.SpawnTick != avatar.LastSpawnTick)
            {
                var db = content.Game.TharnDb;
                rider.Enter(place, avatar.LastSpawnTick, db.GetCamera(member.TharnDbId), db.GetUi(member.TharnDbId)!.Height);
            }

            for (var frame = 1; frame <= FramesPerTick; frame++)
            {
                _frames++;
                if (rider.Step(place, (float)frame / FramesPerTick, input) > Leap) _leaps++;
            }

            rider.Arrive(place);
            if (state.Time % 2 == 0) Look(rider);
        }
    }

    private void Look(Rider rider)
    {
        var (camera, height, middle) = (rider.Camera.BattleCamera, rider.Height, rider.Middle);
        var (eye, look, ahead) = (camera.Transform.Position, camera.Transform.Rotation, camera.Transform.Forward);
        _pictures++;
        var pivot = middle + rider.Camera.CameraPivotRotatedOffset;
        var (near, up) = (0, MathF.Tan(camera.FieldOfView / 2 * Vectors.RadiansPerDegree));
        for (var cell = 0; cell < Columns * Rows; cell++)
        {
            var (x, y) = ((((cell % Columns) + 0.5f) / Columns * 2) - 1, (((cell / Columns) + 0.5f) / Rows * 2) - 1);
            var way = Vector3.Normalize(Vector3.Transform(new Vector3(x * up * camera.Aspect, y * up, 1), look));
            if (MeetsWall(eye, way, camera.Clearing, Vector3.Distance(eye, pivot))) near++;
        }

        if (near * 3 > Columns * Rows) _covered++;
        if (rider.CountSeen(_world) < 2) _lost++;
        if (rider.AimsThroughItself()) _gun++;
        if (MeetsWall(eye, ahead, camera.Clearing, 3 * height) && !MeetsWall(pivot, ahead, 0, 9 * height)) _wall++;
    }

    /// <summary>Whether something steep is to be seen there: land, or what is too far away to dissolve.</summary>
    private bool MeetsWall(Vector3 eye, Vector3 way, float clearing, float most) =>
        (_world.Raycast(eye, way, out RayHit hit, most, 1 << LayerIds.CameraBlock) && IsSteep(hit))
        || (clearing < most && _world.Raycast(eye + (way * clearing), way, out hit, most - clearing, 1 << LayerIds.Geometry)
            && IsSteep(hit));

    private static bool IsSteep(in RayHit hit) => hit.Normal.Y < 0.6f;

    /// <summary>Somebody in the match, with a camera and a hand of his own.</summary>
    private sealed class Rider(BattleCameraView camera, SeededRandom random)
    {
        private readonly HandAtMouse _hand = new(random);
        private TharnCameraSettings _settings = new();
        private (Vector3 Position, Quaternion Turn) _last;
        private Quaternion _turn;
        private Vector3 _offset;

        public BattleCameraView Camera => camera;

        public int SpawnTick { get; private set; } = -1;

        public float Height { get; private set; }

        public Vector3 Middle { get; private set; }

        public void Enter(CTransform place, int tick, TharnCameraSettings settings, float height)
        {
            (SpawnTick, Height, _settings) = (tick, height, settings);
            Arrive(place);
            camera.SetCameraSettings(settings);
            camera.InitializeCamera(place.Rotation);
            for (var frame = 0; frame < Rate; frame++) Update(place.Position, place.Rotation);
        }

        public void Arrive(CTransform place) => _last = (place.Position, place.Rotation);

        /// <summary>Answers how far the camera has moved, apart from following and turning.</summary>
        public float Step(CTransform place, float share, Input input)
        {
            var wanted = Rotations.ToEuler(Rotations.Look(input.LookPoint - Middle - camera.CameraPivotRotatedOffset));
            var error = wanted - Rotations.ToEuler(camera.CameraRotation);
            var way = new Vector2(Vectors.WrapAngle(error.Y), -Vectors.WrapAngle(error.X));
            camera.UpdateRotation(_hand.Turn(way, input.FireButtonPressed, 1f / Rate) / _settings.RotationInputMultiplier);
            var before = _offset;
            Update(Vector3.Lerp(_last.Position, place.Position, share), Quaternion.Slerp(_last.Turn, place.Rotation, share));
            return Vector3.Distance(before, _offset);
        }

        /// <summary>Of ten parts of the creature.</summary>
        public int CountSeen(TharnWorld world)
        {
            var (seen, eye) = (0, camera.BattleCamera.Transform.Position);
            for (var part = 0; part < 10; part++)
            {
                var own = new Vector3(0, part % 2 == 0 ? -0.2f : 0.3f, (part / 2 * 0.275f) - 0.5f) * Height;
                var at = Middle + Vector3.Transform(own, _turn);
                if (camera.BattleCamera.WorldToViewport(at) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0.25f }
                    && !world.Raycast(eye, at - eye, out RayHit _, Vector3.Distance(at, eye), 1 << LayerIds.CameraBlock))
                {
                    seen++;
                }
            }

            return seen;
        }

        /// <summary>Whether the line of sight passes where the creature carries its gun.</summary>
        public bool AimsThroughItself()
        {
            var (eye, away) = (camera.BattleCamera.Transform, Quaternion.Conjugate(_turn));
            var (from, way) = (Vector3.Transform(eye.Position - Middle, away) / Height, Vector3.Transform(eye.Forward, away));
            for (var far = 0f; far < 2 * Arm; far += 0.08f)
            {
                if (Vector3.Abs(from + (way * far)) is { X: < 0.17f, Y: < 0.5f, Z: < 0.25f }) return true;
            }

            return false;
        }

        private void Update(Vector3 feet, Quaternion turn)
        {
            (Middle, _turn) = (feet + new Vector3(0, Height / 2, 0), turn);
            camera.UpdateCameraView(Middle, turn, null, 1000, 1000, false, 1f / Rate, false, 0, false);
            var offset = camera.BattleCamera.Transform.Position - Middle - camera.CameraPivotRotatedOffset;
            _offset = Vector3.Transform(offset, Quaternion.Conjugate(camera.CameraRotation));
        }
    }
}
