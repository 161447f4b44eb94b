/*
 * Reads look in the override first and then in the base, without building a table. Enumeration,
 * comparison, hashing and logging need all entries, so each such call merges both bundles anew.
 * The override can replace a value of the base but not hide it.
 */
using System.Collections;
using Nexarch.Common;
using Nexarch.Common.Logging;

namespace Nexarch.Domain.Model.Bundles;

/// <summary>Shows one bundle through another: where both have a path, the override's value counts.</summary>
public class MergedAttributes(IReadonlyBundle @base, IReadonlyBundle @override) : IReadonlyBundle
{
    public BundleValue this[BundlePath path] => GetOptional(path).OrNotFound(path);

    public bool IsEmpty => @base.IsEmpty && @override.IsEmpty;

    public Option<BundleValue> GetOptional(BundlePath path)
    {
        var value = @override.GetOptional(path);
        return value.IsExists ? value : @base.GetOptional(path);
    }

    public Dictionary<BundlePath, BundleValue> ToDictionary()
    {
        // The override is written into this dictionary, which relies on ToDictionary giving a
        // copy.
        var merged = @base.ToDictionary();
        foreach (var (path, value) in @override) merged[path] = value;

        return merged;
    }

    public IEnumerator<KeyValuePair<BundlePath, BundleValue>> GetEnumerator() => ToDictionary().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public bool Equals(IReadonlyBundle? other) => Merged().Equals(other);

    public override bool Equals(object? obj) => Equals(obj as IReadonlyBundle);

    public override int GetHashCode() => Merged().GetHashCode();

    public LogPair ToLogPair() => Merged().ToLogPair();

    /// <summary>
    /// The table was just built and nobody else holds it, so copy on write isn't needed.
    /// </summary>
    private ReadonlyBundle Merged() => new(ToDictionary(), copyOnWrite: false);
}
