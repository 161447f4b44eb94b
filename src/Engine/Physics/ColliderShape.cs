/*
 * Boxes, balls and capsules share one struct here, which answers nearest-point, ray and overlap
 * queries. The factory methods make sizes positive and turn the rotation into three axes; the
 * conversions between the shape's own space and the outer one rely on these being perpendicular
 * and of unit length. Box queries turn their input into the box's space, where the box lies around
 * the origin along the axes. Balls and capsules count as a point or a segment thickened by Radius.
 * Pair tests with segments and boxes go on to Distances.
 */
using System.Numerics;

namespace Engine.Physics;

/// <summary>
/// The switches in ColliderShape name Box and Sphere and send other values to the capsule's arm, so
/// a new kind is measured as a capsule until each switch gets an arm for it.
/// </summary>
public enum ShapeKind : byte
{
    Box,
    Sphere,
    Capsule,
}

/// <summary>
/// A solid shape at its place in a space: the world's for the parts of a map, the body's own for the colliders of a body. All
/// queries are answered here, so the same code serves both.
/// </summary>
public struct ColliderShape
{
    public ShapeKind Kind;
    /// <summary>
    /// Zero for a box; for a capsule, the thickness around the segment from End0 to End1.
    /// </summary>
    public float Radius;
    public Vector3 Center;

    /// <summary>The shape's own axes. A capsule stretches along Y.</summary>
    public Vector3 X, Y, Z;

    /// <summary>Of a box. A capsule keeps half the distance between the centres of its ends in Y.</summary>
    public Vector3 HalfExtents;

    /// <summary>
    /// A mirrored scale can make sizes negative. Abs keeps -HalfExtents below HalfExtents, as the
    /// clamps in the box queries need.
    /// </summary>
    public static ColliderShape Box(Vector3 center, Quaternion rotation, Vector3 halfExtents) =>
        At(ShapeKind.Box, center, rotation, Vector3.Abs(halfExtents), 0f);

    public static ColliderShape Sphere(Vector3 center, float radius) =>
        At(ShapeKind.Sphere, center, Quaternion.Identity, Vector3.Zero, MathF.Abs(radius));

    /// <summary>The height includes both round ends; a capsule lower than it is wide is a ball.</summary>
    public static ColliderShape Capsule(Vector3 center, Quaternion rotation, float radius, float height)
    {
        // Made positive before it is taken off the height. Radius 0.5 and height 2 leave 0.5 in
        // HalfExtents.Y; height 0.8 would leave -0.1, which Max lifts to 0, so both ends meet in a
        // ball.
        radius = MathF.Abs(radius);
        return At(ShapeKind.Capsule, center, rotation, new Vector3(0f, MathF.Max(0f, MathF.Abs(height) * 0.5f - radius), 0f), radius);
    }

    public readonly Vector3 End0 => Center - Y * HalfExtents.Y;

    public readonly Vector3 End1 => Center + Y * HalfExtents.Y;

    /// <summary>
    /// A turned box reaches along an outer axis by the sum of what its own axes add there. With
    /// half extents of 1 and a turn of 45 degrees about Y, that is 0.707 + 0.707 = 1.414 along X
    /// and Z.
    /// </summary>
    public readonly Bounds Bounds => Kind switch
    {
        ShapeKind.Box =>
            Bounds.Around(Center, Vector3.Abs(X) * HalfExtents.X + Vector3.Abs(Y) * HalfExtents.Y + Vector3.Abs(Z) * HalfExtents.Z),
        ShapeKind.Sphere => Bounds.Around(Center, new Vector3(Radius)),
        _ => Bounds.Of(End0, End1).Grow(Radius),
    };

    /// <summary>Distance from the centre to the farthest point of the shape.</summary>
    public readonly float Reach => Kind switch
    {
        ShapeKind.Box => HalfExtents.Length(),
        ShapeKind.Sphere => Radius,
        _ => Radius + HalfExtents.Y,
    };

    public readonly Vector3 ToLocal(Vector3 point) => DirectionToLocal(point - Center);

    /// <summary>
    /// Dot products undo the rotation only because the axes are perpendicular unit vectors; lengths
    /// stay the same, so radii and ray distances hold in both spaces.
    /// </summary>
    public readonly Vector3 DirectionToLocal(Vector3 direction) =>
        new(Vector3.Dot(direction, X), Vector3.Dot(direction, Y), Vector3.Dot(direction, Z));

    public readonly Vector3 ToOuter(Vector3 local) => Center + DirectionToOuter(local);

    public readonly Vector3 DirectionToOuter(Vector3 local) => X * local.X + Y * local.Y + Z * local.Z;

    /// <summary>The point of the shape nearest to the given one: that point itself when it lies inside.</summary>
    public readonly Vector3 ClosestPoint(Vector3 point)
    {
        if (Kind == ShapeKind.Box)
        {
            var local = ToLocal(point);
            var clamped = Vector3.Clamp(local, -HalfExtents, HalfExtents);
            // The given point is returned as it came, not turned there and back, so that a caller
            // can tell "inside" by comparing for equality, as BodyCollider.ClosestPoint does.
            return clamped == local ? point : ToOuter(clamped);
        }

        var core = Kind == ShapeKind.Sphere ? Center : Distances.OnSegment(End0, End1, point);
        var way = point - core;
        var length = way.Length();
        // A point right on the core has length 0 and leaves by the first branch, so the division
        // never sees it.
        return length <= Radius ? point : core + way * (Radius / length);
    }

    /// <summary>Where a ray enters the shape. A ray that starts inside does not hit it.</summary>
    public readonly bool Raycast(Vector3 origin, Vector3 direction, float maxDistance, out float distance, out Vector3 normal) =>
        Kind switch
        {
            ShapeKind.Box => RaycastBox(origin, direction, maxDistance, out distance, out normal),
            ShapeKind.Sphere => RaycastSphere(Center, origin, direction, maxDistance, out distance, out normal),
            _ => RaycastCapsule(origin, direction, maxDistance, out distance, out normal),
        };

    /// <summary>
    /// Bare touching counts as overlap. Squares are compared to spare the root, so both radii are
    /// expected not to be negative.
    /// </summary>
    public readonly bool OverlapsSphere(Vector3 center, float radius) => Kind switch
    {
        ShapeKind.Box => SquaredDistanceToBox(center) <= radius * radius,
        ShapeKind.Sphere => Vector3.DistanceSquared(center, Center) <= (radius + Radius) * (radius + Radius),
        _ => Vector3.DistanceSquared(center, Distances.OnSegment(End0, End1, center)) <= (radius + Radius) * (radius + Radius),
    };

    /// <summary>
    /// The ends are the centres of the round ends, not the tips of the capsule.
    /// </summary>
    public readonly bool OverlapsCapsule(Vector3 end0, Vector3 end1, float radius)
    {
        var reach = radius + Radius;
        return Kind switch
        {
            ShapeKind.Box => Distances.SegmentToBox(ToLocal(end0), ToLocal(end1), HalfExtents, out _) <= radius * radius,
            ShapeKind.Sphere => Vector3.DistanceSquared(Center, Distances.OnSegment(end0, end1, Center)) <= reach * reach,
            _ => Distances.SegmentToSegment(end0, end1, End0, End1, out _, out _) <= reach * reach,
        };
    }

    /// <summary>The argument has to be a box.</summary>
    public readonly bool OverlapsBox(in ColliderShape box) => Kind switch
    {
        ShapeKind.Box => Distances.BoxesTouch(this, box),
        ShapeKind.Sphere => box.SquaredDistanceToBox(Center) <= Radius * Radius,
        _ => Distances.SegmentToBox(box.ToLocal(End0), box.ToLocal(End1), box.HalfExtents, out _) <= Radius * Radius,
    };

    private readonly float SquaredDistanceToBox(Vector3 point)
    {
        var local = ToLocal(point);
        return Vector3.DistanceSquared(local, Vector3.Clamp(local, -HalfExtents, HalfExtents));
    }

    /// <summary>
    /// Cuts the ray with three pairs of parallel planes. From (-3, 0, 0) along X at a box with half
    /// extents of 1, near.X is 2 and far.X is 4, while the other axes span a huge range around 0:
    /// the hit is at 2.
    /// </summary>
    private readonly bool RaycastBox(Vector3 origin, Vector3 direction, float maxDistance, out float distance, out Vector3 normal)
    {
        normal = default;
        var along = DirectionToLocal(direction);
        var inverse = new Vector3(Inverse(along.X), Inverse(along.Y), Inverse(along.Z));
        var middle = -ToLocal(origin) * inverse;
        var reach = HalfExtents * Vector3.Abs(inverse);
        var near = middle - reach;
        var far = middle + reach;
        distance = MathF.Max(near.X, MathF.Max(near.Y, near.Z));
        // The ray is in the box from the last entry to the first exit. A start inside gives a
        // negative entry and is refused; the negated comparison also refuses NaN. The distance is
        // already written by then, so it counts only when the result is true.
        if (!(distance >= 0f) || distance > maxDistance || distance > MathF.Min(far.X, MathF.Min(far.Y, far.Z))) return false;

        // The face entered last is the one hit, and its normal points against the ray. On an edge
        // or corner X wins over Y, and Y over Z.
        normal = distance == near.X ? X * -MathF.Sign(along.X) : distance == near.Y ? Y * -MathF.Sign(along.Y) : Z * -MathF.Sign(along.Z);
        return true;
    }

    /// <summary>
    /// The centre is a parameter so that a capsule can test either of its ends with its own Radius.
    /// The direction must have unit length, or the dot product below is no distance.
    /// </summary>
    private readonly bool RaycastSphere(
        Vector3 center, Vector3 origin, Vector3 direction, float maxDistance, out float distance, out Vector3 normal)
    {
        distance = 0f;
        normal = default;
        var from = origin - center;
        var outside = from.LengthSquared() - Radius * Radius;
        var along = Vector3.Dot(from, direction);
        // Refuses a start in or on the ball, and a ray that moves away from the centre or square
        // to it.
        if (outside <= 0f || along >= 0f) return false;

        // The distance of the line from the centre, taken directly: differences of large squares would lose small spheres far away.
        var nearest = from - direction * along;
        // The square of half the chord that the ray cuts. From 5 away, straight at a ball of
        // radius 1, along is -5 and half is 1, so the hit is at 5 - 1 = 4.
        var half = Radius * Radius - nearest.LengthSquared();
        if (half < 0f) return false;

        distance = MathF.Max(0f, -along - MathF.Sqrt(half));
        if (distance > maxDistance) return false;

        normal = Vectors.Normalize(from + direction * distance);
        return true;
    }

    /// <summary>
    /// Tries the endless cylinder around Y first. Where the ray enters it decides whether the side
    /// is hit or which single end is left to test.
    /// </summary>
    private readonly bool RaycastCapsule(Vector3 origin, Vector3 direction, float maxDistance, out float distance, out Vector3 normal)
    {
        distance = 0f;
        normal = default;
        var from = ToLocal(origin);
        var along = DirectionToLocal(direction);
        var half = HalfExtents.Y;
        // The offset from the nearest point of the segment: with half 0.5, a start at height 1.2
        // keeps 0.7 in Y, and one beside the straight part keeps 0.
        var inside = @from with { Y = MathF.Max(0f, MathF.Abs(from.Y) - half) };
        if (inside.LengthSquared() <= Radius * Radius) return false;

        var flat = along.X * along.X + along.Z * along.Z;
        // For a ray almost parallel to the axis, which has no usable cylinder entry: going up it
        // can only meet the lower end first, going down the upper one.
        var end = along.Y > 0f ? -half : half;
        if (flat > 1e-9f)
        {
            var b = from.X * along.X + from.Z * along.Z;
            var c = from.X * from.X + from.Z * from.Z - Radius * Radius;
            var root = b * b - flat * c;
            // The round ends lie within the cylinder, so a ray that misses it misses them too.
            if (root < 0f) return false;

            var hit = (-b - MathF.Sqrt(root)) / flat;
            var height = from.Y + along.Y * hit;
            if (MathF.Abs(height) <= half)
            {
                if (hit < 0f || hit > maxDistance) return false;

                distance = hit;
                normal = Vectors.Normalize(DirectionToOuter(new Vector3(from.X + along.X * hit, 0f, from.Z + along.Z * hit)));
                return true;
            }

            // The ray came into the cylinder above or below the straight part, so it can enter the
            // capsule only through the end on that side.
            end = height < 0f ? -half : half;
        }

        return RaycastSphere(Center + Y * end, origin, direction, maxDistance, out distance, out normal);
    }

    /// <summary>Never infinite: zero times infinity would make a ray along a face miss it.</summary>
    internal static float Inverse(float value) => 1f / (MathF.Abs(value) < 1e-18f ? MathF.CopySign(1e-18f, value) : value);

    /// <summary>
    /// The rotation must be a unit quaternion, otherwise the axes are stretched and the dot
    /// products no longer undo them.
    /// </summary>
    private static ColliderShape At(ShapeKind kind, Vector3 center, Quaternion rotation, Vector3 halfExtents, float radius) => new()
    {
        Kind = kind,
        Center = center,
        X = Vector3.Transform(Vector3.UnitX, rotation),
        Y = Vector3.Transform(Vector3.UnitY, rotation),
        Z = Vector3.Transform(Vector3.UnitZ, rotation),
        HalfExtents = halfExtents,
        Radius = radius,
    };
}
