using VX.Common.Responses;

namespace VX.ResourceSystem;

/// <summary>Turns an operation that calls back into a task. The first outcome counts.</summary>
internal static class ResponseTask
{
    public static Task<T> Run<T>(Action<OnResponse<T>> start)
    {
        var source = new TaskCompletionSource<T>();
        source.Follow(() => start(response => source.End(response, response.Object!)));
        return source.Task;
    }

    public static Task Run(Action<OnResponse> start)
    {
        var source = new TaskCompletionSource<bool>();
        source.Follow(() => start(response => source.End(response, true)));
        return source.Task;
    }

    /// <summary>An operation that can't even begin is a failed task.</summary>
    public static void Follow<T>(this TaskCompletionSource<T> source, Action start)
    {
        try
        {
            start();
        }
        catch (Exception mistake)
        {
            source.TrySetException(mistake);
        }
    }

    public static void End<T>(this TaskCompletionSource<T> source, SimpleResponse response, T result)
    {
        if (response.HasErrors) source.TrySetException(response.Error!);
        else source.TrySetResult(result);
    }
}
