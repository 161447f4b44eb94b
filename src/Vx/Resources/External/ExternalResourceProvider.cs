/*
 * Turns files that are addressed by URL or by a LoadableContent into typed objects. A callback
 * load wraps the handler for the main thread, settles the load mode and passes through Add, which
 * queues the request in ResourceSystem. When the request is processed, ResourceLoader fetches the
 * bytes, CreateResource runs the creator set for the type, and the request completes with the
 * object or the error. The load without a callback skips queue and network and reads the cached
 * file directly. ResourceSystem must be set before a callback load, since Add uses it unchecked.
 */
using Engine;
using VX.Common.Engine;

namespace VX.ResourceSystem;

/// <summary>
/// Loads what is no asset: a file from an address, or from the cache where it has been before, made into an object by the creator
/// that is set for its type. Answers come on the main thread.
/// </summary>
public sealed class ExternalResourceProvider : ResourceProvider, IDisposable
{
    /// <summary>
    /// Stands in where the caller gives no progress handler, so that a request is always built with
    /// one that can be called.
    /// </summary>
    private static readonly OnProgress _progressDummy = static _ => { };

    /// <summary>
    /// Taken when the provider is constructed, which is why the constructor belongs on the main
    /// thread.
    /// </summary>
    private readonly CoroutineManager _mainThread = CoroutineManager.Instance;

    /// <summary>On the main thread.</summary>
    public ExternalResourceProvider(
        IFileLoader fileLoader, IFileCache fileCache, IFileCacheFileInfoProvider fileCacheFileInfoProvider, HashMethod hashMethod)
    {
        ResourceLoader = new ResourceLoader(fileLoader, fileCache, fileCacheFileInfoProvider, hashMethod);
        // Raw bytes and text work from the start; other types need SetResourceCreator, or a
        // creator handed to the load that has no callback.
        SetResourceCreator<byte[]>(new ByteArrayResourceCreator());
        SetResourceCreator<string>(new StringResourceCreator());
    }

    /// <summary>Of requests that leave it open.</summary>
    public LoadMode LoadMode { get; set; } = LoadMode.Online;

    public ResourceLoader ResourceLoader { get; }

    public IFileLoader FileLoader => ResourceLoader.FileLoader;

    public IFileCache FileCache => ResourceLoader.FileCache;

    public IFileCacheFileInfoProvider FileCacheFileInfoProvider => ResourceLoader.FileCacheFileInfoProvider;

    /// <summary>Fill it before the first request.</summary>
    public Dictionary<Type, IResourceCreator> ResourceCreators { get; } = [];

    public void SetResourceCreator<T>(IResourceCreator creator) => SetResourceCreator(typeof(T), creator);

    /// <summary>
    /// The last creator set for a type wins, so the built-in ones can be replaced too. The type
    /// must be exactly the T of later loads: a creator set for a base type is not found for a
    /// derived one.
    /// </summary>
    public void SetResourceCreator(Type resourceType, IResourceCreator creator) => ResourceCreators[resourceType] = creator;

    /// <summary>Throws at once where the address is none.</summary>
    public LoadExternalResourceRequest<T> LoadExternal<T>(
        string url,
        OnResponse<T> onResponse,
        OnProgress? onProgress = null,
        RequestPriority priority = RequestPriority.Medium,
        LoadMode loadMode = LoadMode.Default)
    {
        // Parsed before anything is queued, so a malformed address reaches the caller as a
        // UriFormatException and not the handler as an error. The key is the unescaped path
        // without its leading slash: "/a/my%20b.json" becomes "a/my b.json".
        var content = new ExternalContent(url);
        var request = new LoadExternalResourceRequest<T>(
            url, GetRequestLoadMode(loadMode), OnMainThread(onResponse, $"url '{url}'"), onProgress ?? _progressDummy, priority);
        Add(content, request);
        return request;
    }

    public LoadContentRequest<TContent, TResource> LoadExternal<TContent, TResource>(
        TContent content,
        OnResponse<TResource> onResponse,
        OnProgress? onProgress = null,
        RequestPriority priority = RequestPriority.Medium,
        LoadMode loadMode = LoadMode.Default)
        where TContent : LoadableContent
    {
        var request = new LoadContentRequest<TContent, TResource>(
            content,
            GetRequestLoadMode(loadMode),
            OnMainThread(onResponse, $"content '{content.GetKey()}'"),
            onProgress ?? _progressDummy,
            priority);
        Add(content, request);
        return request;
    }

    /// <summary>At once, and from the cache alone.</summary>
    public T LoadExternal<T>(LoadableContent content, IResourceCreator? resourceCreator = null)
    {
        ArgumentNullException.ThrowIfNull(content);
        var file = FileCacheFileInfoProvider.GetFileInfo(content);
        // GetCachePath also answers for files that are not there, so presence has to be checked
        // first.
        if (!FileCache.Contains(file)) throw new FileNotFoundException($"The cache has no '{file.Path}'");

        var path = FileCache.GetCachePath(file);
        byte[] data;
        // The file may still be unreadable or vanish after the check; such failures are rethrown
        // as an IOException that names both content and path.
        try
        {
            data = File.ReadAllBytes(path);
        }
        catch (Exception exception)
        {
            throw new IOException($"Can't load data for requested content '{file.Path}' from path '{path}': {exception}", exception);
        }

        return CreateResource<T>(data, resourceCreator);
    }

    /// <summary>
    /// Parses the address as a load does, so it throws on a malformed one instead of returning
    /// false.
    /// </summary>
    public bool IsInCache(string url) => IsInCache(new ExternalContent(url));

    public bool IsInCache(LoadableContent content) => FileCache.Contains(FileCacheFileInfoProvider.GetFileInfo(content));

    public void Dispose() => ResourceLoader.Dispose();

    /// <summary>
    /// Settled when the request is made, so a later change of LoadMode does not touch requests
    /// already queued.
    /// </summary>
    private LoadMode GetRequestLoadMode(LoadMode loadMode) => loadMode == LoadMode.Default ? LoadMode : loadMode;

    private void Add<T>(LoadableContent content, NetResourceRequest<T> request)
    {
        // Nothing is loaded until the queue runs this action. Each path through the response
        // completes the request once and then ends.
        request.ProcessAction = () => ResourceLoader.LoadData(content, request.LoadMode, request.OnProgress!, response =>
        {
            if (response.HasErrors)
            {
                request.Complete(response.Error);
                return;
            }

            T resource;
            // Only the creation is guarded. Were Complete inside the try, an exception from it
            // would be taken for a creation failure and complete the request a second time.
            try
            {
                resource = CreateResource<T>(response.Object!);
            }
            catch (Exception exception)
            {
                request.Complete(exception);
                return;
            }

            request.Complete(resource);
        });
        ResourceSystem!.AddRequest(request);
    }

    /// <summary>
    /// The handler's exceptions are logged here and go no further, so a failing handler does not
    /// disturb whatever else the main thread runs.
    /// </summary>
    private OnResponse<T> OnMainThread<T>(OnResponse<T> onResponse, string what) => response => _mainThread.Dispatch(() =>
    {
        try
        {
            onResponse(response);
        }
        catch (Exception exception)
        {
            EngineLog.Error($"Error in response handler for requested {what} : {exception.Message}\n{exception.StackTrace}");
        }
    });

    private T CreateResource<T>(byte[] data, IResourceCreator? creator = null)
    {
        // A creator passed in goes before the one set for the type. In a queued load a missing
        // creator surfaces as the request's error, because Add calls this inside its try.
        creator ??= ResourceCreators.GetValueOrDefault(typeof(T))
            ?? throw new InvalidOperationException($"Creator for type '{typeof(T).Name}' not set");
        try
        {
            // The creator returns a plain object, so the result is checked here: null or an object
            // that is no T counts as a failure. JSON text "null" read as a class, for example,
            // ends as an error, not as a null resource. The catch below wraps these errors too,
            // adding the type and the creator.
            return creator.Create(data) switch
            {
                T resource => resource,
                null => throw new InvalidOperationException("Resource creator return 'null'"),
                var other => throw new InvalidCastException(
                    $"Can't cast resource of type '{typeof(T).Name}' to '{other.GetType().Name}'"),
            };
        }
        catch (Exception exception)
        {
            throw new InvalidOperationException(
                $"Can't create resource with type '{typeof(T).Name}' using '{creator.GetType().Name}': {exception.Message}", exception);
        }
    }
}
