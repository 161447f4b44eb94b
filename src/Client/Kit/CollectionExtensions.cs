using Engine;

namespace Client.Kit;

/// <summary>Picks by the runtime's own chance. An empty collection gives the default value.</summary>
public static class CollectionExtensions
{
    /// <summary>Each with the same chance, in one pass.</summary>
    public static T? RandomElement<T>(this IEnumerable<T> items)
    {
        var (picked, count) = (default(T), 0);
        foreach (var item in items)
        {
            if (Runtime.Current.Random.Next(++count) == 0) picked = item;
        }

        return picked;
    }

    public static T? RandomElement<T>(this IReadOnlyList<T> items) =>
        items.Count == 0 ? default : items[Runtime.Current.Random.Next(items.Count)];

    /// <summary>For draws without return: the element leaves the list.</summary>
    public static T? TakeRandomElement<T>(this IList<T> items)
    {
        if (items.Count == 0) return default;
        var index = Runtime.Current.Random.Next(items.Count);
        var taken = items[index];
        items.RemoveAt(index);
        return taken;
    }
}
