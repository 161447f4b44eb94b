namespace VX.Common.Extensions;

public static class AsyncTasksExtensions
{
    /// <summary>Ends a registration with the task that it was made for, whatever became of that.</summary>
    public static async Task<T> ThenDispose<T>(this Task<T> task, CancellationTokenRegistration registration)
    {
        using (registration)
        {
            return await task;
        }
    }

    public static async Task<T> ThenDispose<T>(this Task<T> task, CancellationTokenSource? source)
    {
        using (source)
        {
            return await task;
        }
    }
}
