using System.Runtime.CompilerServices;

namespace Tharn.Meta;

/// <summary>
/// Keeps what was parsed of a catalog for as long as that catalog lives. A backend, which meets the same catalog for every player, switches
/// it on.
/// </summary>
public static class CatalogCache
{
    public static bool Enabled { get; set; }

    /// <summary>Catalogs of the same version may differ: each database counts for itself.</summary>
    public static T Get<T, TKey>(ICatalog catalog, TKey key, Func<ICatalog, TKey, T> factory)
    {
        if (!Enabled) return factory(catalog, key);

        var known = Cache<T, TKey>.OfCatalog.GetOrCreateValue(catalog);
        lock (known)
        {
            if (!known.TryGetValue(new(key), out var value)) known.Add(new(key), value = factory(catalog, key));

            return value;
        }
    }

    private static class Cache<T, TKey>
    {
        public static readonly ConditionalWeakTable<ICatalog, Dictionary<ValueTuple<TKey>, T>> OfCatalog = [];
    }
}
