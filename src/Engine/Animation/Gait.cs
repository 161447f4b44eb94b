using System.Numerics;

namespace Engine;

/// <summary>
/// Walks a grown animal: move its object, and this plants the feet on the ground, solves the legs and lets trunk, tail and neck
/// follow with their weight. What happens to the animal are numbers from 0 to 1 that run out by themselves.
/// </summary>
public sealed class Gait : Component
{
    private ModelInstance? _model;
    private RigBody _body = null!;
    private RigBone[] _bones = [];
    private Vector3[] _at = [];
    private Quaternion[] _turn = [];
    private Foot[] _feet = [];
    private Vector3 _lastPosition;
    private float _lastHeading;
    private int _walkingPairs;
    private int _restingStep;
    private float _leg;
    private float _time;
    private float _tilt;
    private float _bank;
    private float _pace;
    private float _turning;
    private float _phase;
    private float _stand;
    private Vector2 _flow;

    // What swings after the body: forwards and back, sideways, up and down, and the ends of the spine. Large animals swing slowly.
    private Spring _surge;
    private Spring _reel;
    private Spring _drop;
    private Spring _tail;
    private Spring _neck;

    /// <summary>Height of the ground at a place of the world; without it the ground is flat.</summary>
    [NotAuthored]
    public Func<float, float, float>? Ground;

    /// <summary>Where weapon and head point, in radians relative to the body.</summary>
    [NotAuthored]
    public float AimYaw;

    [NotAuthored]
    public float AimPitch;

    [NotAuthored]
    public float Recoil;

    [NotAuthored]
    public float Bite;

    [NotAuthored]
    public float Flinch;

    /// <summary>Swings the tail around once; the sign says to which side.</summary>
    [NotAuthored]
    public float Sweep;

    /// <summary>Stretches neck and jaws for a roar.</summary>
    [NotAuthored]
    public float Roar;

    /// <summary>0 alive; grows to 1 while the animal falls.</summary>
    [NotAuthored]
    public float Death;

    /// <summary>The side to which a dying animal falls: 1 or -1.</summary>
    [NotAuthored]
    public float FallSide = 1;

    /// <summary>Where feet came down in this frame, for dust and sounds.</summary>
    public List<Vector3> Footfalls { get; } = [];

    /// <summary>Metres a second along the ground.</summary>
    public float Pace => _pace;

    /// <summary>Throws the trunk in a direction of the world, as a hit does. With 1 a small animal loses its footing for a moment.</summary>
    public void Push(Vector3 direction, float strength)
    {
        var way = Transform.InverseTransformDirection(direction);
        _reel.Speed += way.X * strength * 5;
        _surge.Speed -= way.Z * strength * 5;
    }

    protected override void OnStarted()
    {
        _model = GetComponent<ModelInstance>();
        if (_model?.Model?.Rig is not { Body: { } body } rig) return;
        (_body, _bones) = (body, rig.Bones);
        _at = new Vector3[_bones.Length];
        _turn = new Quaternion[_bones.Length];
        _feet = new Foot[body.Limbs.Length * 2];
        _walkingPairs = body.Limbs.Count(limb => limb.Walks);
        _leg = _bones[0].Rest.Y * 0.92f;
        // Two animals of a kind don't breathe together.
        _time = InstanceId % 64 * 3.7f;
        _phase = InstanceId % 16 / 16f;
        (_lastPosition, _lastHeading) = (Transform.Position, Heading());
        PlaceFeet();
    }

    protected override void OnLateUpdate()
    {
        if (_bones.Length == 0 || Clock.DeltaTime <= 0) return;
        var seconds = Clock.DeltaTime;
        Recoil = Fade(Recoil, seconds * 6);
        Bite = Fade(Bite, seconds * 2.2f);
        Flinch = Fade(Flinch, seconds * 3);
        Roar = Fade(Roar, seconds * 0.7f);
        Sweep = MathF.CopySign(Fade(MathF.Abs(Sweep), seconds * 1.8f), Sweep);
        Measure(seconds);
        Step(seconds);
        for (var bone = 0; bone < _bones.Length; bone++) Place(bone);
    }

    private static float Fade(float value, float by) => MathF.Max(0, value - by);

    private static Quaternion Yaw(float angle) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle);

    /// <summary>Positive lifts the nose.</summary>
    private static Quaternion Pitch(float angle) => Quaternion.CreateFromAxisAngle(Vector3.UnitX, -angle);

    private static Quaternion Roll(float angle) => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle);

    private static float Ease(float value)
    {
        value = Math.Clamp(value, 0, 1);
        return value * value * (3 - (2 * value));
    }

    private float Heading()
    {
        var forward = Transform.Forward;
        return MathF.Atan2(forward.X, forward.Z);
    }

    /// <summary>Speed, turning and everything that swings follow from how the object moved.</summary>
    private void Measure(float seconds)
    {
        var (position, heading) = (Transform.Position, Heading());
        var moved = position - _lastPosition;
        var turn = heading - _lastHeading;
        turn -= MathF.Tau * MathF.Round(turn / MathF.Tau);
        (_lastPosition, _lastHeading) = (position, heading);
        // A jump to another place is no run.
        if (moved.Length() > 4)
        {
            (moved, turn) = (default, 0);
            PlaceFeet();
        }

        var way = Transform.InverseTransformDirection(moved) / seconds;
        var speed = way.Z;
        var gain = speed - _pace;
        _flow += (new Vector2(way.X, way.Z) - _flow) * MathF.Min(1, seconds * 10);
        _pace += gain * MathF.Min(1, seconds * 9);
        _turning += ((turn / seconds) - _turning) * MathF.Min(1, seconds * 8);

        // Heavy bodies answer late and come to rest late.
        var beat = 9.5f / MathF.Sqrt(MathF.Max(_leg, 0.5f));
        _surge.Follow(Math.Clamp(gain / _body.Manner.Run, -1, 1), beat, 0.42f, seconds);
        _reel.Follow(0, beat, 0.4f, seconds);
        _drop.Shift(-moved.Y, 0.22f * _leg);
        _drop.Follow(0, beat * 1.3f, 0.5f, seconds);
        _tail.Shift(-turn, 0.8f);
        _tail.Follow(0, beat * 0.55f, 0.38f, seconds);
        _neck.Shift(-turn * 0.6f, 0.5f);
        _neck.Follow(0, beat * 0.8f, 0.55f, seconds);
    }

    private float GroundAt(Vector3 point)
    {
        if (Ground is null) return 0;
        var world = Transform.TransformPoint(point);
        return Ground(world.X, world.Z) - Transform.Position.Y;
    }

    private void Step(float seconds)
    {
        _time += seconds;
        var manner = _body.Manner;
        var (alive, fall, pace) = (1 - Ease(Death), Ease(Death * 1.15f), MathF.Max(MathF.Abs(_pace), _flow.Length() * 0.8f));
        var going = Ease(pace / (manner.Walk * 0.7f));
        var run = Ease((pace - manner.Walk) / (manner.Run - manner.Walk));
        // The share of a stride that a foot stays on the ground, and how far it travels there.
        var duty = float.Lerp(0.64f, _walkingPairs > 1 ? 0.44f : 0.37f, run);
        var travel = _leg * float.Lerp(0.62f, 1.02f, run) * Math.Clamp(pace / manner.Walk, 0, 1);
        if (travel > 0.01f) _phase += seconds * pace * duty / travel;
        var stride = new Stride(
            going, run, duty, travel, _phase * MathF.Tau, alive, fall, MathF.Sin(_time * MathF.Tau * manner.Breath * (1 + run)), pace > manner.Walk * 0.15f, seconds);
        MoveHips(stride);
        MoveSpine(stride);
        Footfalls.Clear();
        var stands = 0f;
        for (var limb = 0; limb < _body.Limbs.Length; limb++)
        {
            for (var side = 0; side < 2; side++)
            {
                if (!_body.Limbs[limb].Walks)
                {
                    Swing(limb, side, stride);
                    continue;
                }

                Walk(limb, side, stride, pace);
                stands += _feet[(limb * 2) + side].Ground - _lastPosition.Y;
            }
        }

        if (_walkingPairs > 0) _stand += (Math.Clamp(stands / (_walkingPairs * 2), -0.3f * _leg, 0.2f * _leg) - _stand) * MathF.Min(1, seconds * 7);
    }

    /// <summary>
    /// The trunk bobs twice a stride, rolls and yaws once, leans into turns and lies along the slope. It stays behind when the animal
    /// starts and runs on when it stops.
    /// </summary>
    private void MoveHips(in Stride stride)
    {
        var reach = _body.Length * 0.22f;
        var slope = Ground is null ? 0 : MathF.Atan2(GroundAt(new Vector3(0, 0, reach)) - GroundAt(new Vector3(0, 0, -reach)), 2 * reach);
        _tilt += (Math.Clamp(slope, -0.6f, 0.6f) - _tilt) * MathF.Min(1, stride.Seconds * 6);
        _bank += (Math.Clamp(-_turning * _pace * 0.035f, -0.30f, 0.30f) - _bank) * MathF.Min(1, stride.Seconds * 5);
        var (wave, going, run, fall) = (stride.Wave, stride.Going, stride.Run, stride.Fall);
        var (surge, reel) = (Math.Clamp(_surge.Place, -0.9f, 0.9f) * stride.Alive, Math.Clamp(_reel.Place, -0.8f, 0.8f) * stride.Alive);
        var bob = (-MathF.Cos((wave * 2) + 0.6f) * _body.Manner.Bounce * going * float.Lerp(0.45f, 1, run)) - (_leg * float.Lerp(0.02f, 0.07f, run) * going);
        var at = _bones[0].Rest + new Vector3(
            (MathF.Sin(wave) * 0.045f * _leg * going * (1 - (run * 0.6f))) + (reel * 0.16f * _leg),
            bob + (stride.Breath * 0.008f * _leg) + _drop.Place + _stand - (MathF.Abs(surge) * 0.05f * _leg),
            -(Recoil * 0.10f * _leg) - (surge * 0.20f * _leg));
        at.Y = float.Lerp(at.Y, (_body.HalfWidth * 0.85f) + GroundAt(default), fall);
        _at[0] = at;
        var nose = (_tilt * 0.8f * stride.Alive) + (Recoil * 0.05f) - (0.03f * run) + (MathF.Sin(wave * 2) * 0.02f * going) + (surge * 0.20f);
        _turn[0] = Roll((MathF.Sin(wave) * 0.045f * going) + _bank - (reel * 0.30f) + (fall * 1.38f * FallSide)) * Pitch(nose)
            * Yaw((MathF.Sin(wave) * 0.07f * going) + (MathF.Sin(Sweep * MathF.PI) * 0.9f * stride.Alive));
    }

    private void MoveSpine(in Stride stride)
    {
        var (wave, going, run, fall) = (stride.Wave, stride.Going, stride.Run, stride.Fall);
        var necks = _body.Spans - _body.Chest + 1;
        var look = Math.Clamp(AimYaw, -1.1f, 1.1f) * 0.75f * stride.Alive;
        var nod = Math.Clamp(AimPitch, -0.5f, 0.5f) * 0.5f * stride.Alive;
        var lunge = MathF.Sin(MathF.Min(1, Bite * 1.4f) * MathF.PI) * 0.45f;
        var roar = MathF.Sin(MathF.Min(1, Roar * 2.2f) * MathF.PI / 2) * MathF.Min(1, Roar * 6);
        var shaken = Flinch * MathF.Sin(Flinch * 9) * 0.12f;
        for (var span = _body.Hip; span < _body.Spans; span++)
        {
            var isNeck = span >= _body.Chest;
            var yaw = isNeck
                ? ((look + _neck.Place + shaken - (MathF.Sin(wave) * 0.05f * going)) / necks) + (MathF.Sin((_time * 0.7f) + (span * 0.5f)) * 0.014f * stride.Alive)
                : (-MathF.Sin(wave) * 0.05f * going) + (_turning * 0.05f);
            var pitch = isNeck
                ? ((nod + (roar * 0.30f) - (_surge.Place * 0.16f) - (_tilt * 0.5f * stride.Alive) - lunge - (0.10f * run * (necks > 4 ? 1 : 0.2f))) / necks)
                    - (MathF.Sin((wave * 2) + 0.5f) * 0.018f * going) + (stride.Breath * 0.010f * stride.Alive)
                : 0;
            Follow(_body.BoneOf(span), Yaw(yaw) * Pitch(pitch - (fall * 0.10f)));
        }

        for (var span = _body.Hip - 1; span >= 0; span--)
        {
            var out_ = _body.Hip - span;
            var lash = (MathF.Sin(wave - (out_ * 0.75f)) * _body.Manner.Sway * 0.16f * going)
                + (MathF.Sin((_time * 1.3f) - (out_ * 0.7f)) * _body.Manner.Sway * 0.07f * (1 - run) * stride.Alive);
            var whip = Sweep * MathF.Sin((MathF.Abs(Sweep) * 5.5f) - (out_ * 0.35f)) * 0.55f;
            var lift = -float.Lerp(0.015f, -0.025f, run) + (MathF.Sin((wave * 2) - (out_ * 0.5f)) * 0.03f * going) + (stride.Breath * 0.006f) + (fall * 0.05f)
                - ((_surge.Place * 0.10f) + (_drop.Place / _leg * 0.35f)) / _body.Hip;
            Follow(_body.BoneOf(span), Yaw(lash + whip + (_tail.Place * 1.25f / _body.Hip) + (_reel.Place * 0.08f)) * Pitch(lift));
        }

        var tip = Roll(((MathF.Sin(_time * 0.9f) * 0.03f) + shaken) * stride.Alive);
        Follow(_body.Head, Yaw(look * 0.25f) * Pitch((nod * 0.5f) + (MathF.Sin(wave * 2) * 0.02f * going) + (lunge * 0.5f) - (Flinch * 0.2f) + (roar * 0.15f)) * tip);
        var gape = (_body.Manner.Gape * (1 + (0.25f * stride.Breath))) + (run * 0.06f) + (MathF.Sin(Bite * MathF.PI) * 0.55f) + (Recoil * 0.06f) + (Flinch * 0.3f) + (fall * 0.22f) + (roar * 0.6f);
        Follow(_body.Jaw, Pitch(-MathF.Min(gape, 0.68f)));
        Follow(_body.Mount, Pitch(Recoil * 0.03f));
    }

    /// <summary>Limbs that carry nothing.</summary>
    private void Swing(int limb, int side, in Stride stride)
    {
        var bone = _body.Limbs[limb].First + (side * 4);
        var swing = (MathF.Sin(stride.Wave + (side * MathF.PI)) * 0.22f * stride.Going) + (MathF.Sin((_time * 1.1f) + side) * 0.05f * stride.Alive);
        Follow(bone, Pitch((-swing * 0.6f) + (stride.Run * 0.25f) + (_surge.Place * 0.3f)));
        Follow(bone + 1, Pitch((0.25f * stride.Run) + (swing * 0.4f)));
        Follow(bone + 2, Pitch(-0.15f - (swing * 0.3f)));
        Follow(bone + 3, Pitch(-0.1f + (MathF.Sin((_time * 2.1f) + (side * 2)) * 0.08f * stride.Alive)));
    }

    /// <summary>All feet stand where they belong.</summary>
    private void PlaceFeet()
    {
        _restingStep = -1;
        for (var limb = 0; limb < _body.Limbs.Length; limb++)
        {
            for (var side = 0; side < 2; side++)
            {
                var rest = _bones[_body.Limbs[limb].First + (side * 4) + 3].Rest;
                _feet[(limb * 2) + side] = new Foot { At = Transform.TransformPoint(rest), Ground = Transform.Position.Y + GroundAt(rest), Air = -1 };
            }
        }
    }

    /// <summary>
    /// A foot stays where it came down until its turn comes. While the animal stands, a foot that was left too far away takes a small step
    /// of its own, one after the other.
    /// </summary>
    private void Walk(int index, int side, in Stride stride, float pace)
    {
        const float restingStep = 0.3f;
        var limb = _body.Limbs[index];
        var bone = limb.First + (side * 4);
        var number = (index * 2) + side;
        ref var foot = ref _feet[number];
        // Whoever has a middle pair of legs sets it down between the others.
        var phase = _phase + (side * 0.5f) + (limb.IsFront ? float.Lerp(0.25f, 0.54f, stride.Run) : index * 0.5f);
        phase -= MathF.Floor(phase);

        var rest = _bones[bone + 3].Rest;
        var home = rest;
        home.X *= float.Lerp(1, 0.62f, stride.Run * (_walkingPairs > 1 ? 0.5f : 1) * stride.Going);
        home.Z += (limb.IsFront ? -0.04f : 0.06f) * stride.Travel;
        if (stride.Moves)
        {
            if (_restingStep == number) _restingStep = -1;
            if (phase >= stride.Duty)
            {
                // It comes down where the body will be above it in the middle of its time on the ground.
                var ahead = _flow.LengthSquared() > 0.01f ? Vector2.Normalize(_flow) : Vector2.UnitY;
                var goal = Vector3.Transform(home, Yaw(Math.Clamp(_turning * stride.Travel / MathF.Max(pace, 0.5f) * 0.5f, -0.4f, 0.4f)));
                Fly(ref foot, (phase - stride.Duty) / (1 - stride.Duty), goal + (new Vector3(ahead.X, 0, ahead.Y) * stride.Travel * 0.5f));
            }
            else if (foot.Air >= 0)
            {
                foot.Air = -1;
                if (stride.Going > 0.3f && stride.Alive > 0.9f) Footfalls.Add(foot.At with { Y = foot.Ground });
            }
        }
        else if (foot.Air >= 0)
        {
            Fly(ref foot, foot.Air + (stride.Seconds / (restingStep * MathF.Sqrt(MathF.Max(_leg, 0.5f)))), home);
            if (foot.Air >= 1) foot.Air = -1;
            if (foot.Air < 0 && _restingStep == number) _restingStep = -1;
        }
        else if (_restingStep < 0 && stride.Alive > 0.99f)
        {
            var off = Transform.InverseTransformPoint(foot.At) - home;
            if ((off.X * off.X) + (off.Z * off.Z) > 0.05f * _leg * _leg) (_restingStep, foot.Air) = (number, 0);
        }

        var air = MathF.Max(foot.Air, 0);
        var isFlying = foot.Air >= 0;
        var lift = isFlying ? MathF.Sin(MathF.PI * MathF.Pow(air, 0.8f)) * _body.Manner.Lift * float.Lerp(0.55f, 1.25f, stride.Run) * MathF.Max(stride.Going, 0.3f) : 0;
        var curl = isFlying
            ? (0.55f * (1 - air)) + (MathF.Sin(air * MathF.PI) * 0.75f)
            : Ease(((phase / stride.Duty) - 0.62f) / 0.38f) * 0.55f * (stride.Moves ? 1 : 0);
        foot.Lift += (lift - foot.Lift) * MathF.Min(1, stride.Seconds * 30);
        foot.Curl += ((curl * stride.Going) - foot.Curl) * MathF.Min(1, stride.Seconds * 30);
        var ball = Transform.InverseTransformPoint(foot.At);
        ball.Y = rest.Y + foot.Lift + ((foot.Ground - _lastPosition.Y) * stride.Alive);

        // A fallen animal's legs lie with it, half drawn up.
        var limp = _at[0] + Vector3.Transform(rest - _bones[0].Rest + new Vector3(0, _leg * 0.22f, _leg * (0.25f - (0.3f * side))), _turn[0]);
        ball = Vector3.Lerp(ball, limp, stride.Fall);
        var turned = Quaternion.Slerp(Pitch(-foot.Curl), _turn[0], stride.Fall);
        var wanted = ball;
        SolveLeg(bone, ref ball, turned);
        // What the leg can't reach is dragged along.
        if (!isFlying && stride.Fall <= 0 && Vector3.DistanceSquared(wanted, ball) > 1e-4f) foot.At = Transform.TransformPoint(ball);
        var slope = isFlying ? -foot.Lift * 0.5f : foot.Slope;
        (_at[bone + 3], _turn[bone + 3]) = (ball, Quaternion.Slerp(Pitch(slope), _turn[0], stride.Fall));
    }

    /// <summary>Moves a foot on towards its goal, so that it is there when its time in the air ends.</summary>
    private void Fly(ref Foot foot, float air, Vector3 goal)
    {
        var before = Ease(foot.Air);
        var share = before < 1 ? Math.Clamp((Ease(air) - before) / (1 - before), 0, 1) : 1;
        var ground = GroundAt(goal);
        foot.At = Vector3.Lerp(foot.At, Transform.TransformPoint(goal), share);
        foot.Ground = float.Lerp(foot.Ground, _lastPosition.Y + ground, share);
        if (air > 0.75f && Ground is not null) foot.Slope = MathF.Atan2(GroundAt(goal + new Vector3(0, 0, 0.3f)) - ground, 0.3f);
        foot.Air = air;
    }

    /// <summary>Bends hip and knee so that the ankle stands over the ball of the foot, as far as the leg reaches.</summary>
    private void SolveLeg(int bone, ref Vector3 ball, Quaternion foot)
    {
        var parent = _bones[bone].Parent;
        var hip = _at[parent] + Vector3.Transform(_bones[bone].Rest - _bones[parent].Rest, _turn[parent]);
        var (hipRest, kneeRest, ankleRest, ballRest) = (_bones[bone].Rest, _bones[bone + 1].Rest, _bones[bone + 2].Rest, _bones[bone + 3].Rest);
        var ankle = ball + Vector3.Transform(ankleRest - ballRest, foot);
        var (upper, lower) = ((kneeRest - hipRest).Length(), (ankleRest - kneeRest).Length());
        var line = ankle - hip;
        var (far, limit) = (line.Length(), (upper + lower) * 0.992f);
        if (far > limit)
        {
            ankle = hip + (line * (limit / far));
            (line, far) = (ankle - hip, limit);
            ball = ankle - Vector3.Transform(ankleRest - ballRest, foot);
        }

        line /= far;
        var restLine = Vector3.Normalize(ankleRest - hipRest);
        var bend = kneeRest - hipRest;
        bend = Vector3.Transform(bend - (restLine * Vector3.Dot(bend, restLine)), _turn[0]);
        bend = Vector3.Normalize(bend - (line * Vector3.Dot(bend, line)));
        var along = Math.Clamp(((upper * upper) - (lower * lower) + (far * far)) / (2 * far), -upper, upper);
        var knee = hip + (line * along) + (bend * MathF.Sqrt(MathF.Max(0, (upper * upper) - (along * along))));
        var across = Vector3.Transform(Vector3.UnitX, _turn[0]);
        (_at[bone], _turn[bone]) = (hip, Aim(kneeRest - hipRest, knee - hip, across));
        (_at[bone + 1], _turn[bone + 1]) = (knee, Aim(ankleRest - kneeRest, ankle - knee, across));
        (_at[bone + 2], _turn[bone + 2]) = (ankle, foot);
    }

    /// <summary>The turn that takes a resting bone to its new direction without twisting the knee sideways.</summary>
    private static Quaternion Aim(Vector3 from, Vector3 to, Vector3 across)
    {
        return Basis(to, across) * Quaternion.Inverse(Basis(from, Vector3.UnitX));

        static Quaternion Basis(Vector3 direction, Vector3 side)
        {
            direction = Vector3.Normalize(direction);
            side = Vector3.Normalize(side - (direction * Vector3.Dot(side, direction)));
            var up = Vector3.Cross(direction, side);
            return Quaternion.CreateFromRotationMatrix(
                new Matrix4x4(side.X, side.Y, side.Z, 0, up.X, up.Y, up.Z, 0, direction.X, direction.Y, direction.Z, 0, 0, 0, 0, 1));
        }
    }

    private void Follow(int bone, Quaternion local)
    {
        var parent = _bones[bone].Parent;
        _at[bone] = _at[parent] + Vector3.Transform(_bones[bone].Rest - _bones[parent].Rest, _turn[parent]);
        _turn[bone] = _turn[parent] * local;
    }

    private void Place(int bone)
    {
        var transform = _model!.Bones[bone];
        var parent = _bones[bone].Parent;
        if (parent < 0)
        {
            (transform.LocalPosition, transform.LocalRotation) = (_at[bone], _turn[bone]);
            return;
        }

        var back = Quaternion.Conjugate(_turn[parent]);
        transform.LocalPosition = Vector3.Transform(_at[bone] - _at[parent], back);
        transform.LocalRotation = back * _turn[bone];
    }

    private readonly record struct Stride(
        float Going, float Run, float Duty, float Travel, float Wave, float Alive, float Fall, float Breath, bool Moves, float Seconds);

    private struct Foot
    {
        /// <summary>Of the ball of the foot, in the world; its height does not count.</summary>
        public Vector3 At;

        /// <summary>Height of the ground below it, in the world.</summary>
        public float Ground;
        public float Slope;
        public float Lift;
        public float Curl;

        /// <summary>The share of its way through the air, or -1 while it stands.</summary>
        public float Air;
    }

    /// <summary>Runs after something and swings past it.</summary>
    private struct Spring
    {
        public float Place;
        public float Speed;

        /// <summary>What it hangs on moved away below it.</summary>
        public void Shift(float by, float limit) => Place = Math.Clamp(Place + by, -limit, limit);

        /// <param name="goal">Where it comes to rest.</param>
        /// <param name="beat">Radians a second.</param>
        /// <param name="calm">1 stops without swinging past.</param>
        /// <param name="seconds">Of the frame.</param>
        public void Follow(float goal, float beat, float calm, float seconds)
        {
            // Long frames in short steps: a spring must not blow up.
            for (var left = MathF.Min(seconds, 0.2f); left > 0; left -= 0.02f)
            {
                var step = MathF.Min(left, 0.02f);
                Speed += (((goal - Place) * beat * beat) - (2 * calm * beat * Speed)) * step;
                Place += Speed * step;
            }
        }
    }
}
