using System.Runtime.ExceptionServices;

namespace Nexarch.Common;

/// <summary>The outcome of a computation: its value, or the exception that stopped it.</summary>
public readonly struct Try<T>
{
    private readonly T _value;
    private readonly Exception? _error;

    private Try(T value, Exception? error)
    {
        _value = value;
        _error = error;
    }

    public static Try<T> Success(T value) => new(value, null);

    /// <summary>A failure stays one when its cause was lost: then it gets an error that says so.</summary>
    public static Try<T> Fail(Exception? error) => new(default!, error ?? new NexarchException("Failed without an error."));

    public bool IsFail => _error is not null;

    public bool IsSuccess => _error is null;

    /// <summary>The value; for a failure, throws the held exception with the stack trace it came with.</summary>
    public T Value
    {
        get
        {
            if (_error is not null) ExceptionDispatchInfo.Throw(_error);

            return _value;
        }
    }

    public Exception Error => _error ?? throw new NexarchException("Can't get value from Success.");

    public static implicit operator Try<T>(Exception error) => Fail(error);

    public static implicit operator Try<T>(T value) => Success(value);
}

/// <summary>Runs code whose exception is an answer, not an accident.</summary>
public static class Try
{
    public static Try<T> Do<T>(Func<T> f)
    {
        try
        {
            return Try<T>.Success(f());
        }
        catch (Exception error)
        {
            return Try<T>.Fail(error);
        }
    }
}
