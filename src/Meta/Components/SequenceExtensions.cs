namespace Tharn.Meta;

public static class SequenceExtensions
{
    /// <summary>The first value, if there is any.</summary>
    public static Option<T> FirstOption<T>(this IEnumerable<T> sequence)
    {
        foreach (var value in sequence) return Option.Some(value);

        return default;
    }
}
