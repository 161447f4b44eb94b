/*
 * Two kinds of queued load that add to NetResourceRequest what was asked for, an address or a
 * content, so whoever holds the request can tell which load it is.
 */
namespace VX.ResourceSystem;

public sealed class LoadExternalResourceRequest<T>(
    string url, LoadMode loadMode, OnResponse<T> onResponse, OnProgress onProgress, RequestPriority priority)
    : NetResourceRequest<T>(loadMode, onResponse, onProgress, priority)
{
    public string Url { get; } = url;
}

/// <summary>
/// TContent keeps the caller's own content type, so Content can be read back without a cast.
/// </summary>
public sealed class LoadContentRequest<TContent, TResource>(
    TContent content, LoadMode loadMode, OnResponse<TResource> onResponse, OnProgress onProgress, RequestPriority priority)
    : NetResourceRequest<TResource>(loadMode, onResponse, onProgress, priority)
    where TContent : LoadableContent
{
    public TContent Content { get; } = content;
}
