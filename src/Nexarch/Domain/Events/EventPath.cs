using Nexarch.Common;

namespace Nexarch.Infrastructure.Events;

/// <summary>The address of a sub-model inside a player, such as "inv/12/attr" for the attributes of item 12.</summary>
public sealed class EventPath : IEquatable<EventPath>
{
    private const char Delimiter = '/';

    public static readonly EventPath Root = new("/");

    public EventPath(string value) => Value = Ensure.NotBlank(value, nameof(value)).Trim().Trim(Delimiter);

    public string Value { get; }

    public EventPath CombineWith(EventPath otherPath) => new(Value + Delimiter + otherPath.Value);

    /// <summary>Whether the other path is this one or an ancestor of it; the root counts as an ancestor of nothing.</summary>
    public bool StartsWith(EventPath otherPath) =>
        Value.StartsWith(otherPath.Value, StringComparison.Ordinal)
        && (Value.Length == otherPath.Value.Length || Value[otherPath.Value.Length] == Delimiter);

    public bool Equals(EventPath? other) => other is not null && Value == other.Value;

    public override bool Equals(object? obj) => Equals(obj as EventPath);

    public override int GetHashCode() => Value.GetHashCode();

    public override string ToString() => Value;

    public static bool operator ==(EventPath? left, EventPath? right) => left is null ? right is null : left.Equals(right);

    public static bool operator !=(EventPath? left, EventPath? right) => !(left == right);
}
