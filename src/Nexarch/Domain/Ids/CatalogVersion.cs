using Nexarch.Common.Logging;

namespace Nexarch.Domain.Model.Catalogs;

/// <summary>The version of a catalog or of one part of it; versions are ordered by <see cref="CompareTo(CatalogVersion)"/>.</summary>
public readonly record struct CatalogVersion(int Value) : IComparable<CatalogVersion>, IComparable, ILoggable
{
    public static readonly CatalogVersion Initial = new(0);

    public static CatalogVersion ValueOf(int value) => new(value);

    /// <summary>For who publishes the next one.</summary>
    public CatalogVersion Increment() => new(Value + 1);

    public int CompareTo(CatalogVersion other) => Value.CompareTo(other.Value);

    public int CompareTo(object? obj) => CompareTo((CatalogVersion)obj!);

    public override int GetHashCode() => Value;

    public override string ToString() => Value.ToString();

    public LogPair ToLogPair() => new("catalog_version", ToString());
}
