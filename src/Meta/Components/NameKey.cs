/*
 * Makes names equal, hashed and ordered by one rule, ordinal with letter case ignored, so "Fire"
 * and "FIRE" are one key in a dictionary or a sort. The three must change together, or equal keys
 * could get different hashes.
 */
namespace Tharn.Meta;

/// <summary>
/// Base of names that designers write in any letter case; each key type derives from it with itself as the type argument.
/// </summary>
public abstract class NameKey<TKey>(string value) : IEquatable<NameKey<TKey>>, IComparable<NameKey<TKey>>, IComparable
    where TKey : NameKey<TKey>
{
    /// <summary>
    /// Computed once, which holds because Value can't change. A null value throws here.
    /// </summary>
    private readonly int _hashCode = StringComparer.OrdinalIgnoreCase.GetHashCode(value);

    public string Value { get; } = value;

    public bool Equals(NameKey<TKey>? other) =>
        ReferenceEquals(this, other) || (other is not null && Value.Equals(other.Value, StringComparison.OrdinalIgnoreCase));

    /// <summary>
    /// A key of another type becomes null in the cast, so the same text there is not equal.
    /// </summary>
    public override bool Equals(object? obj) => Equals(obj as NameKey<TKey>);

    public override int GetHashCode() => _hashCode;

    public int CompareTo(NameKey<TKey>? other) => StringComparer.OrdinalIgnoreCase.Compare(Value, other?.Value);

    public int CompareTo(object? obj) => obj is NameKey<TKey> other
        ? CompareTo(other)
        : throw new TharnException($"Can't compare {typeof(TKey).FullName} with {obj?.GetType().Name ?? "null"}");

    public override string ToString() => Value;

    /// <summary>
    /// Handles a null left side itself, as Equals can't be called on it; two nulls are equal.
    /// </summary>
    public static bool operator ==(NameKey<TKey>? left, NameKey<TKey>? right) => left is null ? right is null : left.Equals(right);

    public static bool operator !=(NameKey<TKey>? left, NameKey<TKey>? right) => !(left == right);
}
