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
}
