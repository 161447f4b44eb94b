namespace Workshop;

/// <summary>A round rod between two points.</summary>
internal readonly record struct Capsule(Vector3 From, Vector3 To, float Radius)
{
    public Vector3 Middle => (From + To) / 2;

    public float Distance(Vector3 point)
    {
        var along = To - From;
        var share = along.LengthSquared() > 0 ? Math.Clamp(Vector3.Dot(point - From, along) / along.LengthSquared(), 0, 1) : 0;
        return Vector3.Distance(point, From + (along * share)) - Radius;
    }
}

/// <summary>Finds the capsule whose skin lies nearest to the skin of a piece of a body.</summary>
internal static class CapsuleFit
{
    /// <param name="skin">Points on the surface.</param>
    /// <param name="guess">Somewhere near.</param>
    /// <param name="staysInMiddle">The piece is the same on both sides, and so must the capsule be.</param>
    public static Capsule Fit(IReadOnlyList<Vector3> skin, Capsule guess, bool staysInMiddle)
    {
        Span<float> values = [guess.From.X, guess.From.Y, guess.From.Z, guess.To.X, guess.To.Y, guess.To.Z, guess.Radius];
        var best = Error(values, skin);
        for (var step = guess.Radius * 0.5f; step > 0.004f; step *= 0.6f)
        {
            for (var round = 0; round < 12; round++)
            {
                var before = best;
                for (var index = 0; index < values.Length; index++)
                {
                    if (staysInMiddle && index is 0 or 3) continue;
                    var old = values[index];
                    foreach (var way in (ReadOnlySpan<float>)[step, -step])
                    {
                        values[index] = old + way;
                        var error = Error(values, skin);
                        if (error >= best) continue;
                        (best, old) = (error, values[index]);
                        break;
                    }

                    values[index] = old;
                }

                if (best >= before) break;
            }
        }

        return ToCapsule(values);
    }

    private static Capsule ToCapsule(ReadOnlySpan<float> values) =>
        new(new Vector3(values[0], values[1], values[2]), new Vector3(values[3], values[4], values[5]), MathF.Max(values[6], 0.02f));

    private static float Error(ReadOnlySpan<float> values, IReadOnlyList<Vector3> skin)
    {
        var capsule = ToCapsule(values);
        var sum = 0f;
        for (var index = 0; index < skin.Count; index++)
        {
            var away = capsule.Distance(skin[index]);
            sum += away * away;
        }

        return sum;
    }
}
