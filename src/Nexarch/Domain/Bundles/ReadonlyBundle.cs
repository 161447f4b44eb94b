/*
 * Wraps a table of bundle paths and values and offers lookup, enumeration, comparison and a text
 * form of it. GetOptional is the one place that looks up a path; Get and the indexer build on it
 * for callers that need the value to be there. Nothing here writes to the table after
 * construction, so a bundle stays constant as long as no one else changes a table it shares.
 */
using System.Collections;
using Nexarch.Common;
using Nexarch.Common.Logging;

namespace Nexarch.Domain.Model.Bundles;

/// <summary>The immutable bundle of snapshots, catalog entries and messages.</summary>
public sealed class ReadonlyBundle : IReadonlyBundle
{
    public static readonly ReadonlyBundle Empty = new(BundleTable.Create(), copyOnWrite: false);

    private readonly IReadOnlyDictionary<BundlePath, BundleValue> _values;

    /// <summary>Without <paramref name="copyOnWrite"/> the table stays shared with the caller, who must not change it any more.</summary>
    public ReadonlyBundle(IReadOnlyDictionary<BundlePath, BundleValue> values, bool copyOnWrite) =>
        _values = copyOnWrite ? BundleTable.Create(values) : values;

    public BundleValue this[BundlePath path] => Get(path);

    public bool IsEmpty => _values.Count == 0;

    public Option<BundleValue> GetOptional(BundlePath path) => _values.GetOptional(path);

    public BundleValue Get(BundlePath path) => GetOptional(path).OrNotFound(path);

    public Dictionary<BundlePath, BundleValue> ToDictionary() => BundleTable.Create(_values);

    public IEnumerator<KeyValuePair<BundlePath, BundleValue>> GetEnumerator() => _values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public bool Equals(IReadonlyBundle? other)
    {
        // Spares the walk over the entries when a bundle is compared with itself.
        if (ReferenceEquals(this, other)) return true;

        // Another ReadonlyBundle lends its table directly; other implementations are asked for a
        // dictionary first. A null argument leaves this null and ends in false.
        var others = (other as ReadonlyBundle)?._values ?? other?.ToDictionary();
        // With equal counts, finding each own entry on the other side is enough. {a=1} against
        // {a=1, b=2} fails on the count, which the walk over the entries alone would miss.
        return others is not null
            && others.Count == _values.Count
            && _values.All(entry => others.TryGetValue(entry.Key, out var value) && value == entry.Value);
    }

    public override bool Equals(object? obj) => Equals(obj as IReadonlyBundle);

    /// <summary>Made of the paths alone, since numbers count as equal within a tolerance.</summary>
    public override int GetHashCode() => _values.Keys.Aggregate(0, (hash, path) => hash ^ path.HashCode);

    /// <summary>
    /// Entries come in the table's own order, so equal bundles may give different texts; don't
    /// compare bundles by this.
    /// </summary>
    public override string ToString() => string.Join(",", _values.Select(entry => $"{entry.Key}={entry.Value}"));

    public LogPair ToLogPair() => new("readonly_bundle", ToString());

    /// <summary>
    /// Chosen by the static types of the operands: two variables typed IReadonlyBundle do not reach
    /// this operator and need Equals.
    /// </summary>
    public static bool operator ==(ReadonlyBundle? left, ReadonlyBundle? right) => left is null ? right is null : left.Equals(right);

    public static bool operator !=(ReadonlyBundle? left, ReadonlyBundle? right) => !(left == right);
}
