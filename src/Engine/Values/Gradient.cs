namespace Engine;

/// <summary>A colour over a share from 0 to 1; content files write it as <c>[[share, "#colour"], …]</c>.</summary>
public sealed class Gradient
{
    private readonly (float Time, Color Color)[] _keys;

    public Gradient(params ReadOnlySpan<(float Time, Color Color)> keys)
    {
        _keys = keys.ToArray();
        Array.Sort(_keys, static (a, b) => a.Time.CompareTo(b.Time));
    }

    public ReadOnlySpan<(float Time, Color Color)> Keys => _keys;

    public static Gradient Constant(Color color) => new((0, color));

    public Color Evaluate(float time)
    {
        if (_keys.Length == 0) return Color.White;
        if (time <= _keys[0].Time) return _keys[0].Color;
        for (var index = 1; index < _keys.Length; index++)
        {
            var (to, color) = _keys[index];
            if (time >= to) continue;
            var (from, earlier) = _keys[index - 1];
            return Color.Lerp(earlier, color, (time - from) / (to - from));
        }

        return _keys[^1].Color;
    }
}
