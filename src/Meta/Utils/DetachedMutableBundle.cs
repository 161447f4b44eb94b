/*
 * Collects values in a dictionary of its own, where a later value for a path replaces the earlier
 * one; Set and Remove return this same object for chaining.
 */
namespace Tharn.Meta;

/// <summary>Attributes that belong to nobody yet: a place to put a record together.</summary>
public sealed class DetachedMutableBundle : IMutableBundle
{
    private readonly Dictionary<BundlePath, BundleValue> _values = new(BundlePathComparer.Instance);

    public BundleValue this[BundlePath path]
    {
        get => Get(path);
        set => Set(path, value);
    }

    public BundleValue Get(BundlePath path) => GetOptional(path).GetOrThrow(() => new NexarchException(
        $"Value with path '{path}' not found. Use Bundle.Get() method if requested value is optional."));

    public Option<BundleValue> GetOptional(BundlePath path) => _values.GetOptional(path);

    public IMutableBundle Set(BundlePath path, BundleValue newValue)
    {
        _values[path] = newValue;
        return this;
    }

    public IMutableBundle Remove(BundlePath path)
    {
        _values.Remove(path);
        return this;
    }

    /// <summary>
    /// The copy needs the comparer again, because a dictionary doesn't take it over from its
    /// source.
    /// </summary>
    public Dictionary<BundlePath, BundleValue> ToDictionary() => new(_values, BundlePathComparer.Instance);

    /// <summary>
    /// Passes on the dictionary itself, unlike ToDictionary, and asks for copying on write instead.
    /// </summary>
    public IReadonlyBundle ToReadonly() => new ReadonlyBundle(_values, copyOnWrite: true);
}
