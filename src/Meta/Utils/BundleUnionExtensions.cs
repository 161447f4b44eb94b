namespace Tharn.Meta;

/// <summary>Attributes whose usual value is not stored.</summary>
internal static class BundleUnionExtensions
{
    public static void SetOrRemove(this BundleUnion attributes, BundlePath path, Option<BundleValue> value)
    {
        if (value.TryGetValue(out var held)) attributes.Set(path, held);
        else attributes.Remove(path);
    }
}
