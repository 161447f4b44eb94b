namespace Nexarch.Common.Validation;

/// <summary>Continues the check of one value; a failure passes through with its errors.</summary>
public static class Validate
{
    public static Validated<TTo> Map<TFrom, TTo>(this Validated<TFrom> v, Func<TFrom, TTo> f) =>
        v.IsFail ? Validated<TTo>.Fail(v.Errors) : Validated<TTo>.Success(f(v.Value));

    public static Validated<TTo> FlatMap<TFrom, TTo>(this Validated<TFrom> v, Func<TFrom, Validated<TTo>> f) =>
        v.IsFail ? Validated<TTo>.Fail(v.Errors) : f(v.Value);

    public static Validated<T> And<T>(this Validated<T> v, Func<T, bool> cond, string property, string msg) =>
        v.And(cond, property, msg, UnknownErrorLocation.Instance);

    public static Validated<T> And<T>(this Validated<T> v, Func<T, bool> cond, string property, string msg, IErrorLocation location) =>
        v.IsFail || cond(v.Value) ? v : Validated<T>.Fail(property, msg, location);

    /// <summary>What was read of every item, or the errors of all bad ones.</summary>
    public static Validated<IReadOnlyList<T>> ReadAll<TItem, T>(this IEnumerable<TItem> items, Func<TItem, Validated<T>> read)
    {
        var errors = new List<ValidationError>();
        var values = items.Select(read).TakeValid(errors);
        return errors.Count > 0 ? Validated.Fail<IReadOnlyList<T>>(errors) : Validated.Success<IReadOnlyList<T>>(values);
    }

    /// <summary>The good values; the errors of the others are added to the list.</summary>
    public static List<T> TakeValid<T>(this IEnumerable<Validated<T>> results, List<ValidationError> errors)
    {
        var values = new List<T>();
        foreach (var result in results)
        {
            errors.AddRange(result.Errors);
            if (result.IsSuccess) values.Add(result.Value);
        }

        return values;
    }
}
