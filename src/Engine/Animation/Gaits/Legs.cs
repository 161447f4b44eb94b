using System.Numerics;
using static Engine.Pose;

namespace Engine;

/// <summary>The limbs that carry an animal: where each foot stands, when it steps, and how its leg bends to reach it.</summary>
internal sealed class Legs(Gait gait, RigBody body, Pose pose, float length)
{
    private readonly Foot[] _feet = new Foot[body.Limbs.Length * 2];
    private int _restingStep;

    public int Pairs { get; } = body.Limbs.Count(limb => limb.Walks);

    /// <summary>How much higher than the animal's own place the ground under its feet is.</summary>
    public float Stand { get; private set; }

    private Transform Transform => gait.Transform;

    /// <summary>All feet stand where they belong.</summary>
    public void Plant()
    {
        (_restingStep, Stand) = (-1, 0);
        for (var foot = 0; foot < _feet.Length; foot++)
        {
            var rest = pose.Bones[BoneOf(foot) + 3].Rest;
            _feet[foot] = new Foot { At = Transform.TransformPoint(rest), Ground = Transform.Position.Y + gait.GroundAt(rest), Air = -1 };
        }
    }

    /// <param name="stride">Of this frame.</param>
    /// <param name="sprawl">1 for an animal that is too wide to fall on its side.</param>
    public void Move(in Stride stride, float sprawl)
    {
        var stands = 0f;
        for (var foot = 0; foot < _feet.Length; foot++)
        {
            if (!body.Limbs[foot / 2].Walks) continue;
            // Whoever has a middle pair of legs sets it down between the others.
            var delay = body.Limbs[foot / 2].IsFront ? float.Lerp(0.25f, 0.54f, stride.Run) : foot / 2 * 0.5f;
            var phase = stride.Phase + (foot % 2 * 0.5f) + delay;
            phase -= MathF.Floor(phase);
            Step(foot, phase, stride);
            Bend(foot, phase, stride, sprawl);
            stands += (_feet[foot].Ground - Transform.Position.Y) / (Pairs * 2);
        }

        Stand += (Math.Clamp(stands, -0.3f * length, 0.2f * length) - Stand) * MathF.Min(1, stride.Seconds * 7);
    }

    private int BoneOf(int foot) => body.Limbs[foot / 2].First + (foot % 2 * 4);

    /// <summary>
    /// A foot stays where it came down until its turn comes. While the animal stands, a foot that was left too far away takes a small step
    /// of its own, one after the other.
    /// </summary>
    private void Step(int number, float phase, in Stride stride)
    {
        const float restingStep = 0.3f;
        ref var foot = ref _feet[number];
        var home = pose.Bones[BoneOf(number) + 3].Rest;
        home.X *= float.Lerp(1, 0.62f, stride.Run * (Pairs > 1 ? 0.5f : 1) * stride.Going);
        if (stride.Contact > 0)
        {
            if (_restingStep == number) _restingStep = -1;
            if (phase >= stride.Duty)
            {
                // It comes down where the body will be above it in the middle of its time on the ground.
                var turned = Vector3.Transform(home, Yaw(Math.Clamp(stride.Turning * stride.Contact / 2, -0.6f, 0.6f)));
                var ahead = new Vector3(stride.Flow.X, 0, stride.Flow.Y) * stride.Contact / 2;
                Fly(ref foot, (phase - stride.Duty) / (1 - stride.Duty), turned + ahead);
            }
            else if (foot.Air >= 0)
            {
                foot.Air = -1;
                if (stride.Going > 0.3f && stride.Alive > 0.9f) gait.Footfalls.Add(foot.At with { Y = foot.Ground });
            }
        }
        else if (foot.Air >= 0)
        {
            Fly(ref foot, foot.Air + (stride.Seconds / (restingStep * MathF.Sqrt(MathF.Max(length, 0.5f)))), home);
            if (foot.Air >= 1) foot.Air = -1;
            if (foot.Air < 0 && _restingStep == number) _restingStep = -1;
        }
        else if (_restingStep < 0 && stride.Alive > 0.99f)
        {
            var off = Transform.InverseTransformPoint(foot.At) - home;
            if ((off.X * off.X) + (off.Z * off.Z) > 0.05f * length * length) (_restingStep, foot.Air) = (number, 0);
        }
    }

    private void Bend(int number, float phase, in Stride stride, float sprawl)
    {
        ref var foot = ref _feet[number];
        var (bone, air, isFlying) = (BoneOf(number), MathF.Max(foot.Air, 0), foot.Air >= 0);
        var high = body.Manner.Lift * float.Lerp(0.55f, 1.25f, stride.Run) * MathF.Max(stride.Going, 0.3f);
        var lift = isFlying ? MathF.Sin(MathF.PI * MathF.Pow(air, 0.8f)) * high : 0;
        var curl = isFlying
            ? (0.55f * (1 - air)) + (MathF.Sin(air * MathF.PI) * 0.75f)
            : stride.Contact > 0 ? Ease(((phase / stride.Duty) - 0.62f) / 0.38f) * 0.55f : 0;
        foot.Lift += (lift - foot.Lift) * MathF.Min(1, stride.Seconds * 30);
        foot.Curl += ((curl * stride.Going) - foot.Curl) * MathF.Min(1, stride.Seconds * 30);
        var rest = pose.Bones[bone + 3].Rest;
        var ball = Transform.InverseTransformPoint(foot.At);
        ball.Y = rest.Y + foot.Lift + ((foot.Ground - Transform.Position.Y) * stride.Alive);

        // A fallen animal's legs lie with it, half drawn up, or slide out from under it.
        var drawnUp = new Vector3(0, length * 0.16f, length * (0.25f - (0.4f * (number % 2))));
        var limp = pose.At[0] + Vector3.Transform(rest - pose.Bones[0].Rest + drawnUp, pose.Turn[0]);
        limp = Vector3.Lerp(limp, rest + new Vector3(MathF.CopySign(length * 0.45f, rest.X), 0, drawnUp.Z), sprawl);
        ball = Vector3.Lerp(ball, limp with { Y = MathF.Max(limp.Y, rest.Y) }, stride.Fall);
        var wanted = ball;
        pose.Reach(bone, ref ball, Quaternion.Slerp(Pitch(-foot.Curl), pose.Turn[0], stride.Fall));
        // What the leg can't reach is dragged along.
        if (!isFlying && stride.Fall <= 0 && Vector3.DistanceSquared(wanted, ball) > 1e-4f) foot.At = Transform.TransformPoint(ball);
        var slope = isFlying ? -foot.Lift * 0.5f : foot.Slope;
        (pose.At[bone + 3], pose.Turn[bone + 3]) = (ball, Quaternion.Slerp(Pitch(slope), pose.Turn[0], stride.Fall));
    }

    /// <summary>Moves a foot on towards its goal, so that it is there when its time in the air ends.</summary>
    private void Fly(ref Foot foot, float air, Vector3 goal)
    {
        var before = Ease(foot.Air);
        var share = before < 1 ? Math.Clamp((Ease(air) - before) / (1 - before), 0, 1) : 1;
        var ground = gait.GroundAt(goal);
        foot.At = Vector3.Lerp(foot.At, Transform.TransformPoint(goal), share);
        foot.Ground = float.Lerp(foot.Ground, Transform.Position.Y + ground, share);
        if (air > 0.75f) foot.Slope = MathF.Atan2(gait.GroundAt(goal + new Vector3(0, 0, 0.3f)) - ground, 0.3f);
        foot.Air = air;
    }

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
}
