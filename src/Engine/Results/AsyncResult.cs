namespace Engine;

public enum AsyncResultType
{
    InProgress,
    Complete,
    Error,
}

/// <summary>Work that finishes later, for code that looks once a frame and never blocks.</summary>
public interface IAsyncResult
{
    AsyncResultType AsyncResultType { get; }

    /// <summary>Why the work failed; null otherwise.</summary>
    Exception? Exception { get; }
}

public interface IAsyncResult<out T> : IAsyncResult
{
    /// <summary>The value of completed work.</summary>
    T? Result { get; }
}

/// <summary>
/// A result that its producer fills in: first the value or the exception, then the type. Whoever sees the type, on any thread,
/// sees the value too.
/// </summary>
public class AsyncResult<T> : IAsyncResult<T>
{
    private volatile int _type;

    public virtual AsyncResultType AsyncResultType
    {
        get => (AsyncResultType)_type;
        set => _type = (int)value;
    }

    public virtual T? Result { get; set; }

    public virtual Exception? Exception { get; set; }

    public static AsyncResult<T> Completed(T result) => new() { Result = result, AsyncResultType = AsyncResultType.Complete };

    public static AsyncResult<T> Failed(Exception? exception) => new() { Exception = exception, AsyncResultType = AsyncResultType.Error };
}
