using Engine;
using Tharn.Common.Logger;
using VX.ResourceSystem;

namespace Client.Content;

/// <summary>
/// Templates, assets and scenes from a manifest's bundles. Everything stays open that somebody alive needs. Built-in files
/// are there at once, the others when the manifest is read.
/// </summary>
public sealed class ResourceProvider : IResourceProvider, IContentReserve, IReferrer
{
    private const int MaxRequestsCount = 20;

    private readonly ContentLibrary _library;
    private readonly IFileCache _files;
    private readonly ResourceSystem _resourceSystem = new(MaxRequestsCount);
    private readonly ExternalResourceProvider _externalResourceProvider;
    private readonly ManifestResourceProvider _activeResourceProvider;
    private readonly ResourceFolderResourceProvider _builtIn;
    private readonly TaskCompletionSource<ContentLibrary> _opening = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <param name="library">Has the built-in files; what code loads from it directly comes from the bundles too.</param>
    /// <param name="maxRequestsCount">So many assets are loaded at once.</param>
    /// <param name="files">Has the manifest and its bundles; none: those that came with the program.</param>
    /// <param name="version">Of the manifest, where there may be several.</param>
    public ResourceProvider(ContentLibrary library, int maxRequestsCount, IFileCache? files = null, string version = "")
    {
        (_library, _files) = (library, files ?? OpenShipped());
        Runtime.Current.Content = library;
        var loader = new WebClientLoader(maxRequestsCount: 10, maxAttempts: 5, connectionTimeout: 10000);
        var names = new FileCacheFileInfoProvider();

        _externalResourceProvider = new ExternalResourceProvider(loader, _files, names, HashMethod.MD5) { LoadMode = LoadMode.Offline };
        _externalResourceProvider.SetResourceCreator<ResourceSystemManifest>(new JSONResourceCreator<ResourceSystemManifest>());
        _resourceSystem.Bind(_externalResourceProvider);

        Log.Info($"ManifestResourceProvider was initialized with max requests count: {maxRequestsCount}");
        _activeResourceProvider = new ManifestResourceProvider(
            loader, _files, names, maxRequestsCount, LoadMode.Offline, true, false, HashMethod.MD5);
        _resourceSystem.Bind(_activeResourceProvider);
        _builtIn = new ResourceFolderResourceProvider(maxRequestsCount);
        _resourceSystem.Bind(_builtIn);

        if (files is null) version = PublishedContent.VersionIn(Device.StreamingAssetsFolder);
        var manifest = new ResourceSystemManifestContent("", version, "");
        _resourceSystem.LoadExternal<ResourceSystemManifestContent, ResourceSystemManifest>(manifest, response =>
        {
            if (response.HasErrors) Fail(response.Error!);
            else Initialize(response.Object!);
        });
    }

    /// <summary>Throws what keeps the bundles from being opened: nobody can play without them.</summary>
    public bool IsInitialized => _opening.Task.IsCompleted && _opening.Task.GetAwaiter().GetResult() is not null;

    /// <summary>Ends when everything can be loaded.</summary>
    public Task<ContentLibrary> Opening => _opening.Task;

    public SceneObject? GetPrefabSync(string id, SceneObject referrer) => GetAsset<SceneObject>(id, referrer);

    public IAsyncResult<SceneObject>? GetPrefabAsync(string id, SceneObject referrer) => GetAssetAsync<SceneObject>(id, referrer);

    public T? GetAsset<T>(string id, SceneObject referrer) where T : class
    {
        try
        {
            return ProviderOf(id).LoadAsset<T>(id, GameObjectReferrer.Create(referrer));
        }
        catch (Exception mistake)
        {
            Log.Exception(mistake);
            return null;
        }
    }

    public IAsyncResult<T>? GetAssetAsync<T>(string id, SceneObject referrer) where T : class
    {
        GameObjectReferrer holder;
        try
        {
            holder = GameObjectReferrer.Create(referrer);
        }
        catch (ArgumentNullException mistake)
        {
            Log.Error("Error to create refferer with id = " + id);
            Log.Exception(mistake);
            return null;
        }

        var result = new AsyncResult<T>();
        try
        {
            ProviderOf(id).LoadAsset<T>(id, holder, response =>
            {
                if (response.HasErrors) Refuse(response.Error!);
                else (result.Result, result.AsyncResultType) = (response.Object, AsyncResultType.Complete);
            });
        }
        catch (Exception mistake)
        {
            Refuse(mistake);
        }

        return result;

        void Refuse(Exception mistake)
        {
            // Whoever has gone meanwhile misses nothing.
            if (mistake is not OperationCanceledException) Log.Exception(mistake);
            result.AsyncResultType = AsyncResultType.Error;
        }
    }

    public void LoadSceneAsync(string sceneName, SceneLoadMode loadSceneMode, Action<Engine.LoadedScene?, Exception?>? response)
    {
        try
        {
            _activeResourceProvider.LoadScene(
                sceneName, loaded => response?.Invoke(loaded.Object, loaded.Error), null, loadSceneMode, RequestPriority.High);
        }
        catch (Exception mistake)
        {
            response?.Invoke(null, mistake);
        }
    }

    public Engine.LoadedScene LoadSceneSync(string sceneName, SceneLoadMode loadSceneMode) =>
        _activeResourceProvider.LoadScene(sceneName, loadSceneMode);

    public void UnloadScene(Engine.LoadedScene loadedScene) =>
        _activeResourceProvider.UnloadScene((VX.ResourceSystem.LoadedScene)loadedScene);

    public void UnloadUnused() => _activeResourceProvider.UnloadUnused();

    public string DumpState() => _resourceSystem.DumpState();

    public void Dispose()
    {
        _library.Reserve = null;
        _resourceSystem.Dispose();
    }

    bool IContentReserve.Has(string key) => IsInBundle(key);

    /// <summary>Databases and the like, which code keeps without saying for how long: they stay.</summary>
    void IContentReserve.Bring(string key) => _activeResourceProvider.LoadAsset<EngineObject>(key, this);

    bool IReferrer.IsDisposed() => false;

    private static FileCache OpenShipped()
    {
        var cache = new FileCache(Device.StreamingAssetsFolder);
        cache.Initialize(checkHashes: true);
        return cache;
    }

    private bool IsInBundle(string id) =>
        _opening.Task.IsCompletedSuccessfully && _activeResourceProvider.Manifest.AssetInfos.ContainsKey(id.ToLowerInvariant());

    private AssetsProvider ProviderOf(string id) => !IsInBundle(id) && _library.Has(id) ? _builtIn : _activeResourceProvider;

    private void Initialize(ResourceSystemManifest manifest)
    {
        try
        {
            manifest.Initialize();
            _activeResourceProvider.Initialize(manifest);
        }
        catch (Exception mistake)
        {
            Fail(mistake);
            return;
        }

        Log.Debug("Resource System manifest loading complete.");
        _library.Reserve = this;
        _opening.SetResult(_library);
    }

    private void Fail(Exception mistake)
    {
        Log.Error(mistake.Message);
        _opening.SetException(new IOException($"The folder {_files.GetCacheFolder()} has no content that can be read: {mistake.Message}",
            mistake));
    }
}
