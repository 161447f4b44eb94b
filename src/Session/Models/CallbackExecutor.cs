using Engine;
using Tharn.Common.Logger;

namespace Session.Models;

/// <summary>Something that finishes later, and what is to be done then.</summary>
public interface ICallbackContainer
{
    AsyncResultType ResultType { get; }

    void ExecuteCallback();

    void ExecuteOnError();
}

/// <summary>
/// Runs callbacks on the main thread once what they wait for is there: add each, and call <see cref="Process"/> once a frame.
/// </summary>
/// <param name="waitForPreviousTasks">Keeps the order of adding.</param>
public sealed class CallbackExecutor(bool waitForPreviousTasks)
{
    private readonly List<ICallbackContainer> _callbackContainers = [];

    public int TaskCount => _callbackContainers.Count;

    /// <summary>Also from within a callback; then it still has its turn in the same pass.</summary>
    public void AddCallback(ICallbackContainer callbackContainer) => _callbackContainers.Add(callbackContainer);

    public void CancelAll() => _callbackContainers.Clear();

    public void Process()
    {
        for (var index = 0; index < _callbackContainers.Count;)
        {
            var container = _callbackContainers[index];
            try
            {
                var type = container.ResultType;
                if (type == AsyncResultType.InProgress)
                {
                    if (waitForPreviousTasks) return;
                    index++;
                    continue;
                }

                if (type == AsyncResultType.Complete)
                {
                    container.ExecuteCallback();
                    _callbackContainers.Remove(container);
                    continue;
                }
            }
            catch (Exception exception)
            {
                _callbackContainers.Remove(container);
                Fail(container);
                Log.Exception(exception);
                continue;
            }

            _callbackContainers.Remove(container);
            Fail(container);
            Log.Error("Async result error");
        }
    }

    private static void Fail(ICallbackContainer container)
    {
        try
        {
            container.ExecuteOnError();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}

public sealed class CallbackContainer(Engine.IAsyncResult asyncResult, Action callback, Action<Exception?>? onError = null)
    : ICallbackContainer
{
    public AsyncResultType ResultType => asyncResult.AsyncResultType;

    public void ExecuteCallback() => callback();

    public void ExecuteOnError() => onError?.Invoke(asyncResult.Exception);
}

public sealed class CallbackContainer<T>(IAsyncResult<T> asyncResult, Action<T?> callback, Action<Exception?>? onError = null)
    : ICallbackContainer
{
    public AsyncResultType ResultType => asyncResult.AsyncResultType;

    public void ExecuteCallback() => callback(asyncResult.Result);

    public void ExecuteOnError() => onError?.Invoke(asyncResult.Exception);
}

public sealed class TaskCallbackContainer<T>(Task<T> task, Action<T> callback, Action<Exception>? onError = null) : ICallbackContainer
{
    public AsyncResultType ResultType =>
        !task.IsCompleted ? AsyncResultType.InProgress : task.IsCompletedSuccessfully ? AsyncResultType.Complete : AsyncResultType.Error;

    public void ExecuteCallback() => callback(task.Result);

    public void ExecuteOnError() =>
        onError?.Invoke(task.Exception ?? new Exception(task.IsCanceled ? "Task was canceled" : "Unknown exception"));
}

/// <summary>Waits for an answer of the session, which says itself whether it is a good one. Both callbacks get it.</summary>
public sealed class MetaResponseCallbackContainer<T>(Task<T> metaTask, Action<T> callback, Action<T>? onError = null) : ICallbackContainer
    where T : IResponseStatus
{
    public AsyncResultType ResultType =>
        !metaTask.IsCompleted ? AsyncResultType.InProgress : metaTask.Result.IsSuccess ? AsyncResultType.Complete : AsyncResultType.Error;

    public void ExecuteCallback() => callback(metaTask.Result);

    public void ExecuteOnError() => onError?.Invoke(metaTask.Result);
}

/// <summary>Waits for whatever a function looks at.</summary>
public sealed class CustomCallbackContainer(Func<AsyncResultType> resultFunc, Action? callback, Action? onError = null) : ICallbackContainer
{
    public AsyncResultType ResultType => resultFunc();

    public void ExecuteCallback() => callback?.Invoke();

    public void ExecuteOnError() => onError?.Invoke();
}
