namespace Tharn.Meta;

/// <summary>What the catalog's readers do with many things of one kind.</summary>
public static class SequenceExtensions
{
    /// <summary>All values, or the errors of every failed one.</summary>
    public static Validated<IReadOnlyList<T>> All<T>(this IEnumerable<Validated<T>> sequence)
    {
        var values = new List<T>();
        var errors = new List<ValidationError>();
        foreach (var validated in sequence)
        {
            errors.AddRange(validated.Errors);
            if (validated.IsSuccess)
            {
                values.Add(validated.Value);
            }
        }

        return errors.Count > 0 ? Validated.Fail<IReadOnlyList<T>>(errors) : Validated.Success<IReadOnlyList<T>>(values);
    }

    /// <summary>The first value, if there is any.</summary>
    public static Option<T> FirstOption<T>(this IEnumerable<T> sequence)
    {
        foreach (var value in sequence)
        {
            return Option.Some(value);
        }

        return default;
    }
}
