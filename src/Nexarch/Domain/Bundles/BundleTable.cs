/*
 * Shares between the bundle classes the creation of tables, the error for a missing value and the
 * rule for replacing one.
 */
using Nexarch.Common;

namespace Nexarch.Domain.Model.Bundles;

/// <summary>What all bundles do with their tables.</summary>
internal static class BundleTable
{
    public static Dictionary<BundlePath, BundleValue> Create(IEnumerable<KeyValuePair<BundlePath, BundleValue>>? entries = null) =>
        new(entries ?? [], BundlePathComparer.Instance);

    public static BundleValue OrNotFound(this Option<BundleValue> value, BundlePath path) => value.IsExists
        ? value.Value
        : throw new NexarchException(
            $"Value with path '{path}' not found. Use Bundle.Get() method if requested value is optional.");

    /// <summary>
    /// An empty slot takes any value. A stored 5 may become 5000000000, as int and long both report
    /// Int64, but replacing it with "five" throws.
    /// </summary>
    public static void EnsureCompatible(Option<BundleValue> exist, BundleValue newValue)
    {
        if (exist.TryGetValue(out var old) && !old.IsCompatibleWith(newValue))
        {
            throw new ArgumentException(
                $"New value incompatible with exist value (exist: {old.UnderlyingType.Name} = {old}, "
                + $"new: {newValue.UnderlyingType.Name} = {newValue})");
        }
    }
}
