namespace Tharn.Meta;

/// <summary>Counting, shuffling and shifting.</summary>
public static class CollectionUtils
{
    /// <summary>The same one each time, where an interface wants an array and there is nothing to give.</summary>
    public static T[] EmptyArray<T>() => [];

    public static Option<T> GetAtIndexOpt<T>(this IReadOnlyList<T> items, int index)
    {
        Ensure.That(index >= 0, "Index can't be less then 0.");
        return index < items.Count ? Option.Some(items[index]) : default;
    }

    public static void Inc<TKey>(this IDictionary<TKey, int> dict, TKey key) => dict.Append(key, 1);

    /// <summary>Counts down to 0 and not below.</summary>
    public static void Dec<TKey>(this IDictionary<TKey, int> dict, TKey key)
    {
        if (dict.TryGetValue(key, out var count) && count > 0) dict[key] = count - 1;
    }

    public static void Append<TKey>(this IDictionary<TKey, int> dict, TKey key, int value) =>
        dict[key] = dict.TryGetValue(key, out var count) ? count + value : value;

    /// <summary>In place. With a generator of one's own the order can be had again.</summary>
    public static void Shuffle<T>(this IList<T> list, Random? random = null)
    {
        random ??= Random.Shared;
        for (var n = list.Count; n > 1;)
        {
            var k = random.Next(n--);
            (list[k], list[n]) = (list[n], list[k]);
        }
    }

    /// <summary>Moves all numbers to the right; the last ones drop off and zeros follow from the left.</summary>
    public static void ShiftRight(this IList<double> list, int shift)
    {
        for (var index = list.Count - 1; index >= 0 && shift > 0; index--) list[index] = index >= shift ? list[index - shift] : 0;
    }
}
