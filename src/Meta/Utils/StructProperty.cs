namespace Tharn.Meta;

/// <summary>
/// One typed value of a player or an item, kept at a path of his attributes. What a view of a snapshot has read once it doesn't look up
/// again.
/// </summary>
public abstract class StructProperty<T>(BundleUnion bundle, BundlePath path, T defaultValue)
    where T : struct
{
    private Option<T> _cachedValue;

    public T Get()
    {
        if (!bundle.IsReadonly) return GetValue(bundle, path, defaultValue);

        if (_cachedValue.IsEmpty) _cachedValue = Option.Some(GetValue(bundle, path, defaultValue));

        return _cachedValue.Value;
    }

    public void Set(T value) => SetValue(bundle, path, value);

    protected abstract T GetValue(BundleUnion bundle, BundlePath path, T defaultValue);

    protected abstract void SetValue(BundleUnion bundle, BundlePath path, T newValue);
}

public sealed class IntProperty(BundleUnion bundle, BundlePath path, int defaultValue = 0) : StructProperty<int>(bundle, path, defaultValue)
{
    /// <summary>Adds to the counter and returns its new value.</summary>
    public int Inc(int value)
    {
        var sum = Get() + value;
        Set(sum);
        return sum;
    }

    protected override int GetValue(BundleUnion bundle, BundlePath path, int defaultValue) => bundle.GetInt(path, defaultValue);

    protected override void SetValue(BundleUnion bundle, BundlePath path, int newValue) => bundle[path] = newValue;
}

public sealed class BoolProperty(BundleUnion bundle, BundlePath path, bool defaultValue = false)
    : StructProperty<bool>(bundle, path, defaultValue)
{
    protected override bool GetValue(BundleUnion bundle, BundlePath path, bool defaultValue) => bundle.GetBool(path, defaultValue);

    protected override void SetValue(BundleUnion bundle, BundlePath path, bool newValue) => bundle[path] = newValue;
}

/// <summary>A point in time.</summary>
public sealed class DateTimeProperty(BundleUnion bundle, BundlePath path, DateTimeOffset defaultValue = default)
    : StructProperty<DateTimeOffset>(bundle, path, defaultValue)
{
    protected override DateTimeOffset GetValue(BundleUnion bundle, BundlePath path, DateTimeOffset defaultValue) =>
        bundle.GetOptional(path).Map(value => value.AsDateTime()).GetOrElse(defaultValue);

    protected override void SetValue(BundleUnion bundle, BundlePath path, DateTimeOffset newValue) => bundle[path] = newValue;
}
