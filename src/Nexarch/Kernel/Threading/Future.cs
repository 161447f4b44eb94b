namespace Nexarch.Common.Threading;

/// <summary>Receives the outcome of a <see cref="Future{T}"/>.</summary>
public delegate void FutureCallback<T>(Try<T> result);

/// <summary>
/// A result that arrives later. It is completed once, by its <see cref="Promise{T}"/>, and has exactly one consumer: one call of
/// <see cref="OnComplete"/>, <see cref="MapR"/>, <see cref="MapF"/> or <see cref="ToTask"/>.
/// </summary>
/// <remarks>
/// Completion and callback may come in any order and from any threads. The state is one immutable record that is replaced by
/// compare-exchange; only the exchange that brings outcome and callback together yields a state with both, and it runs the callback.
/// </remarks>
public sealed class Future<T>
{
    private State _state = State.Unknown;

    internal Future()
    {
    }

    public bool Completed => Volatile.Read(ref _state).Status != Status.Unknown;

    public void OnComplete(Execute execute, FutureCallback<T> callback)
    {
        Ensure.NotNull(execute, nameof(execute));
        Ensure.NotNull(callback, nameof(callback));
        while (true)
        {
            var state = Volatile.Read(ref _state);
            if (state.Callback is not null) throw new FutureException("Can't set Future callback because it already in set.");

            if (TryReplace(state, state with { Execute = execute, Callback = callback })) return;
        }
    }

    /// <summary>The future of <paramref name="map"/>'s result; an exception of it becomes that future's error.</summary>
    public Future<TResult> MapR<TResult>(Execute execute, Func<T, TResult> map) =>
        Chain<TResult>(execute, (value, promise) => promise.Success(map(value)));

    /// <summary>As <see cref="MapR"/>, for a next step that itself answers later.</summary>
    public Future<TResult> MapF<TResult>(Execute execute, Func<T, Future<TResult>> map) =>
        Chain<TResult>(execute, (value, promise) => map(value).OnComplete(Execute.OnLastThread, promise.Complete));

    public Task<T> ToTask(Execute execute)
    {
        var source = new TaskCompletionSource<T>();
        OnComplete(execute, result =>
        {
            if (result.IsFail) source.SetException(result.Error);
            else source.SetResult(result.Value);
        });
        return source.Task;
    }

    internal void Success(T result) => Complete(Status.Success, result, null);

    internal void Fail(Exception? error) => Complete(Status.Fail, default, error);

    private void Complete(Status status, T? result, Exception? error)
    {
        while (true)
        {
            var state = Volatile.Read(ref _state);
            if (state.Status != Status.Unknown)
                throw new FutureException($"Can't set Future to {status} state because it already in {state.Status} state.");

            if (TryReplace(state, state with { Status = status, Result = result, Error = error })) return;
        }
    }

    private bool TryReplace(State seen, State next)
    {
        if (Interlocked.CompareExchange(ref _state, next, seen) != seen) return false;

        PerformCallback(next);
        return true;
    }

    private static void PerformCallback(State state)
    {
        if (state.Status != Status.Unknown && state.Callback is { } callback)
        {
            var outcome = state.Status == Status.Success ? Try<T>.Success(state.Result!) : Try<T>.Fail(state.Error);
            state.Execute!.Action(() => callback(outcome));
        }
    }

    private Future<TResult> Chain<TResult>(Execute execute, Action<T, Promise<TResult>> next)
    {
        var promise = new Promise<TResult>();
        OnComplete(execute, outcome =>
        {
            if (outcome.IsFail)
            {
                promise.Fail(outcome.Error);
                return;
            }

            try
            {
                next(outcome.Value, promise);
            }
            catch (Exception error) when (!promise.Future.Completed)
            {
                promise.Fail(error);
            }
        });
        return promise.Future;
    }

    internal enum Status
    {
        Unknown = 0,
        Success = 1,
        Fail = 2,
    }

    private sealed record State(Status Status, T? Result, Exception? Error, Execute? Execute, FutureCallback<T>? Callback)
    {
        public static readonly State Unknown = new(Status.Unknown, default, null, null, null);
    }
}

/// <summary>Futures whose outcome is already known.</summary>
public static class Future
{
    public static Future<T> Success<T>(T result)
    {
        var promise = new Promise<T>();
        promise.Success(result);
        return promise.Future;
    }

    public static Future<T> Fail<T>(Exception error)
    {
        var promise = new Promise<T>();
        promise.Fail(error);
        return promise.Future;
    }
}

/// <summary>The write side of a future: whoever produces the result keeps the promise and gives out its future.</summary>
public sealed class Promise<T>
{
    public Future<T> Future { get; } = new();

    public void Success(T result) => Future.Success(result);

    public void Fail(Exception error) => Future.Fail(error);

    internal void Complete(Try<T> outcome)
    {
        if (outcome.IsFail) Fail(outcome.Error);
        else Success(outcome.Value);
    }
}

/// <summary>A future was completed twice or got a second consumer.</summary>
public sealed class FutureException(string message) : Exception(message);
