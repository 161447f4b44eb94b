using System.Numerics;

namespace Engine;

/// <summary>
/// Vector arithmetic that stays finite for degenerate input. Use it in place of the runtime's own normalise, which answers NaN
/// for the zero vector. Axes: x right, y up, z forward; angles in degrees.
/// </summary>
public static class Vectors
{
    /// <summary>A vector of this length or less has no direction.</summary>
    public const float MinLength = 1e-5f;

    /// <summary>Two points whose squared distance is below this are the same point.</summary>
    public const float SamePointSquared = 9.9999994e-11f;

    public const float DegreesPerRadian = 180f / MathF.PI;
    public const float RadiansPerDegree = MathF.PI / 180f;

    public static Vector3 Normalize(Vector3 value)
    {
        var length = value.Length();
        return length > MinLength ? value / length : Vector3.Zero;
    }

    public static Vector2 Normalize(Vector2 value)
    {
        var length = value.Length();
        return length > MinLength ? value / length : Vector2.Zero;
    }

    public static bool AreSame(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < SamePointSquared;

    public static bool IsFinite(Vector3 value) => float.IsFinite(value.X) && float.IsFinite(value.Y) && float.IsFinite(value.Z);

    public static bool IsFinite(Vector2 value) => float.IsFinite(value.X) && float.IsFinite(value.Y);

    /// <summary>The angle between two directions, 0 to 180; 0 when one of them has no length to speak of.</summary>
    public static float Angle(Vector3 from, Vector3 to)
    {
        var lengths = MathF.Sqrt(from.LengthSquared() * to.LengthSquared());
        if (lengths < 1e-15f) return 0f;

        return MathF.Acos(Math.Clamp(Vector3.Dot(from, to) / lengths, -1f, 1f)) * DegreesPerRadian;
    }

    /// <summary>Brings an angle into -180 to 180, whatever number of turns it holds.</summary>
    public static float WrapAngle(float degrees)
    {
        degrees %= 360f;
        return degrees > 180f ? degrees - 360f : degrees < -180f ? degrees + 360f : degrees;
    }

    public static Vector3 MoveTowards(Vector3 current, Vector3 target, float maxDistance)
    {
        var way = target - current;
        var length = way.Length();
        return length <= maxDistance || length == 0f ? target : current + way / length * maxDistance;
    }

    /// <summary>
    /// Turns one direction into another along the arc between them, the length changing evenly; the share is clamped to 0 to 1.
    /// Opposite directions have no one arc: the turn then goes about an axis at a right angle to them.
    /// </summary>
    public static Vector3 Slerp(Vector3 from, Vector3 to, float share) => SlerpUnclamped(from, to, Math.Clamp(share, 0f, 1f));

    /// <summary>As <see cref="Slerp"/>, but a share outside 0 to 1 goes on along the same arc.</summary>
    public static Vector3 SlerpUnclamped(Vector3 from, Vector3 to, float share)
    {
        var fromLength = from.Length();
        var toLength = to.Length();
        if (fromLength <= MinLength || toLength <= MinLength) return Vector3.Lerp(from, to, share);

        var a = from / fromLength;
        var b = to / toLength;
        var length = fromLength + (toLength - fromLength) * share;
        var cosine = Math.Clamp(Vector3.Dot(a, b), -1f, 1f);
        if (cosine > 0.99999f) return Normalize(Vector3.Lerp(a, b, share)) * length;

        var axis = cosine < -0.99999f ? AnyPerpendicular(a) : Vector3.Normalize(Vector3.Cross(a, b));
        return Vector3.Transform(a, Quaternion.CreateFromAxisAngle(axis, MathF.Acos(cosine) * share)) * length;
    }

    public static float HorizontalDistanceSquared(Vector3 a, Vector3 b)
    {
        var x = a.X - b.X;
        var z = a.Z - b.Z;
        return x * x + z * z;
    }

    public static Vector3 AnyPerpendicular(Vector3 direction)
    {
        var other = MathF.Abs(direction.Y) < 0.9f * direction.Length() ? Vector3.UnitY : Vector3.UnitX;
        return Normalize(Vector3.Cross(other, direction));
    }
}
