using VX.Common.Extensions;

namespace VX.ResourceSystem;

/// <summary>What the external provider loads, to be awaited.</summary>
public static class ExternalProviderAsyncTasks
{
    extension(ExternalResourceProvider provider)
    {
        public Task<TResource> LoadExternalAsync<TResource>(
            string url, OnProgress? progress = null, RequestPriority priority = RequestPriority.Medium, LoadMode mode = LoadMode.Default) =>
            ResponseTask.Run<TResource>(response => provider.LoadExternal(url, response, progress, priority, mode));

        public Task<TResource> LoadExternalAsync<TContent, TResource>(
            TContent content, OnProgress? progress = null, RequestPriority priority = RequestPriority.Medium,
            LoadMode mode = LoadMode.Default)
            where TContent : LoadableContent =>
            ResponseTask.Run<TResource>(response => provider.LoadExternal(content, response, progress, priority, mode));

        /// <summary>Cancelling ends the task, not the load; what comes too late is disposed.</summary>
        public Task<TResource> LoadExternalAsync<TContent, TResource>(
            TContent content, CancellationToken token, OnProgress? progress = null, RequestPriority priority = RequestPriority.Medium,
            LoadMode mode = LoadMode.Default) where TContent : LoadableContent
        {
            token.ThrowIfCancellationRequested();
            var source = new TaskCompletionSource<TResource>();
            var registration = token.Register(() => source.TrySetCanceled(token));
            source.Follow(() => provider.LoadExternal<TContent, TResource>(
                content,
                response =>
                {
                    if (!response.HasErrors && token.IsCancellationRequested)
                    {
                        (response.Object as IDisposable)?.Dispose();
                        source.TrySetCanceled(token);
                        return;
                    }

                    source.End(response, response.Object!);
                },
                progress, priority, mode));
            return source.Task.ThenDispose(registration);
        }

        public Task<TResource> LoadExternalAsync<TResource>(CustomLoadableContent loadableContent, CancellationToken token) =>
            provider.LoadExternalAsync<CustomLoadableContent, TResource>(loadableContent, token);
    }
}
