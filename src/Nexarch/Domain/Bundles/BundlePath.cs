namespace Nexarch.Domain.Model.Bundles;

/// <summary>
/// The address of a value in a bundle, such as "battle_chest/step". Write it as a text: the conversion lower-cases it, cuts slashes
/// at both ends and allocates nothing for a text seen before.
/// </summary>
public sealed class BundlePath : IEquatable<BundlePath>
{
    private static readonly Interner<BundlePath> Known = new(text => new BundlePath(text.ToLowerInvariant().Trim('/')));

    private volatile Interner<BundlePath>? _children;

    private BundlePath(string value)
    {
        Value = value;
        HashCode = value.GetHashCode();
    }

    public string Value { get; }

    internal int HashCode { get; }

    /// <summary>A path of exactly this text; it never equals a path written with capitals or outer slashes.</summary>
    public static BundlePath Unsafe(string text) => new(text);

    public static BundlePath Combine(BundlePath x, BundlePath y) =>
        (x._children ??= new Interner<BundlePath>(child => $"{x.Value}/{child}")).Get(y.Value);

    public bool Equals(BundlePath? other) => ReferenceEquals(this, other) || (other is not null && Value == other.Value);

    public override bool Equals(object? obj) => Equals(obj as BundlePath);

    public override int GetHashCode() => HashCode;

    public override string ToString() => Value;

    public static implicit operator BundlePath(string text) => Known.Get(text);

    public static BundlePath operator +(BundlePath x, BundlePath y) => Combine(x, y);

    public static bool operator ==(BundlePath? x, BundlePath? y) => x is null ? y is null : x.Equals(y);

    public static bool operator !=(BundlePath? x, BundlePath? y) => !(x == y);
}

/// <summary>The comparer of every bundle's table.</summary>
public sealed class BundlePathComparer : IEqualityComparer<BundlePath>
{
    public static readonly BundlePathComparer Instance = new();

    public bool Equals(BundlePath? x, BundlePath? y) => x == y;

    public int GetHashCode(BundlePath path) => path.HashCode;
}
