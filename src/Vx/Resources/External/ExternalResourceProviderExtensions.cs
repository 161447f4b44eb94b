/*
 * Lets callers load external files straight from a ResourceSystem by passing each call on
 * unchanged to its ExternalResourceProvider. The forms with a response handler return a queued
 * request, while the form without one reads the cache at once and returns the object. Default
 * values match the provider's own, so LoadMode.Default still means the mode set there.
 */
namespace VX.ResourceSystem;

/// <summary>Reaches the external provider of a resource system; throws where it has none.</summary>
public static class ExternalResourceProviderExtensions
{
    public static LoadExternalResourceRequest<T> LoadExternal<T>(
        this ResourceSystem resourceSystem,
        string url,
        OnResponse<T> onResponse,
        OnProgress? onProgress = null,
        RequestPriority priority = RequestPriority.Medium,
        LoadMode loadMode = LoadMode.Default) =>
        resourceSystem.External.LoadExternal(url, onResponse, onProgress, priority, loadMode);

    public static LoadContentRequest<TContent, TResource> LoadExternal<TContent, TResource>(
        this ResourceSystem resourceSystem,
        TContent content,
        OnResponse<TResource> onResponse,
        OnProgress? onProgress = null,
        RequestPriority priority = RequestPriority.Medium,
        LoadMode loadMode = LoadMode.Default)
        where TContent : LoadableContent =>
        resourceSystem.External.LoadExternal(content, onResponse, onProgress, priority, loadMode);

    /// <summary>
    /// Blocks during the file read and never downloads; T occurs in no parameter, so callers must
    /// name it.
    /// </summary>
    public static T LoadExternal<T>(
        this ResourceSystem resourceSystem, LoadableContent content, IResourceCreator? resourceCreator = null) =>
        resourceSystem.External.LoadExternal<T>(content, resourceCreator);

    public static bool IsInCache(this ResourceSystem resourceSystem, string url) => resourceSystem.External.IsInCache(url);

    public static bool IsInCache(this ResourceSystem resourceSystem, LoadableContent content) => resourceSystem.External.IsInCache(content);

    extension(ResourceSystem resourceSystem)
    {
        // Looked up anew on each use, so no reference to a provider is kept here.
        private ExternalResourceProvider External => resourceSystem.GetResourceProvider<ExternalResourceProvider>();
    }
}
