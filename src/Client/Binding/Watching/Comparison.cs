/*
 * Holds the equality rules for values: floats with a tolerance, strings by ordinal, other types by
 * their default comparer.
 */
using System.Diagnostics.CodeAnalysis;

namespace ReactiveBindings;

/// <summary>When two values count as the same, wherever the library compares them.</summary>
public static class Comparison
{
    /// <summary>Equal but for rounding.</summary>
    public static IEqualityComparer<float> Float { get; } = new FloatComparer();

    public static IEqualityComparer<string?> String { get; } = StringComparer.Ordinal;

    /// <summary>
    /// The casts succeed only where T is float or string.
    /// </summary>
    public static IEqualityComparer<T> Of<T>() =>
        Float as IEqualityComparer<T> ?? String as IEqualityComparer<T> ?? EqualityComparer<T>.Default;

    private sealed class FloatComparer : IEqualityComparer<float>
    {
        /// <summary>
        /// The tolerance grows with the larger value: near 1000 it is about 0.001. Its small floor
        /// makes 0 equal to 0, which the strict comparison would otherwise deny.
        /// </summary>
        public bool Equals(float x, float y) =>
            MathF.Abs(y - x) < Math.Max(0.000001f * Math.Max(MathF.Abs(x), MathF.Abs(y)), 8 * float.Epsilon);

        public int GetHashCode([DisallowNull] float value) => value.GetHashCode();
    }
}
