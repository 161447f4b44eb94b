namespace Engine;

/// <summary>A point of a curve with the slopes on both sides of it.</summary>
public readonly record struct CurveKey(float Time, float Value, float InSlope, float OutSlope);

/// <summary>
/// A value over time, drawn by hand. Content files write it as <c>[[time, value], …]</c>, straight between the points, or with
/// slopes as <c>[[time, value, in, out], …]</c>. Before the first and after the last point the value stays.
/// </summary>
public sealed class Curve
{
    private readonly CurveKey[] _keys;

    public Curve(ReadOnlySpan<CurveKey> keys)
    {
        _keys = keys.ToArray();
        Array.Sort(_keys, static (a, b) => a.Time.CompareTo(b.Time));
    }

    public static Curve Linear { get; } = Straight((0, 0), (1, 1));

    public ReadOnlySpan<CurveKey> Keys => _keys;

    public float LastTime => _keys.Length > 0 ? _keys[^1].Time : 0;

    public static Curve Constant(float value) => Straight((0, value));

    public static Curve Straight(params ReadOnlySpan<(float Time, float Value)> points)
    {
        var keys = new CurveKey[points.Length];
        for (var index = 0; index < points.Length; index++)
        {
            var (time, value) = points[index];
            var before = index > 0 ? Slope(points[index - 1], points[index]) : 0;
            var after = index + 1 < points.Length ? Slope(points[index], points[index + 1]) : 0;
            keys[index] = new CurveKey(time, value, before, after);
        }

        return new Curve(keys);

        static float Slope((float Time, float Value) a, (float Time, float Value) b) =>
            b.Time > a.Time ? (b.Value - a.Value) / (b.Time - a.Time) : 0;
    }

    public float Evaluate(float time)
    {
        if (_keys.Length == 0) return 0;
        if (time <= _keys[0].Time) return _keys[0].Value;
        if (time >= _keys[^1].Time) return _keys[^1].Value;
        var next = 1;
        while (_keys[next].Time <= time) next++;
        ref readonly var from = ref _keys[next - 1];
        ref readonly var to = ref _keys[next];
        var length = to.Time - from.Time;
        var t = (time - from.Time) / length;
        var (t2, t3) = (t * t, t * t * t);
        return (((2 * t3) - (3 * t2) + 1) * from.Value) + ((t3 - (2 * t2) + t) * length * from.OutSlope)
            + (((-2 * t3) + (3 * t2)) * to.Value) + ((t3 - t2) * length * to.InSlope);
    }
}
