using System.Collections;
using System.Globalization;

namespace Tharn.Meta;

/// <summary>A numbered list of groups of attributes: "achievement/0/type", "achievement/1/type" and so on. Its name is one word.</summary>
public sealed class BundleCollection(BundleUnion bundle, BundlePath collectionPrefix) : IEnumerable<BundleGroup>
{
    /// <summary>One more than the highest number in use; gaps count.</summary>
    public int Count => GetCount();

    public BundleGroup this[int index] => new(bundle, collectionPrefix + index.ToString(CultureInfo.InvariantCulture));

    public int GetCount() => Entries().Aggregate(0, (count, entry) => Math.Max(count, entry.Index + 1));

    /// <summary>The group behind the last one; it belongs to the list once something is written into it.</summary>
    public BundleGroup AddLast() => this[Count];

    public void AddAll<T>(IEnumerable<T> items, Action<T, BundleGroup> map)
    {
        var index = Count;
        foreach (var item in items) map(item, this[index++]);
    }

    public void Clean()
    {
        foreach (var (path, _) in Entries().ToList()) bundle.Remove(path);
    }

    public IEnumerator<BundleGroup> GetEnumerator()
    {
        for (var index = 0; index < Count; index++) yield return this[index];
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private IEnumerable<(BundlePath Path, int Index)> Entries()
    {
        var start = collectionPrefix.Value + "/";
        foreach (var path in bundle.ToDictionary().Keys)
        {
            if (path.Value.StartsWith(start, StringComparison.Ordinal)
                && int.TryParse(
                    path.Value[start.Length..].Split('/')[0], NumberStyles.Integer, CultureInfo.InvariantCulture, out var index))
            {
                yield return (path, index);
            }
        }
    }
}
