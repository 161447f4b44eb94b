namespace VX.Common.Extensions;

public static class CollectionExtensions
{
    public static bool IsNullOrEmpty<T>(this IEnumerable<T>? collection) => collection == null || !collection.Any();

    /// <summary>False for an absent collection, whatever the target.</summary>
    public static bool EqualsCount<T>(this ICollection<T>? collection, int target) => collection?.Count == target;
}
