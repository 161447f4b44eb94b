using System.Runtime.CompilerServices;

namespace Nexarch.Common;

/// <summary>Lookups that answer with an option.</summary>
public static class DictionaryExtensions
{
    /// <summary>Preferred for the many dictionaries that are both read-only and not.</summary>
    [OverloadResolutionPriority(1)]
    public static Option<TValue> GetOptional<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> dict, TKey key) =>
        dict.TryGetValue(key, out var value) ? Option.Some(value) : default;

    public static Option<TValue> GetOptional<TKey, TValue>(this IDictionary<TKey, TValue> dict, TKey key) =>
        dict.TryGetValue(key, out var value) ? Option.Some(value) : default;
}

/// <summary>What the runtime's sequence operations lack.</summary>
public static class EnumerableExtensions
{
    /// <summary>The item with the greatest key, the first of them if several have it; the default for an empty sequence.</summary>
    public static TSource? MaxByOrDefault<TSource, TResult>(
        this IEnumerable<TSource> source, Func<TSource, TResult> selector, IComparer<TResult>? comparer = null)
    {
        Ensure.NotNull(selector, nameof(selector));
        comparer ??= Comparer<TResult>.Default;
        using var items = source.GetEnumerator();
        if (!items.MoveNext()) return default;

        var best = items.Current;
        var bestKey = selector(best);
        while (items.MoveNext())
        {
            var key = selector(items.Current);
            if (comparer.Compare(key, bestKey) > 0) (best, bestKey) = (items.Current, key);
        }

        return best;
    }

    public static bool None<TSource>(this IEnumerable<TSource> source, Func<TSource, bool> predicate) => !source.Any(predicate);
}

/// <summary>Lookups in tables of thresholds.</summary>
public static class SortedDictionaryExtensions
{
    /// <summary>The entry with the greatest key that is not above the given one; the default pair if there is none.</summary>
    public static KeyValuePair<TKey, TValue> FloorEntry<TKey, TValue>(this SortedDictionary<TKey, TValue> dictionary, TKey key)
        where TKey : notnull
    {
        var floor = default(KeyValuePair<TKey, TValue>);
        foreach (var entry in dictionary)
        {
            if (dictionary.Comparer.Compare(entry.Key, key) > 0) break;

            floor = entry;
        }

        return floor;
    }
}

/// <summary>Comparisons that ignore letter case.</summary>
public static class StringExtensions
{
    public static bool EqualsIgnoreCase(this string? str, string? other) =>
        string.Equals(str, other, StringComparison.InvariantCultureIgnoreCase);

    public static bool StartsWithIgnoreCase(this string str, string other) =>
        str.StartsWith(other, StringComparison.InvariantCultureIgnoreCase);
}
