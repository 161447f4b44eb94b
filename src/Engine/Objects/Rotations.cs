/*
 * Converts between Euler angles and quaternions, and builds, measures and limits turns. It keeps
 * no state. Angles go in and out as degrees and are radians only inside the calculations.
 * RotateTowards relies on Angle for its share of the turn, and FromTo on AxisAngle for opposite
 * directions.
 */
using System.Numerics;

namespace Engine;

/// <summary>Rotations as the game counts them: degrees, applied roll (z), then pitch (x), then yaw (y), read back in [0, 360).</summary>
public static class Rotations
{
    public const float DegreesToRadians = MathF.PI / 180;
    public const float RadiansToDegrees = 180 / MathF.PI;

    public static Quaternion FromEuler(Vector3 degrees) => Quaternion.CreateFromYawPitchRoll(
        degrees.Y * DegreesToRadians, degrees.X * DegreesToRadians, degrees.Z * DegreesToRadians);

    public static Quaternion FromEuler(float pitch, float yaw, float roll) => FromEuler(new Vector3(pitch, yaw, roll));

    public static Vector3 ToEuler(Quaternion rotation)
    {
        var (x, y, z, w) = (rotation.X, rotation.Y, rotation.Z, rotation.W);
        var sinPitch = 2 * ((w * x) - (y * z));
        float pitch, yaw, roll;
        // Within about 0.26 degrees of vertical the pitch snaps to 90 or -90, which also keeps a
        // sine rounded above 1 away from Asin, where it would give NaN.
        if (MathF.Abs(sinPitch) > 0.99999f)
        {
            // Looking straight up or down, yaw and roll turn around the same axis: all of it counts as yaw.
            pitch = MathF.CopySign(MathF.PI / 2, sinPitch);
            yaw = MathF.Atan2(-2 * ((x * z) - (w * y)), 1 - (2 * ((y * y) + (z * z))));
            roll = 0;
        }
        else
        {
            pitch = MathF.Asin(sinPitch);
            yaw = MathF.Atan2(2 * ((w * y) + (x * z)), 1 - (2 * ((x * x) + (y * y))));
            roll = MathF.Atan2(2 * ((w * z) + (x * y)), 1 - (2 * ((x * x) + (z * z))));
        }

        return new Vector3(Positive(pitch), Positive(yaw), Positive(roll));

        static float Positive(float radians)
        {
            var degrees = radians * RadiansToDegrees;
            // A pitch of -30 reads back as 330. A tiny negative such as -0.000001 rounds to 360
            // when shifted, so the next line turns it into 0.
            if (degrees < 0) degrees += 360;
            return degrees >= 360 ? 0 : degrees;
        }
    }

    /// <summary>The rotation whose z axis points along the direction; without a direction, no rotation.</summary>
    public static Quaternion Look(Vector3 direction, Vector3 up)
    {
        if (direction.LengthSquared() < 1e-12f) return Quaternion.Identity;
        var forward = Vector3.Normalize(direction);
        var right = Vector3.Cross(up, forward);
        // With up parallel to the direction the cross product vanishes, so another up is chosen.
        // Looking straight up or down, this one makes right +X in both cases.
        if (right.LengthSquared() < 1e-10f) right = Vector3.Cross(MathF.Abs(forward.Y) > 0.9f ? -Vector3.UnitZ * forward.Y : Vector3.UnitY, forward);
        right = Vector3.Normalize(right);
        var top = Vector3.Cross(forward, right);
        // The rows are where the x, y and z axes end up.
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0, top.X, top.Y, top.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1)));
    }

    public static Quaternion Look(Vector3 direction) => Look(direction, Vector3.UnitY);

    public static Quaternion AxisAngle(Vector3 axis, float degrees) =>
        Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), degrees * DegreesToRadians);

    /// <summary>The shortest turn from one direction to another.</summary>
    public static Quaternion FromTo(Vector3 from, Vector3 to)
    {
        (from, to) = (Vector3.Normalize(from), Vector3.Normalize(to));
        var dot = Vector3.Dot(from, to);
        if (dot > 0.999999f) return Quaternion.Identity;
        if (dot < -0.999999f)
        {
            // Opposite directions leave no axis in their cross product, so any perpendicular one
            // serves; Y steps in when from lies along X.
            var axis = Vector3.Cross(Vector3.UnitX, from);
            if (axis.LengthSquared() < 1e-6f) axis = Vector3.Cross(Vector3.UnitY, from);
            return AxisAngle(axis, 180);
        }

        // Normalizing this halves the angle: at 90 degrees both the axis part and w are 1, and
        // become 0.707.
        return Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + dot));
    }

    /// <summary>The angle between two rotations, in degrees from 0 to 180.</summary>
    public static float Angle(Quaternion a, Quaternion b)
    {
        var turn = Quaternion.Conjugate(a) * b;
        // A quaternion and its negative are the same rotation, so the sign of w is dropped to keep
        // the result within 180.
        return 2 * MathF.Atan2(new Vector3(turn.X, turn.Y, turn.Z).Length(), MathF.Abs(turn.W)) * RadiansToDegrees;
    }

    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float mostDegrees)
    {
        var angle = Angle(from, to);
        // With 90 degrees to go and 30 allowed, this goes a third of the way. The zero test
        // prevents a division by zero when mostDegrees is negative.
        return angle <= mostDegrees || angle == 0 ? to : Quaternion.Slerp(from, to, mostDegrees / angle);
    }
}
