using System.Numerics;

namespace Engine;

/// <summary>
/// Rotations in degrees, as scenes and match data state them: Euler angles are (pitch, yaw, roll) and turn by roll first, then
/// pitch, then yaw. Use it wherever a rotation is built from angles or directions.
/// </summary>
public static class Rotations
{
    public static Quaternion FromEuler(Vector3 degrees) => FromEuler(degrees.X, degrees.Y, degrees.Z);

    public static Quaternion FromEuler(float pitch, float yaw, float roll) => Quaternion.CreateFromYawPitchRoll(
        yaw * Vectors.RadiansPerDegree, pitch * Vectors.RadiansPerDegree, roll * Vectors.RadiansPerDegree);

    /// <summary>Turns about the vertical axis.</summary>
    public static Quaternion Yaw(float degrees) => About(Vector3.UnitY, degrees);

    /// <summary>Turns about the sideways axis; a positive angle looks down.</summary>
    public static Quaternion Pitch(float degrees) => About(Vector3.UnitX, degrees);

    public static Quaternion About(Vector3 axis, float degrees)
    {
        axis = Vectors.Normalize(axis);
        return axis == Vector3.Zero ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(axis, degrees * Vectors.RadiansPerDegree);
    }

    /// <summary>(pitch, yaw, roll), each from 0 up to 360.</summary>
    public static Vector3 ToEuler(Quaternion rotation)
    {
        var q = Quaternion.Normalize(rotation);
        var sinPitch = 2f * (q.W * q.X - q.Y * q.Z);
        float pitch, yaw, roll;
        if (MathF.Abs(sinPitch) > 0.99999f)
        {
            pitch = MathF.CopySign(MathF.PI / 2f, sinPitch);
            yaw = MathF.Atan2(2f * (q.W * q.Y - q.X * q.Z), 1f - 2f * (q.Y * q.Y + q.Z * q.Z));
            roll = 0f;
        }
        else
        {
            pitch = MathF.Asin(sinPitch);
            yaw = MathF.Atan2(2f * (q.W * q.Y + q.X * q.Z), 1f - 2f * (q.X * q.X + q.Y * q.Y));
            roll = MathF.Atan2(2f * (q.W * q.Z + q.X * q.Y), 1f - 2f * (q.X * q.X + q.Z * q.Z));
        }

        return new Vector3(Positive(pitch), Positive(yaw), Positive(roll));
    }

    /// <summary>
    /// The rotation whose forward axis lies along the direction and whose up axis is as near to the given one as it can be. The
    /// identity for a direction without length.
    /// </summary>
    public static Quaternion Look(Vector3 direction, Vector3 up)
    {
        var forward = Vectors.Normalize(direction);
        if (forward == Vector3.Zero) return Quaternion.Identity;

        var right = Vectors.Normalize(Vector3.Cross(up, forward));
        if (right == Vector3.Zero) return Between(Vector3.UnitZ, forward);

        var top = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0f,
            top.X, top.Y, top.Z, 0f,
            forward.X, forward.Y, forward.Z, 0f,
            0f, 0f, 0f, 1f));
    }

    public static Quaternion Look(Vector3 direction) => Look(direction, Vector3.UnitY);

    /// <summary>The shortest turn that brings one direction onto the other.</summary>
    public static Quaternion Between(Vector3 from, Vector3 to)
    {
        var a = Vectors.Normalize(from);
        var b = Vectors.Normalize(to);
        if (a == Vector3.Zero || b == Vector3.Zero) return Quaternion.Identity;

        var cosine = Vector3.Dot(a, b);
        if (cosine < -0.999999f) return Quaternion.CreateFromAxisAngle(Vectors.AnyPerpendicular(a), MathF.PI);

        var axis = Vector3.Cross(a, b);
        return Quaternion.Normalize(new Quaternion(axis, 1f + cosine));
    }

    public static Vector3 Forward(Quaternion rotation) => Vector3.Transform(Vector3.UnitZ, rotation);

    /// <summary>The angle in degrees of the turn between two rotations, 0 to 180.</summary>
    public static float Angle(Quaternion a, Quaternion b)
    {
        var cosine = MathF.Min(MathF.Abs(Quaternion.Dot(a, b)), 1f);
        return cosine > 0.999999f ? 0f : MathF.Acos(cosine) * 2f * Vectors.DegreesPerRadian;
    }

    private static float Positive(float radians)
    {
        var degrees = radians * Vectors.DegreesPerRadian;
        if (degrees < 0f) degrees += 360f;

        return degrees >= 360f ? 0f : degrees;
    }
}
