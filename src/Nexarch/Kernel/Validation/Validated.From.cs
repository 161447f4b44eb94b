/*
 * Combines up to sixteen independently checked values into one result, so that a caller hears of
 * every bad input at once and not just of the first. Each From hands the error collections of its
 * inputs to Failures, which joins them into one list or returns null when there are none. A list
 * becomes the failed result and the combining function is not run; null means that each Value may
 * be read and passed to that function. The short factories at the top forward to Validated<T>, and
 * Success lets the compiler infer the type. Nothing here keeps state between calls.
 */
namespace Nexarch.Common.Validation;

/// <summary>Makes results, and combines several into one that keeps the errors of every failed input.</summary>
public static class Validated
{
    /// <summary>
    /// T is inferred from the argument, so the From methods can write Success(f(...)) without
    /// naming the result type.
    /// </summary>
    public static Validated<T> Success<T>(T value) => Validated<T>.Success(value);

    /// <summary>
    /// No argument mentions T, so callers have to name it, as in Fail&lt;TResult&gt;(errors).
    /// </summary>
    public static Validated<T> Fail<T>(IReadOnlyCollection<ValidationError> errors) => Validated<T>.Fail(errors);

    public static Validated<T> Fail<T>(string propertyName, string errorMessage) => Validated<T>.Fail(propertyName, errorMessage);

    public static Validated<T> Fail<T>(string propertyName, string errorMessage, IErrorLocation location) =>
        Validated<T>.Fail(propertyName, errorMessage, location);

    /// <summary>
    /// Gives a single input the same treatment as the larger overloads: what decides is whether
    /// Errors holds anything, and a failure carries a newly built list. Validate.Map asks IsFail
    /// instead and hands on the error collection of its source.
    /// </summary>
    public static Validated<TResult> From<T1, TResult>(Validated<T1> v1, Func<T1, TResult> f) =>
        Failures(v1.Errors) is { } errors
            ? Fail<TResult>(errors)
            : Success(f(v1.Value));

    /// <summary>
    /// Both inputs are worked out before the call, so neither check can depend on the value of the
    /// other. Where the second needs the first one's value, Validate.FlatMap fits, but it stops at
    /// the first failure and does not collect both.
    /// </summary>
    public static Validated<TResult> From<T1, T2, TResult>(Validated<T1> v1, Validated<T2> v2, Func<T1, T2, TResult> f) =>
        Failures(v1.Errors, v2.Errors) is { } errors
            ? Fail<TResult>(errors)
            : Success(f(v1.Value, v2.Value));

    /// <summary>
    /// With two errors in v1, none in v2 and one in v3, the result fails with three errors, those
    /// of v1 first, and f is not called.
    /// </summary>
    public static Validated<TResult> From<T1, T2, T3, TResult>(
        Validated<T1> v1, Validated<T2> v2, Validated<T3> v3, Func<T1, T2, T3, TResult> f) =>
        Failures(v1.Errors, v2.Errors, v3.Errors) is { } errors
            ? Fail<TResult>(errors)
            : Success(f(v1.Value, v2.Value, v3.Value));

    /// <summary>
    /// f returns a plain value, so it can't reject the combination by a result; a rule across
    /// several inputs goes into a Validate.And or FlatMap after this call. An exception from f is
    /// not caught here and reaches the caller.
    /// </summary>
    public static Validated<TResult> From<T1, T2, T3, T4, TResult>(
        Validated<T1> v1, Validated<T2> v2, Validated<T3> v3, Validated<T4> v4, Func<T1, T2, T3, T4, TResult> f) =>
        Failures(v1.Errors, v2.Errors, v3.Errors, v4.Errors) is { } errors
            ? Fail<TResult>(errors)
            : Success(f(v1.Value, v2.Value, v3.Value, v4.Value));

    public static Validated<TResult> From<T1, T2, T3, T4, T5, TResult>(
        Validated<T1> v1, Validated<T2> v2, Validated<T3> v3, Validated<T4> v4, Validated<T5> v5, Func<T1, T2, T3, T4, T5, TResult> f) =>
        Failures(v1.Errors, v2.Errors, v3.Errors, v4.Errors, v5.Errors) is { } errors
            ? Fail<TResult>(errors)
            : Success(f(v1.Value, v2.Value, v3.Value, v4.Value, v5.Value));

    /// <summary>
    /// Every input has to appear both in Failures and in the call of f. One left out of Failures
    /// would lose its errors, and its Value would be read even though it failed.
    /// </summary>
    public static Validated<TResult> From<T1, T2, T3, T4, T5, T6, TResult>(
        Validated<T1> v1, Validated<T2> v2, Validated<T3> v3, Validated<T4> v4, Validated<T5> v5, Validated<T6> v6,
        Func<T1, T2, T3, T4, T5, T6, TResult> f) =>
        Failures(v1.Errors, v2.Errors, v3.Errors, v4.Errors, v5.Errors, v6.Errors) is { } errors
            ? Fail<TResult>(errors)
            : Success(f(v1.Value, v2.Value, v3.Value, v4.Value, v5.Value, v6.Value));

    public static Validated<TResult> From<T1, T2, T3, T4, T5, T6, T7, TResult>(
        Validated<T1> v1, Validated<T2> v2, Validated<T3> v3, Validated<T4> v4, Validated<T5> v5, Validated<T6> v6, Validated<T7> v7,
        Func<T1, T2, T3, T4, T5, T6, T7, TResult> f) =>
        Failures(v1.Errors, v2.Errors, v3.Errors, v4.Errors, v5.Errors, v6.Errors, v7.Errors) is { } errors
            ? Fail<TResult>(errors)
            : Success(f(v1.Value, v2.Value, v3.Value, v4.Value, v5.Value, v6.Value, v7.Value));

    public static Validated<TResult> From<T1, T2, T3, T4, T5, T6, T7, T8, TResult>(
        Validated<T1> v1, Validated<T2> v2, Validated<T3> v3, Validated<T4> v4, Validated<T5> v5, Validated<T6> v6, Validated<T7> v7,
        Validated<T8> v8, Func<T1, T2, T3, T4, T5, T6, T7, T8, TResult> f) =>
        Failures(v1.Errors, v2.Errors, v3.Errors, v4.Errors, v5.Errors, v6.Errors, v7.Errors, v8.Errors) is { } errors
            ? Fail<TResult>(errors)
            : Success(f(v1.Value, v2.Value, v3.Value, v4.Value, v5.Value, v6.Value, v7.Value, v8.Value));

    /// <summary>
    /// There is no overload for nine inputs, nor for thirteen or fourteen. Such a caller can
    /// combine some inputs into an intermediate result first and pass that on as one input; its
    /// errors are carried along.
    /// </summary>
    public static Validated<TResult> From<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, TResult>(
        Validated<T1> v1, Validated<T2> v2, Validated<T3> v3, Validated<T4> v4, Validated<T5> v5, Validated<T6> v6, Validated<T7> v7,
        Validated<T8> v8, Validated<T9> v9, Validated<T10> v10, Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, TResult> f) =>
        Failures(
            v1.Errors, v2.Errors, v3.Errors, v4.Errors, v5.Errors, v6.Errors, v7.Errors, v8.Errors, v9.Errors, v10.Errors) is { } errors
            ? Fail<TResult>(errors)
            : Success(f(v1.Value, v2.Value, v3.Value, v4.Value, v5.Value, v6.Value, v7.Value, v8.Value, v9.Value, v10.Value));

    public static Validated<TResult> From<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, TResult>(
        Validated<T1> v1, Validated<T2> v2, Validated<T3> v3, Validated<T4> v4, Validated<T5> v5, Validated<T6> v6, Validated<T7> v7,
        Validated<T8> v8, Validated<T9> v9, Validated<T10> v10, Validated<T11> v11,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, TResult> f) =>
        Failures(
            v1.Errors, v2.Errors, v3.Errors, v4.Errors, v5.Errors, v6.Errors, v7.Errors, v8.Errors, v9.Errors, v10.Errors,
            v11.Errors) is { } errors
            ? Fail<TResult>(errors)
            : Success(f(v1.Value, v2.Value, v3.Value, v4.Value, v5.Value, v6.Value, v7.Value, v8.Value, v9.Value, v10.Value, v11.Value));

    /// <summary>
    /// Keep the values in parameter order: where two neighbours have the same type, the compiler
    /// does not notice that they were swapped.
    /// </summary>
    public static Validated<TResult> From<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, TResult>(
        Validated<T1> v1, Validated<T2> v2, Validated<T3> v3, Validated<T4> v4, Validated<T5> v5, Validated<T6> v6, Validated<T7> v7,
        Validated<T8> v8, Validated<T9> v9, Validated<T10> v10, Validated<T11> v11, Validated<T12> v12,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, TResult> f) =>
        Failures(
            v1.Errors, v2.Errors, v3.Errors, v4.Errors, v5.Errors, v6.Errors, v7.Errors, v8.Errors, v9.Errors, v10.Errors, v11.Errors,
            v12.Errors) is { } errors
            ? Fail<TResult>(errors)
            : Success(f(
                v1.Value, v2.Value, v3.Value, v4.Value, v5.Value, v6.Value, v7.Value, v8.Value, v9.Value, v10.Value, v11.Value, v12.Value));

    public static Validated<TResult> From<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, T15, TResult>(
        Validated<T1> v1, Validated<T2> v2, Validated<T3> v3, Validated<T4> v4, Validated<T5> v5, Validated<T6> v6, Validated<T7> v7,
        Validated<T8> v8, Validated<T9> v9, Validated<T10> v10, Validated<T11> v11, Validated<T12> v12, Validated<T13> v13,
        Validated<T14> v14, Validated<T15> v15, Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, T15, TResult> f) =>
        Failures(
            v1.Errors, v2.Errors, v3.Errors, v4.Errors, v5.Errors, v6.Errors, v7.Errors, v8.Errors, v9.Errors, v10.Errors, v11.Errors,
            v12.Errors, v13.Errors, v14.Errors, v15.Errors) is { } errors
            ? Fail<TResult>(errors)
            : Success(f(
                v1.Value, v2.Value, v3.Value, v4.Value, v5.Value, v6.Value, v7.Value, v8.Value, v9.Value, v10.Value, v11.Value, v12.Value,
                v13.Value, v14.Value, v15.Value));

    /// <summary>
    /// Sixteen is the most parameters that the library's Func delegates take, so a larger overload
    /// would need a delegate type of its own.
    /// </summary>
    public static Validated<TResult> From<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, T15, T16, TResult>(
        Validated<T1> v1, Validated<T2> v2, Validated<T3> v3, Validated<T4> v4, Validated<T5> v5, Validated<T6> v6, Validated<T7> v7,
        Validated<T8> v8, Validated<T9> v9, Validated<T10> v10, Validated<T11> v11, Validated<T12> v12, Validated<T13> v13,
        Validated<T14> v14, Validated<T15> v15, Validated<T16> v16,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, T15, T16, TResult> f) =>
        Failures(
            v1.Errors, v2.Errors, v3.Errors, v4.Errors, v5.Errors, v6.Errors, v7.Errors, v8.Errors, v9.Errors, v10.Errors, v11.Errors,
            v12.Errors, v13.Errors, v14.Errors, v15.Errors, v16.Errors) is { } errors
            ? Fail<TResult>(errors)
            : Success(f(
                v1.Value, v2.Value, v3.Value, v4.Value, v5.Value, v6.Value, v7.Value, v8.Value, v9.Value, v10.Value, v11.Value, v12.Value,
                v13.Value, v14.Value, v15.Value, v16.Value));

    /// <summary>The errors of all failed inputs in order, or null if none failed; a span of the inputs costs no memory.</summary>
    private static List<ValidationError>? Failures(params ReadOnlySpan<IReadOnlyCollection<ValidationError>> inputs)
    {
        // Stays null until the first input with errors, so a fully valid combination allocates no
        // list.
        List<ValidationError>? all = null;
        foreach (var errors in inputs)
        {
            // The count check matters: without it an input with no errors would still create the
            // list, and the caller would take a valid combination for a failed one. Errors are
            // copied into the new list, so the collections of the inputs stay unchanged.
            if (errors.Count > 0) (all ??= []).AddRange(errors);
        }

        // The callers test with "is { }", which an empty list would match too; only null leads
        // them to f.
        return all;
    }
}
