namespace Nexarch.Common.Threading;

/// <summary>Failed tasks, and a continuation that turns every failure of its source into its own.</summary>
public static class TaskExtensions
{
    public static Task Failed(Exception e) => Task.FromException(e);

    public static Task<T> Failed<T>(Exception e) => Task.FromException<T>(e);

    public static Task<TResult> ThenReturn<T, TResult>(this Task<T> task, Func<T, TResult> f) => task.ContinueWith(finished =>
    {
        finished.EnsureThatTaskIsCompletedSuccessfully();
        return f(finished.Result);
    });

    /// <summary>For a task that has finished: returns if it succeeded, else throws what stopped it.</summary>
    public static void EnsureThatTaskIsCompletedSuccessfully(this Task task, Action<Exception>? logError = null)
    {
        if (task.Exception is { } error)
        {
            logError?.Invoke(error);
            throw error;
        }

        if (task.IsCanceled)
        {
            throw new Exception("Parent task was cancelled.");
        }
    }
}
