/*
 * Wraps a balance line's name as a value, so that creatures and details can be matched by it.
 */
namespace Tharn.Meta.Model;

using global::Nexarch.Common;

/// <summary>The name of a creature's balance line; letter case does not count.</summary>
public sealed class TharnBalancePrefix(string value) : IEquatable<TharnBalancePrefix>
{
    public string Value { get; } = Ensure.NotNull(value, nameof(value));

    public bool Equals(TharnBalancePrefix? other) => string.Equals(Value, other?.Value, StringComparison.InvariantCultureIgnoreCase);

    public override bool Equals(object? obj) => Equals(obj as TharnBalancePrefix);

    /// <summary>
    /// Must ignore case just as Equals does: "Abc" and "abc" are equal and so need the same hash.
    /// </summary>
    public override int GetHashCode() => StringComparer.InvariantCultureIgnoreCase.GetHashCode(Value);

    public override string ToString() => Value;
}
