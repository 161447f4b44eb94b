namespace Tharn.Meta;

/// <summary>A view whose data may be a snapshot, of which nothing ever changes.</summary>
public interface IMemoizable<T>
{
    bool IsReadonly { get; }
}

public static class MemoCompanion
{
    /// <summary>Derives something from a view: once from a snapshot, anew at each call from a live player.</summary>
    public static Func<TResult> Memo<T, TResult>(this Func<T, TResult> func, T subject)
        where T : IMemoizable<T> => func.Memo(subject.IsReadonly, subject);

    public static Func<TResult> Memo<T, TResult>(this Func<T, TResult> func, bool isReadonly, T subject)
    {
        if (!isReadonly) return () => func(subject);

        Option<TResult> result = default;
        return () => (result = result.IsExists ? result : Option.Some(func(subject))).Value;
    }
}
