namespace Workshop;

/// <summary>A body described by its distance function: metres to the surface, negative inside.</summary>
public delegate float Solid(Vector3 point);

/// <summary>The few operations from which bodies, cliffs, boulders and ruins are put together.</summary>
public static class Solids
{
    /// <summary>Smooth union of two distances; the width of the fillet is in metres.</summary>
    public static float Blend(float a, float b, float fillet)
    {
        if (fillet <= 0) return MathF.Min(a, b);
        var share = MathF.Max(fillet - MathF.Abs(a - b), 0) / fillet;
        return MathF.Min(a, b) - (share * share * fillet * 0.25f);
    }

    public static float Carve(float solid, float cutter, float fillet) => -Blend(-solid, cutter, fillet);

    public static float Box(Vector3 point, Vector3 half, float round)
    {
        var away = Vector3.Abs(point) - half + new Vector3(round);
        return Vector3.Max(away, Vector3.Zero).Length() + MathF.Min(0, MathF.Max(away.X, MathF.Max(away.Y, away.Z))) - round;
    }

    /// <summary>0 below the first bound, 1 above the second, a soft curve between; the bounds may fall too.</summary>
    public static float Step(float from, float to, float value)
    {
        value = Math.Clamp((value - from) / (to - from), 0, 1);
        return value * value * (3 - (2 * value));
    }

    public static float Mix(float a, float b, float share) => a + ((b - a) * share);

    /// <summary>The outward direction at a point. Four samples on a tetrahedron cost less than six along the axes.</summary>
    public static Vector3 Outward(this Solid solid, Vector3 point, float reach)
    {
        Vector3 a = new(1, -1, -1), b = new(-1, -1, 1), c = new(-1, 1, -1), d = new(1, 1, 1);
        var sum = (a * solid(point + (a * reach))) + (b * solid(point + (b * reach)))
            + (c * solid(point + (c * reach))) + (d * solid(point + (d * reach)));
        return sum.LengthSquared() > 1e-12f ? Vector3.Normalize(sum) : Vector3.UnitY;
    }

    /// <summary>How much sky a place sees, from 0 to 1: how much nearer the solid is than open air would be.</summary>
    public static float Openness(this Solid solid, Vector3 point, Vector3 normal, float reach)
    {
        var (shut, weight) = (0f, 1f);
        for (var step = 1; step <= 4; step++)
        {
            var height = reach * step / 4;
            shut += weight * MathF.Max(0, height - solid(point + (normal * height))) / height;
            weight *= 0.62f;
        }

        return Math.Clamp(1 - (shut * 0.48f), 0, 1);
    }

    /// <summary>Walks from a point along a direction until it meets the surface.</summary>
    public static Vector3 March(this Solid solid, Vector3 from, Vector3 along)
    {
        for (var step = 0; step < 90; step++)
        {
            var distance = solid(from);
            if (distance < 0.002f) break;
            from += along * MathF.Max(distance * 0.65f, 0.002f);
        }

        return from;
    }
}
