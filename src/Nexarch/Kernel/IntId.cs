namespace Nexarch.Common.Model;

/// <summary>Base of ids that are numbers; each id type derives from it with itself as the type argument.</summary>
public abstract class IntId<TId> : IEquatable<IntId<TId>>
    where TId : IntId<TId>
{
    protected IntId(int value) => Value = value;

    public int Value { get; }

    public bool Equals(IntId<TId>? other) => other is not null && Value == other.Value;

    public override bool Equals(object? obj) => obj is IntId<TId> other && other.GetType() == GetType() && Value == other.Value;

    public override int GetHashCode() => Value;

    public override string ToString() => $"{typeof(TId).Name}({Value})";

    public static bool operator ==(IntId<TId>? left, IntId<TId>? right) => left is null ? right is null : left.Equals((object?)right);

    public static bool operator !=(IntId<TId>? left, IntId<TId>? right) => !(left == right);
}
