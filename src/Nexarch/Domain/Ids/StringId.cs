using Nexarch.Common;

namespace Nexarch.Domain.Model;

/// <summary>Base of ids that are texts; each id type derives from it with itself as the type argument.</summary>
public abstract class StringId<TId> : IEquatable<StringId<TId>>
    where TId : StringId<TId>
{
    protected StringId(string id, bool lowerCase = true)
    {
        Ensure.NotBlank(id, nameof(id));
        Value = lowerCase ? id.ToLowerInvariant() : id;
    }

    public string Value { get; }

    public bool Equals(StringId<TId>? other) => other is not null && Value == other.Value;

    public override bool Equals(object? obj) => obj is StringId<TId> other && other.GetType() == GetType() && Value == other.Value;

    public override int GetHashCode() => Value.GetHashCode();

    public override string ToString() => Value;

    public static bool operator ==(StringId<TId>? left, StringId<TId>? right) => left is null ? right is null : left.Equals(right);

    public static bool operator !=(StringId<TId>? left, StringId<TId>? right) => !(left == right);
}
