/*
 * Measures segments, boxes and triangles against each other, mostly as squared distances that
 * callers compare with a squared radius. Capsules arrive as their inner segments. For SegmentToBox
 * the caller first turns the segment into the box's space, while BoxesTouch and BoxTouches take
 * whole boxes and look for an axis on which the two shapes lie apart. Segment results build on
 * ShareOnSegment, and shares run from 0 at the first end to 1 at the second. Nothing is kept
 * between calls.
 */
using System.Numerics;

namespace Engine.Physics;

/// <summary>Nearest points and distances between the simple shapes that colliders are made of.</summary>
internal static class Distances
{
    public static Vector3 OnSegment(Vector3 a, Vector3 b, Vector3 point) => a + (b - a) * ShareOnSegment(a, b, point);

    public static float ShareOnSegment(Vector3 a, Vector3 b, Vector3 point)
    {
        var way = b - a;
        var squared = way.LengthSquared();
        // A segment shorter than a millionth counts as its first end, which avoids dividing by
        // almost nothing. From (0, 0, 0) to (4, 0, 0), the point (5, 1, 0) gives 20 / 16 = 1.25,
        // clamped to 1.
        return squared < 1e-12f ? 0f : Math.Clamp(Vector3.Dot(point - a, way) / squared, 0f, 1f);
    }

    /// <summary>Squared distance of two segments, with the shares of both at which they are nearest.</summary>
    public static float SegmentToSegment(Vector3 a, Vector3 b, Vector3 c, Vector3 d, out float shareAb, out float shareCd)
    {
        var ab = b - a;
        var cd = d - c;
        var ca = a - c;
        var abab = ab.LengthSquared();
        var cdcd = cd.LengthSquared();
        // Only the first segment needs this test: a second one without length is caught by
        // ShareOnSegment, and it makes the denominator below 0.
        if (abab < 1e-12f)
        {
            shareAb = 0f;
            shareCd = ShareOnSegment(c, d, a);
        }
        else
        {
            var abcd = Vector3.Dot(ab, cd);
            var abca = Vector3.Dot(ab, ca);
            var cdca = Vector3.Dot(cd, ca);
            var denominator = abab * cdcd - abcd * abcd;
            // The denominator shrinks with the squared sine of the angle between the segments, so
            // the limit is relative to their lengths. Nearly parallel ones start from share 0, and
            // the two projections below do the rest.
            shareAb = denominator > 1e-9f * abab * cdcd ? Math.Clamp((abcd * cdca - abca * cdcd) / denominator, 0f, 1f) : 0f;
            shareCd = ShareOnSegment(c, d, a + ab * shareAb);
            // Clamping shareCd may have moved that point, so the nearest share on the first
            // segment is taken again from where it ended up.
            shareAb = ShareOnSegment(a, b, c + cd * shareCd);
        }

        return Vector3.DistanceSquared(a + ab * shareAb, c + cd * shareCd);
    }

    /// <summary>
    /// Squared distance of a segment from a box around the origin. Along the segment its slope only grows and is made of straight
    /// pieces, which break where the segment crosses the planes of the box: so the lowest point is found exactly.
    /// </summary>
    public static float SegmentToBox(Vector3 a, Vector3 b, Vector3 half, out float share)
    {
        var way = b - a;
        // Room for both ends and two planes on each of three axes: 2 + 6 = 8.
        Span<float> breaks = stackalloc float[8];
        var count = 0;
        breaks[count++] = 0f;
        for (var axis = 0; axis < 3; axis++)
        {
            // A segment that runs along these planes doesn't cross them, and its share would be a
            // division by almost 0.
            if (MathF.Abs(way[axis]) < 1e-9f) continue;

            var first = (-half[axis] - a[axis]) / way[axis];
            var second = (half[axis] - a[axis]) / way[axis];
            if (first is > 0f and < 1f) breaks[count++] = first;

            if (second is > 0f and < 1f) breaks[count++] = second;
        }

        breaks[count++] = 1f;
        breaks = breaks[..count];
        // The walk below needs rising shares, but the crossings were added axis by axis.
        breaks.Sort();

        share = 0f;
        // A slope of 0 or more at the start means that the distance never falls, so the first end
        // is nearest and the loop doesn't run.
        var slope = SlopeAt(0f, a, way, half);
        for (var i = 1; i < breaks.Length && slope < 0f; i++)
        {
            var next = SlopeAt(breaks[i], a, way, half);
            // The slope is straight between two breaks, so its zero follows from proportion: -2 at
            // share 0.25 and 6 at 0.5 give 0.25 + 0.25 * (2 / 8) = 0.3125. While it is still not
            // above 0, the break itself is the best so far.
            share = next > 0f ? breaks[i - 1] + (breaks[i] - breaks[i - 1]) * (slope / (slope - next)) : breaks[i];
            slope = next;
        }

        var point = a + way * share;
        return Vector3.DistanceSquared(point, Vector3.Clamp(point, -half, half));
    }

    /// <summary>
    /// Finds which part of the triangle the point faces: a corner, an edge or the face. The d
    /// values are its offsets from the corners measured along ab and ac, and each early return
    /// rules out a region for the tests after it.
    /// </summary>
    public static Vector3 OnTriangle(Vector3 point, in Triangle triangle)
    {
        var (a, b, c) = (triangle.A, triangle.B, triangle.C);
        var ab = b - a;
        var ac = c - a;
        var ap = point - a;
        var d1 = Vector3.Dot(ab, ap);
        var d2 = Vector3.Dot(ac, ap);
        if (d1 <= 0f && d2 <= 0f) return a;

        var bp = point - b;
        var d3 = Vector3.Dot(ab, bp);
        var d4 = Vector3.Dot(ac, bp);
        if (d3 >= 0f && d4 <= d3) return b;

        var vc = d1 * d4 - d3 * d2;
        // vc is the weight of corner c; at 0 or below, the point lies on or beyond edge ab. d1 -
        // d3 is the squared length of ab, so the quotient is the share along it.
        if (vc <= 0f && d1 >= 0f && d3 <= 0f) return a + ab * (d1 / (d1 - d3));

        var cp = point - c;
        var d5 = Vector3.Dot(ab, cp);
        var d6 = Vector3.Dot(ac, cp);
        if (d6 >= 0f && d5 <= d6) return c;

        var vb = d5 * d2 - d1 * d6;
        if (vb <= 0f && d2 >= 0f && d6 <= 0f) return a + ac * (d2 / (d2 - d6));

        var va = d3 * d6 - d5 * d4;
        if (va <= 0f && d4 - d3 >= 0f && d5 - d6 >= 0f) return b + (c - b) * ((d4 - d3) / (d4 - d3 + d5 - d6));

        var whole = va + vb + vc;
        // For corners (0, 0, 0), (4, 0, 0), (0, 4, 0) and the point (1, 1, 5), va, vb and vc are
        // 128, 64 and 64, which gives (1, 1, 0). Without a positive sum there is nothing to divide
        // by, and a is returned.
        return whole <= 0f ? a : a + ab * (vb / whole) + ac * (vc / whole);
    }

    /// <summary>Squared distance of a segment from a triangle, with the nearest point of each; 0 where it goes through.</summary>
    public static float SegmentToTriangle(Vector3 a, Vector3 b, in Triangle triangle, out Vector3 onSegment, out Vector3 onTriangle)
    {
        var way = b - a;
        var length = way.Length();
        // Piercing has to be tested first: the end and edge distances below can all be above 0
        // although the segment goes through the face. The direction is divided by its length,
        // hence the lower limit.
        if (length > 1e-6f && triangle.Raycast(a, way / length, length, out var distance, out _))
        {
            onSegment = onTriangle = a + way * (distance / length);
            return 0f;
        }

        // Without piercing, the nearest pair includes either an end of the segment or an edge of
        // the triangle, so two ends and three edges cover all cases.
        onSegment = a;
        onTriangle = OnTriangle(a, triangle);
        var best = Vector3.DistanceSquared(onSegment, onTriangle);
        var nearB = OnTriangle(b, triangle);
        if (Vector3.DistanceSquared(b, nearB) < best)
        {
            best = Vector3.DistanceSquared(b, nearB);
            onSegment = b;
            onTriangle = nearB;
        }

        Edge(triangle.A, triangle.B, ref onSegment, ref onTriangle);
        Edge(triangle.B, triangle.C, ref onSegment, ref onTriangle);
        Edge(triangle.C, triangle.A, ref onSegment, ref onTriangle);
        return best;

        // Shares best with the method around it, so best must be set before the first call. The
        // points come by reference because a local function can't capture out parameters.
        void Edge(Vector3 c, Vector3 d, ref Vector3 segmentPoint, ref Vector3 trianglePoint)
        {
            var squared = SegmentToSegment(a, b, c, d, out var s, out var t);
            if (squared < best)
            {
                best = squared;
                segmentPoint = a + way * s;
                trianglePoint = c + (d - c) * t;
            }
        }
    }

    /// <summary>
    /// Two boxes are apart only if one of 15 axes shows a gap: three from each box and nine cross
    /// products of their edges. Bare touching counts as touching.
    /// </summary>
    public static bool BoxesTouch(in ColliderShape a, in ColliderShape b)
    {
        var way = b.Center - a.Center;
        for (var i = 0; i < 3; i++)
        {
            if (Apart(a, b, way, Axis(a, i)) || Apart(a, b, way, Axis(b, i))) return false;

            for (var j = 0; j < 3; j++)
            {
                if (Apart(a, b, way, Vector3.Cross(Axis(a, i), Axis(b, j)))) return false;
            }
        }

        return true;

        // Parallel edges give a cross product of almost no length, which says nothing and is
        // passed over. The axis needn't be of unit length, as both sides grow with it. Half
        // extents of 1 and centres 3 apart along X give 3 > 1 + 1: apart.
        static bool Apart(in ColliderShape a, in ColliderShape b, Vector3 way, Vector3 axis) =>
            axis.LengthSquared() > 1e-8f && MathF.Abs(Vector3.Dot(way, axis)) > Span(a, axis) + Span(b, axis);
    }

    /// <summary>
    /// Works in the box's space, so the box is simply its half extents around the origin. The 13
    /// axes are the triangle's normal, three box axes and nine cross products with the edges.
    /// </summary>
    public static bool BoxTouches(in ColliderShape box, in Triangle triangle)
    {
        var a = box.ToLocal(triangle.A);
        var b = box.ToLocal(triangle.B);
        var c = box.ToLocal(triangle.C);
        var half = box.HalfExtents;
        ReadOnlySpan<Vector3> edges = [b - a, c - b, a - c];
        if (Apart(a, b, c, half, Vector3.Cross(edges[0], edges[1]))) return false;

        for (var i = 0; i < 3; i++)
        {
            var axis = i == 0 ? Vector3.UnitX : i == 1 ? Vector3.UnitY : Vector3.UnitZ;
            if (Apart(a, b, c, half, axis)) return false;

            foreach (var edge in edges)
            {
                if (Apart(a, b, c, half, Vector3.Cross(axis, edge))) return false;
            }
        }

        return true;

        static bool Apart(Vector3 a, Vector3 b, Vector3 c, Vector3 half, Vector3 axis)
        {
            if (axis.LengthSquared() < 1e-10f) return false;

            var (pa, pb, pc) = (Vector3.Dot(a, axis), Vector3.Dot(b, axis), Vector3.Dot(c, axis));
            var span = Vector3.Dot(half, Vector3.Abs(axis));
            // The box covers -span to span on the axis, so there is a gap only if all three
            // corners lie beyond the same end.
            return MathF.Min(pa, MathF.Min(pb, pc)) > span || MathF.Max(pa, MathF.Max(pb, pc)) < -span;
        }
    }

    /// <summary>
    /// Half the slope of the squared distance; callers use only its sign and ratios, so the factor
    /// 2 can be left out. It is 0 inside the box.
    /// </summary>
    private static float SlopeAt(float share, Vector3 a, Vector3 way, Vector3 half)
    {
        var point = a + way * share;
        return Vector3.Dot(point - Vector3.Clamp(point, -half, half), way);
    }

    private static Vector3 Axis(in ColliderShape box, int index) => index == 0 ? box.X : index == 1 ? box.Y : box.Z;

    /// <summary>
    /// Half the length of the box's shadow on the axis, multiplied by the axis's own length.
    /// </summary>
    private static float Span(in ColliderShape box, Vector3 axis) =>
        MathF.Abs(Vector3.Dot(box.X, axis)) * box.HalfExtents.X
        + MathF.Abs(Vector3.Dot(box.Y, axis)) * box.HalfExtents.Y
        + MathF.Abs(Vector3.Dot(box.Z, axis)) * box.HalfExtents.Z;
}
