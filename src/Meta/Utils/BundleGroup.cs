/*
 * Puts the root before each path and passes the call on to the bundle, keeping no values itself:
 * under the root "achievement/0", "type" reads "achievement/0/type".
 */
namespace Tharn.Meta;

/// <summary>What stands under one path of somebody's attributes, addressed from there.</summary>
public sealed class BundleGroup(BundleUnion bundle, BundlePath root) : IBundleAttributeProvider
{
    public bool IsReadonly => bundle.IsReadonly;

    public BundleValue this[BundlePath path]
    {
        get => Get(path);
        set => Set(path, value);
    }

    public BundleValue Get(BundlePath path) => bundle.Get(GroupPath(path));

    public Option<BundleValue> GetOptional(BundlePath path) => bundle.GetOptional(GroupPath(path));

    /// <summary>
    /// What comes back is the bundle, not the group, so a path in a chained call no longer gets the
    /// root.
    /// </summary>
    public BundleUnion Set(BundlePath path, BundleValue value) => bundle.Set(GroupPath(path), value);

    public BundleUnion Remove(BundlePath path) => bundle.Remove(GroupPath(path));

    public BundlePath GroupPath(BundlePath relativePath) => root + relativePath;
}

public static class BundleGroupCompanion
{
    public static BundleGroup With(this BundleUnion bundle, BundlePath path) => new(bundle, path);
}
