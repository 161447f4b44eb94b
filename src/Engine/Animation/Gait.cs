using System.Numerics;

namespace Engine;

/// <summary>
/// Walks a grown animal: move its object, and this plants the feet on the ground, solves the legs and lets trunk, tail and neck
/// follow. What happens to the animal are numbers from 0 to 1 that run out by themselves.
/// </summary>
public sealed class Gait : Component
{
    private ModelInstance? _model;
    private RigBody _body = null!;
    private RigBone[] _bones = [];
    private Vector3[] _at = [];
    private Quaternion[] _turn = [];
    private float[] _lastPhase = [];
    private Vector3 _lastPosition;
    private float _lastHeading;
    private int _walkingPairs;
    private float _leg;
    private float _time;
    private float _tilt;
    private float _bank;
    private float _pace;
    private float _turning;
    private float _phase;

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

    /// <summary>0 alive; grows to 1 while the animal falls.</summary>
    [NotAuthored]
    public float Death;

    /// <summary>Where feet came down in this frame, for dust and sounds.</summary>
    public List<Vector3> Footfalls { get; } = [];

    /// <summary>Metres a second along the ground.</summary>
    public float Pace => _pace;

    protected override void OnStarted()
    {
        _model = GetComponent<ModelInstance>();
        if (_model?.Model?.Rig is not { Body: { } body } rig) return;
        (_body, _bones) = (body, rig.Bones);
        _at = new Vector3[_bones.Length];
        _turn = new Quaternion[_bones.Length];
        _lastPhase = new float[body.Limbs.Length * 2];
        _walkingPairs = body.Limbs.Count(limb => limb.Walks);
        _leg = _bones[0].Rest.Y * 0.92f;
        // Two animals of a kind don't breathe together.
        _time = InstanceId % 64 * 3.7f;
        _phase = InstanceId % 16 / 16f;
        (_lastPosition, _lastHeading) = (Transform.Position, Heading());
    }

    protected override void OnLateUpdate()
    {
        if (_bones.Length == 0 || Clock.DeltaTime <= 0) return;
        var seconds = Clock.DeltaTime;
        Recoil = Fade(Recoil, seconds * 6);
        Bite = Fade(Bite, seconds * 2.2f);
        Flinch = Fade(Flinch, seconds * 3);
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

    /// <summary>Speed and turning follow from how the object moved.</summary>
    private void Measure(float seconds)
    {
        var (position, heading) = (Transform.Position, Heading());
        var moved = position - _lastPosition;
        // A jump to another place is no run.
        var speed = moved.Length() > 4 ? 0 : Vector3.Dot(moved, Transform.Forward) / seconds;
        var turn = heading - _lastHeading;
        turn -= MathF.Tau * MathF.Round(turn / MathF.Tau);
        (_lastPosition, _lastHeading) = (position, heading);
        _pace += (speed - _pace) * MathF.Min(1, seconds * 8);
        _turning += ((turn / seconds) - _turning) * MathF.Min(1, seconds * 8);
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
        var (alive, fall, pace) = (1 - Ease(Death), Ease(Death * 1.15f), MathF.Abs(_pace));
        var going = Ease(pace / (manner.Walk * 0.7f));
        var run = Ease((pace - manner.Walk) / (manner.Run - manner.Walk));
        // The share of a stride that a foot stays on the ground, and how far it travels there.
        var duty = float.Lerp(0.64f, _walkingPairs > 1 ? 0.44f : 0.37f, run);
        var travel = _leg * float.Lerp(0.62f, 1.02f, run) * Math.Clamp(pace / manner.Walk, 0, 1);
        if (travel > 0.01f) _phase += seconds * _pace * duty / travel;
        var stride = new Stride(going, run, duty, travel, _phase * MathF.Tau, alive, fall, MathF.Sin(_time * MathF.Tau * manner.Breath * (1 + run)));
        MoveHips(stride, seconds);
        MoveSpine(stride);
        Footfalls.Clear();
        for (var limb = 0; limb < _body.Limbs.Length; limb++)
        {
            for (var side = 0; side < 2; side++)
            {
                if (_body.Limbs[limb].Walks) Walk(limb, side, stride);
                else Swing(limb, side, stride);
            }
        }
    }

    /// <summary>The trunk bobs twice a stride, rolls and yaws once, leans into turns and lies along the slope.</summary>
    private void MoveHips(in Stride stride, float seconds)
    {
        var reach = _body.Length * 0.22f;
        var slope = Ground is null ? 0 : MathF.Atan2(GroundAt(new Vector3(0, 0, reach)) - GroundAt(new Vector3(0, 0, -reach)), 2 * reach);
        _tilt += (slope - _tilt) * MathF.Min(1, seconds * 6);
        _bank += (Math.Clamp(-_turning * _pace * 0.035f, -0.30f, 0.30f) - _bank) * MathF.Min(1, seconds * 5);
        var (wave, going, run, fall) = (stride.Wave, stride.Going, stride.Run, stride.Fall);
        var bob = (-MathF.Cos((wave * 2) + 0.6f) * _body.Manner.Bounce * going * float.Lerp(0.45f, 1, run)) - (_leg * float.Lerp(0.02f, 0.07f, run) * going);
        var at = _bones[0].Rest + new Vector3(
            MathF.Sin(wave) * 0.045f * _leg * going * (1 - (run * 0.6f)), bob + (stride.Breath * 0.008f * _leg), -Recoil * 0.10f * _leg);
        at.Y = float.Lerp(at.Y, (_body.HalfWidth * 0.85f) + GroundAt(default), fall);
        _at[0] = at;
        var nose = (_tilt * 0.8f * stride.Alive) + (Recoil * 0.05f) - (0.03f * run) + (MathF.Sin(wave * 2) * 0.02f * going);
        _turn[0] = Roll((MathF.Sin(wave) * 0.045f * going) + _bank + (fall * 1.38f)) * Pitch(nose) * Yaw(MathF.Sin(wave) * 0.07f * going);
    }

    private void MoveSpine(in Stride stride)
    {
        var (wave, going, run, fall) = (stride.Wave, stride.Going, stride.Run, stride.Fall);
        var necks = _body.Spans - _body.Chest + 1;
        var look = Math.Clamp(AimYaw, -1.1f, 1.1f) * 0.75f * stride.Alive;
        var nod = Math.Clamp(AimPitch, -0.5f, 0.5f) * 0.5f * stride.Alive;
        var lunge = MathF.Sin(MathF.Min(1, Bite * 1.4f) * MathF.PI) * 0.45f;
        for (var span = _body.Hip; span < _body.Spans; span++)
        {
            var isNeck = span >= _body.Chest;
            var yaw = isNeck
                ? ((look - (MathF.Sin(wave) * 0.05f * going)) / necks) + (MathF.Sin((_time * 0.7f) + (span * 0.5f)) * 0.014f)
                : (-MathF.Sin(wave) * 0.05f * going) + (_turning * 0.05f);
            var pitch = isNeck
                ? ((nod - (_tilt * 0.5f * stride.Alive) - lunge - (0.10f * run * (necks > 4 ? 1 : 0.2f))) / necks)
                    - (MathF.Sin((wave * 2) + 0.5f) * 0.018f * going) + (stride.Breath * 0.010f)
                : 0;
            Follow(_body.BoneOf(span), Yaw(yaw) * Pitch(pitch - (fall * 0.10f)));
        }

        for (var span = _body.Hip - 1; span >= 0; span--)
        {
            var out_ = _body.Hip - span;
            var lash = (MathF.Sin(wave - (out_ * 0.75f)) * _body.Manner.Sway * 0.16f * going)
                + (MathF.Sin((_time * 1.3f) - (out_ * 0.7f)) * _body.Manner.Sway * 0.07f * (1 - run));
            var lift = -float.Lerp(0.015f, -0.025f, run) + (MathF.Sin((wave * 2) - (out_ * 0.5f)) * 0.03f * going) + (stride.Breath * 0.006f) + (fall * 0.05f);
            Follow(_body.BoneOf(span), Yaw(lash + (_turning * 0.07f)) * Pitch(lift));
        }

        var tip = Roll(MathF.Sin(_time * 0.9f) * 0.03f * stride.Alive);
        Follow(_body.Head, Yaw(look * 0.25f) * Pitch((nod * 0.5f) + (MathF.Sin(wave * 2) * 0.02f * going) + (lunge * 0.5f) - (Flinch * 0.2f)) * tip);
        var gape = (_body.Manner.Gape * (1 + (0.25f * stride.Breath))) + (run * 0.06f) + (MathF.Sin(Bite * MathF.PI) * 0.55f) + (Recoil * 0.06f) + (Flinch * 0.3f) + (fall * 0.22f);
        Follow(_body.Jaw, Pitch(-MathF.Min(gape, 0.68f)));
        Follow(_body.Mount, Pitch(Recoil * 0.03f));
    }

    /// <summary>Limbs that carry nothing.</summary>
    private void Swing(int limb, int side, in Stride stride)
    {
        var bone = _body.Limbs[limb].First + (side * 4);
        var swing = (MathF.Sin(stride.Wave + (side * MathF.PI)) * 0.22f * stride.Going) + (MathF.Sin((_time * 1.1f) + side) * 0.05f);
        Follow(bone, Pitch((-swing * 0.6f) + (stride.Run * 0.25f)));
        Follow(bone + 1, Pitch((0.25f * stride.Run) + (swing * 0.4f)));
        Follow(bone + 2, Pitch(-0.15f - (swing * 0.3f)));
        Follow(bone + 3, Pitch(-0.1f + (MathF.Sin((_time * 2.1f) + (side * 2)) * 0.08f)));
    }

    private void Walk(int index, int side, in Stride stride)
    {
        var limb = _body.Limbs[index];
        var bone = limb.First + (side * 4);
        var phase = _phase + (side * 0.5f) + (limb.IsFront ? float.Lerp(0.25f, 0.54f, stride.Run) : 0);
        phase -= MathF.Floor(phase);
        var (reach, lift, curl) = FootAt(phase, stride.Duty);

        var rest = _bones[bone + 3].Rest;
        var ball = rest;
        ball.X *= float.Lerp(1, 0.62f, stride.Run * (_walkingPairs > 1 ? 0.5f : 1) * stride.Going);
        ball.Z += (reach + (limb.IsFront ? -0.04f : 0.06f)) * stride.Travel;
        lift *= _body.Manner.Lift * float.Lerp(0.55f, 1.25f, stride.Run) * stride.Going;
        ball.Y += lift + (GroundAt(ball) * stride.Alive);
        ref var last = ref _lastPhase[(index * 2) + side];
        if (stride.Going > 0.3f && phase < stride.Duty && last >= stride.Duty && stride.Alive > 0.9f)
            Footfalls.Add(Transform.TransformPoint(ball with { Y = ball.Y - rest.Y }));
        last = phase;

        // A fallen animal's legs lie with it, half drawn up.
        var limp = _at[0] + Vector3.Transform(rest - _bones[0].Rest + new Vector3(0, _leg * 0.22f, _leg * (0.25f - (0.3f * side))), _turn[0]);
        ball = Vector3.Lerp(ball, limp, stride.Fall);
        var foot = Quaternion.Slerp(Pitch(-curl * stride.Going), _turn[0], stride.Fall);
        SolveLeg(bone, ref ball, foot);
        var slope = phase < stride.Duty ? MathF.Atan2(GroundAt(ball + new Vector3(0, 0, 0.3f)) - GroundAt(ball), 0.3f) : -lift * 0.5f;
        (_at[bone + 3], _turn[bone + 3]) = (ball, Quaternion.Slerp(Pitch(slope), _turn[0], stride.Fall));
    }

    /// <summary>Place along the stride from 0.5 to -0.5, lift from 0 to 1, and how far the foot is curled.</summary>
    private static (float Reach, float Lift, float Curl) FootAt(float phase, float duty)
    {
        if (phase < duty)
        {
            var standing = phase / duty;
            return (0.5f - standing, 0, Ease((standing - 0.62f) / 0.38f) * 0.55f);
        }

        var flying = (phase - duty) / (1 - duty);
        return (Ease(flying) - 0.5f, MathF.Sin(MathF.PI * MathF.Pow(flying, 0.8f)), (0.55f * (1 - flying)) + (MathF.Sin(flying * MathF.PI) * 0.75f));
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

    private readonly record struct Stride(float Going, float Run, float Duty, float Travel, float Wave, float Alive, float Fall, float Breath);
}
