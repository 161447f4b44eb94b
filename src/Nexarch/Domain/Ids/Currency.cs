using Nexarch.Common;

namespace Nexarch.Domain.Model;

/// <summary>A wallet currency, named by the catalog.</summary>
public sealed class Currency : IEquatable<Currency>
{
    private static readonly Interner<Currency> Known = new(text => new Currency(text));

    private readonly int _hashCode;

    public Currency(string name)
    {
        Name = Ensure.NotBlank(name, nameof(name)).ToLowerInvariant();
        _hashCode = Name.GetHashCode();
    }

    public string Name { get; }

    public static Currency ValueOf(string text) => Known.Get(text);

    public bool Equals(Currency? other) => other is not null && Name == other.Name;

    public override bool Equals(object? obj) => Equals(obj as Currency);

    public override int GetHashCode() => _hashCode;

    public override string ToString() => Name;

    public static bool operator ==(Currency? left, Currency? right) => left is null ? right is null : left.Equals(right);

    public static bool operator !=(Currency? left, Currency? right) => !(left == right);
}
