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

    /// <summary>The share of all pictures in which a creature's own gun may cover the crosshair.</summary>
    private const float AllowedGun = 0.01f;

    /// <summary>The size of a place in metres.</summary>
    private const int Place = 6;

    /// <summary>Rays across and down a picture.</summary>
    private const int Columns = 16, Rows = 9;

    /// <summary>The share of a creature without which it counts as half gone, and as lost.</summary>
    private const float Half = 0.55f, Lost = 0.85f;

    private readonly TharnWorld _world = new(content.Physics, "Leaps");
    private readonly Dictionary<uint, Rider> _riders = [];

    /// <summary>How often half of a creature was out of the picture, for each place on the map.</summary>
    private readonly Dictionary<(int X, int Z), int> _narrow = [];
    private int _frames, _leaps, _pictures, _covered, _half, _lost, _gun, _body, _wall;

    /// <summary>Answers false where the camera leaps, or shows the gun in place of the target, too often.</summary>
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
            $"{map,-10} {minutes,4:0} minutes: {_leaps / minutes:0.00} leaps a minute, {Allowed:0.00} at most; land before the creature "
            + $"covers a third of the picture in {_covered / pictures:P2}, half of the creature is out of it in {_half / pictures:P2}, all in "
            + $"{_lost / pictures:P2}; at the crosshair is its own gun in {_gun / pictures:P2}, {AllowedGun:P2} at most, any part of it in "
            + $"{_body / pictures:P2}, a wall beside it in {_wall / pictures:P2}; it is narrowest around {DescribeNarrowest()}");
        return _leaps <= minutes * Allowed && _gun <= pictures * AllowedGun;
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
                var (creature, height) = (member.TharnDbId, db.GetUi(member.TharnDbId)!.Height);
                rider.Enter(place, avatar.LastSpawnTick, creature, db.GetCamera(creature), height);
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
        var (camera, flaws) = (rider.Camera.BattleCamera, rider.Camera.FindFlaws());
        var (eye, look) = (camera.Transform.Position, camera.Transform.Rotation);
        _pictures++;
        var pivot = rider.Middle + rider.Camera.CameraPivotRotatedOffset;
        var (near, up) = (0, MathF.Tan(camera.FieldOfView / 2 * Vectors.RadiansPerDegree));
        for (var cell = 0; cell < Columns * Rows; cell++)
        {
            var (x, y) = ((((cell % Columns) + 0.5f) / Columns * 2) - 1, (((cell / Columns) + 0.5f) / Rows * 2) - 1);
            var way = Vector3.Normalize(Vector3.Transform(new Vector3(x * up * camera.Aspect, y * up, 1), look));
            if (MeetsWall(eye, way, camera.Clearing, Vector3.Distance(eye, pivot))) near++;
        }

        if (near * 3 > Columns * Rows) _covered++;
        if (flaws.Unseen > Half)
        {
            _half++;
            var place = ((int)MathF.Round(rider.Feet.X / Place) * Place, (int)MathF.Round(rider.Feet.Z / Place) * Place);
            _narrow[place] = _narrow.GetValueOrDefault(place) + 1;
        }

        if (flaws.Unseen > Lost) _lost++;
        if (flaws.IsBehindGun) _gun++;
        if (flaws.IsBehindGun || IsBehindBody(rider)) _body++;
        if (flaws.IsBehindWall) _wall++;
    }

    /// <summary>Where the other survey, which takes pictures, is worth a look.</summary>
    private string DescribeNarrowest() =>
        string.Join(" and ", _narrow.OrderByDescending(place => place.Value).Take(3).Select(place => $"{place.Key.X},{place.Key.Z}"));

    /// <summary>Whether the line of sight passes through any part of the creature that shots could hit.</summary>
    private bool IsBehindBody(Rider rider)
    {
        var (eye, body) = (rider.Camera.BattleCamera.Transform, _world.CreateTharn(rider.TharnDbId)!);
        (body.Position, body.Rotation) = (rider.Feet, rider.Turn);
        _world.FinalizeCreation();
        var isBehind = !_world.RaycastAll(eye.Position, eye.Forward, Vector3.Distance(eye.Position, rider.Middle) + (2 * rider.Height),
            1 << LayerIds.Default).IsEmpty;
        _world.Reset(lagCompensation: false);
        return isBehind;
    }

    /// <summary>Whether something steep is to be seen there: land, or what is too far away to dissolve.</summary>
    private bool MeetsWall(Vector3 eye, Vector3 way, float clearing, float most) =>
        (_world.Raycast(eye, way, out RayHit hit, most, 1 << LayerIds.CameraBlock) && hit.IsSteep())
        || (clearing < most && _world.Raycast(eye + (way * clearing), way, out hit, most - clearing, 1 << LayerIds.Geometry)
            && hit.IsSteep());

    /// <summary>Somebody in the match, with a camera and a hand of his own.</summary>
    private sealed class Rider(BattleCameraView camera, SeededRandom random)
    {
        private readonly HandAtMouse _hand = new(random);
        private TharnCameraSettings _settings = new();
        private (Vector3 Position, Quaternion Turn) _last;
        private Vector3 _offset;

        public BattleCameraView Camera => camera;

        public int SpawnTick { get; private set; } = -1;

        public int TharnDbId { get; private set; }

        public float Height { get; private set; }

        public Vector3 Feet { get; private set; }

        public Quaternion Turn { get; private set; }

        public Vector3 Middle => Feet + new Vector3(0, Height / 2, 0);

        public void Enter(CTransform place, int tick, int tharnDbId, TharnCameraSettings settings, float height)
        {
            (SpawnTick, TharnDbId, Height, _settings) = (tick, tharnDbId, height, settings);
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

        private void Update(Vector3 feet, Quaternion turn)
        {
            (Feet, Turn) = (feet, turn);
            camera.UpdateCameraView(
                Middle, turn, null, towerDistance: 1000, closestTharnDistance: 1000, isZoomedIn: false, 1f / Rate, preventTracking: false,
                velocityMagnitude: 0, isArtilleryMode: false);
            var offset = camera.BattleCamera.Transform.Position - Middle - camera.CameraPivotRotatedOffset;
            _offset = Vector3.Transform(offset, Quaternion.Conjugate(camera.CameraRotation));
        }
    }
}
