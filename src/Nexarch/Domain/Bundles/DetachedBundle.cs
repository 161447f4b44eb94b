/*
 * Keeps attributes in a plain table and writes to it directly, under the same type rule as the
 * other bundles.
 */
using Nexarch.Common;

namespace Nexarch.Domain.Model.Bundles;

/// <summary>A bundle in memory whose changes nobody records.</summary>
public sealed class DetachedBundle : IMutableBundle
{
    private readonly Dictionary<BundlePath, BundleValue> _data = BundleTable.Create();

    public BundleValue this[BundlePath path]
    {
        get => GetOptional(path).OrNotFound(path);
        set => Set(path, value);
    }

    public IMutableBundle Set(BundlePath path, BundleValue newValue)
    {
        // The check runs before the write, so a refused value leaves the table as it was.
        BundleTable.EnsureCompatible(GetOptional(path), newValue);
        _data[path] = newValue;
        return this;
    }

    /// <summary>
    /// With the value its type is forgotten too, and a later Set may store another type at the
    /// path.
    /// </summary>
    public IMutableBundle Remove(BundlePath path)
    {
        _data.Remove(path);
        return this;
    }

    public Dictionary<BundlePath, BundleValue> ToDictionary() => BundleTable.Create(_data);

    public IReadonlyBundle ToReadonly() => new ReadonlyBundle(_data, copyOnWrite: true);

    public Option<BundleValue> GetOptional(BundlePath path) => _data.GetOptional(path);
}
