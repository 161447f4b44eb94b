namespace Tharn.Meta;

/// <summary>
/// Keeps what was parsed of a catalog, so that each version is parsed once in a process. A backend, which meets the same few versions for
/// every player, switches it on; nothing is ever dropped.
/// </summary>
public static class CatalogCache
{
    public static bool Enabled { get; set; }

    public static T Get<T, TKey>(ICatalog catalog, TKey key, Func<ICatalog, TKey, T> factory)
    {
        if (!Enabled)
        {
            return factory(catalog, key);
        }

        var known = Cache<T, TKey>.Dict;
        lock (known)
        {
            var cacheKey = new CatalogKey<TKey>(catalog.Version, key);
            if (!known.TryGetValue(cacheKey, out var value))
            {
                known.Add(cacheKey, value = factory(catalog, key));
            }

            return value;
        }
    }

    private readonly record struct CatalogKey<TKey>(CatalogVersion Version, TKey Key);

    private static class Cache<T, TKey>
    {
        public static readonly Dictionary<CatalogKey<TKey>, T> Dict = [];
    }
}
