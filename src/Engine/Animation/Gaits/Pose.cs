using System.Numerics;

namespace Engine;

/// <summary>Where each bone of an animal is and how it is turned, in the animal's own space. Parents are posed first.</summary>
internal sealed class Pose(RigBone[] bones)
{
    public RigBone[] Bones => bones;

    public Vector3[] At { get; } = new Vector3[bones.Length];

    public Quaternion[] Turn { get; } = new Quaternion[bones.Length];

    public static Quaternion Yaw(float angle) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle);

    /// <summary>Positive lifts the nose.</summary>
    public static Quaternion Pitch(float angle) => Quaternion.CreateFromAxisAngle(Vector3.UnitX, -angle);

    public static Quaternion Roll(float angle) => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle);

    public static float Ease(float value)
    {
        value = Math.Clamp(value, 0, 1);
        return value * value * (3 - (2 * value));
    }

    /// <summary>As the animal was grown.</summary>
    public void Rest()
    {
        for (var bone = 0; bone < bones.Length; bone++) (At[bone], Turn[bone]) = (bones[bone].Rest, Quaternion.Identity);
    }

    /// <summary>A bone goes with its parent, and turns further by itself.</summary>
    public void Follow(int bone, Quaternion local)
    {
        var parent = bones[bone].Parent;
        At[bone] = At[parent] + Vector3.Transform(bones[bone].Rest - bones[parent].Rest, Turn[parent]);
        Turn[bone] = Turn[parent] * local;
    }

    public void Show(Transform[] transforms)
    {
        (transforms[0].LocalPosition, transforms[0].LocalRotation) = (At[0], Turn[0]);
        for (var bone = 1; bone < bones.Length; bone++)
        {
            var parent = bones[bone].Parent;
            var back = Quaternion.Conjugate(Turn[parent]);
            transforms[bone].LocalPosition = Vector3.Transform(At[bone] - At[parent], back);
            transforms[bone].LocalRotation = back * Turn[bone];
        }
    }

    /// <summary>Bends hip and knee so that the ankle stands over the ball of the foot, as far as the leg reaches.</summary>
    public void Reach(int bone, ref Vector3 ball, Quaternion foot)
    {
        var parent = Bones[bone].Parent;
        var hip = At[parent] + Vector3.Transform(Bones[bone].Rest - Bones[parent].Rest, Turn[parent]);
        var (hipRest, kneeRest, ankleRest, ballRest) = (Bones[bone].Rest, Bones[bone + 1].Rest, Bones[bone + 2].Rest, Bones[bone + 3].Rest);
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
        bend = Vector3.Transform(bend - (restLine * Vector3.Dot(bend, restLine)), Turn[0]);
        bend = Vector3.Normalize(bend - (line * Vector3.Dot(bend, line)));
        var along = Math.Clamp(((upper * upper) - (lower * lower) + (far * far)) / (2 * far), -upper, upper);
        var knee = hip + (line * along) + (bend * MathF.Sqrt(MathF.Max(0, (upper * upper) - (along * along))));
        var across = Vector3.Transform(Vector3.UnitX, Turn[0]);
        (At[bone], Turn[bone]) = (hip, Aim(kneeRest - hipRest, knee - hip, across));
        (At[bone + 1], Turn[bone + 1]) = (knee, Aim(ankleRest - kneeRest, ankle - knee, across));
        (At[bone + 2], Turn[bone + 2]) = (ankle, foot);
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
}
