/*
 * Serves assets by key or path from a PathAssetMemoryCache, and scenes through SceneManager. Asset
 * calls check the manifest and the key, lower-case the key for the cache and let GetAssetsPath
 * find the path. Callback versions wrap the work in a request, while the synchronous ones return
 * the result directly. With allowUsingAssetPaths off, Initialize has to come before the first load
 * of an asset; with it on, the provider works without a manifest.
 */
using Engine;

namespace VX.ResourceSystem;

/// <summary>Serves assets that lie at a path, without bundles.</summary>
/// <param name="allowUsingAssetPaths">What the manifest doesn't know counts as a path itself.</param>
public abstract class PathResourceProvider(PathAssetMemoryCache assetMemoryCache, bool allowUsingAssetPaths = true)
    : AssetsProviderWithMemoryCache(assetMemoryCache)
{
    /// <summary>
    /// Null until Initialize is called, which may be never if paths are allowed.
    /// </summary>
    public PathManifest? Manifest { get; private set; }

    /// <summary>
    /// Hides the base property to give the narrower type, whose LoadAsset takes a path. It is the
    /// same object that the base class got, so both work on one cache.
    /// </summary>
    public new PathAssetMemoryCache AssetMemoryCache => assetMemoryCache;

    public bool AllowUsingAssetPaths => allowUsingAssetPaths;

    public void Initialize(PathManifest manifest) => Manifest = manifest;

    /// <summary>
    /// If the manifest maps "ui/icon" to "Art/Icon", then "UI/Icon" gives "Art/Icon". A key that it
    /// lacks, such as "Art/Other", comes back just as it was passed, as does everything while there
    /// is no manifest.
    /// </summary>
    public string GetAssetsPath(string assetKeyOrPath) => Manifest?.GetValueOrDefault(assetKeyOrPath.ToLowerInvariant()) ?? assetKeyOrPath;

    public override bool IsInMemory(string assetKey)
    {
        CheckManifest();
        CheckAssetKey(assetKey);
        return base.IsInMemory(assetKey);
    }

    public override LoadAssetRequest<T> LoadAsset<T>(
        string assetKey, IReferrer? referrer, OnResponse<T> onResponse, OnProgress? onProgress = null,
        RequestPriority priority = RequestPriority.Medium, ReferenceInfo? forceReferenceInfo = null, LoadMode loadMode = LoadMode.Default)
    {
        CheckManifest();
        CheckAssetKey(assetKey);
        // Lower case makes different spellings of a key share one entry in the cache and match the
        // keys of the manifest.
        var key = assetKey.ToLowerInvariant();
        var reference = GetReference(key, referrer, forceReferenceInfo);
        return Request(
            new LoadAssetRequest<T>(
                key, reference, Guard($"asset '{key}'", onResponse), onProgress ?? ProgressDummy, priority, GetRequestLoadMode(loadMode)),
            request => AssetMemoryCache.LoadAsset<T>(
                key, GetAssetsPath(key), reference, request.OnProgress!,
                response =>
                {
                    // The request is finished on both branches; without Complete on an error it
                    // would stay open and its caller would never hear of the failure.
                    if (response.HasErrors) request.Complete(response.Error);
                    else HandOver(request, response.Object);
                },
                request.Priority));
    }

    public override IReadOnlyList<LoadAssetRequest<T>> LoadAssets<T>(
        IReadOnlyCollection<string> assetKeys, IReferrer? referrer, OnResponse onResponse, OnProgress? onProgress = null,
        RequestPriority priority = RequestPriority.Medium, ReferenceInfo? forceReferenceInfo = null, LoadMode loadMode = LoadMode.Default)
    {
        CheckManifest();
        ArgumentNullException.ThrowIfNull(assetKeys);
        // Checks the whole collection before LoadEach starts, so that an unknown key shows up
        // before part of the assets is already loading. Where paths are allowed, an unknown key
        // counts as a path and there is nothing to check.
        if (!AllowUsingAssetPaths) CheckKeys(assetKeys, Manifest!);
        return LoadEach<T>(assetKeys, onResponse, onProgress, (key, response, progress) =>
            LoadAsset(key, referrer, response, progress, priority, forceReferenceInfo));
    }

    public override T LoadAsset<T>(string assetKey, IReferrer? referrer, ReferenceInfo? forceReferenceInfo = null)
    {
        CheckManifest();
        CheckAssetKey(assetKey);
        var reference = GetReference(assetKey, referrer, forceReferenceInfo);
        var key = assetKey.ToLowerInvariant();
        // The cache gives a plain EngineObject, which CastAsset turns into T, with the key at hand
        // to name the asset.
        return LoadAssetRequest<T>.CastAsset(key, AssetMemoryCache.LoadAssetSync<T>(key, GetAssetsPath(assetKey), reference));
    }

    public override LoadSceneRequest LoadScene(
        string sceneKey, OnResponse<LoadedScene> onResponse, OnProgress? onProgress = null,
        SceneLoadMode loadSceneMode = SceneLoadMode.Single,
        RequestPriority priority = RequestPriority.Medium, LoadMode loadMode = LoadMode.Default, bool allowSceneActivation = true)
    {
        // The manifest plays no part for scenes: the key goes to SceneManager as it is, and no
        // initialization is needed.
        if (string.IsNullOrEmpty(sceneKey)) throw new ArgumentNullException(nameof(sceneKey));
        var request = new LoadSceneRequest(
            sceneKey, loadSceneMode, onResponse, onProgress ?? ProgressDummy, priority, GetRequestLoadMode(loadMode), allowSceneActivation);
        // Set after construction because the action refers to the request itself, and before
        // AddRequest, which hands the request to the resource system for processing. The provider
        // has to be bound to a ResourceSystem by then.
        request.ProcessAction = () => SceneManager.LoadScene(request, request.OnProgress!, response =>
        {
            if (response.HasErrors) request.Complete(response.Error);
            else request.Complete(response.Object!);
        });
        ResourceSystem!.AddRequest(request);
        return request;
    }

    public override LoadedScene LoadScene(string sceneKey, SceneLoadMode loadSceneMode = SceneLoadMode.Single)
    {
        if (string.IsNullOrEmpty(sceneKey)) throw new ArgumentNullException(nameof(sceneKey));
        // Made just to carry the arguments to SceneManager; it isn't added to the resource system.
        // Its callbacks and its ProcessAction do nothing, since the scene is loaded directly below
        // and returned to the caller.
        var request = new LoadSceneRequest(
            sceneKey, loadSceneMode, static _ => { }, ProgressDummy, RequestPriority.Medium, LoadMode.Offline,
            true)
        { ProcessAction = static () => { } };
        // Takes the request through its usual steps by hand: processed before the load, completed
        // with the scene after it.
        request.ProcessRequest();
        var scene = SceneManager.LoadScene(request);
        request.Complete(scene);
        return scene;
    }

    /// <summary>Whatever nothing refers to any more, the runtime collects.</summary>
    public override void Unload(IReadOnlyCollection<string> assetKeys, ReferenceInfo referenceInfo) =>
        AssetMemoryCache.UnloadAssets(assetKeys, referenceInfo);

    public override void UnloadUnused() => AssetMemoryCache.UnloadUnusedAssets();

    /// <summary>
    /// A missing manifest matters only in strict mode, where keys have to be found in it. GetType
    /// names the concrete provider in the message.
    /// </summary>
    private void CheckManifest()
    {
        if (Manifest is null && !AllowUsingAssetPaths)
            throw new InvalidOperationException($"{GetType().Name} is not initialized, use Initialize method before");
    }

    /// <summary>
    /// Call CheckManifest first: in strict mode this relies on Manifest not being null. The result
    /// of FindKey is dropped, as the call serves only to reject a key that the manifest doesn't
    /// know.
    /// </summary>
    private void CheckAssetKey(string assetKey)
    {
        ArgumentNullException.ThrowIfNull(assetKey);
        if (!AllowUsingAssetPaths) FindKey(assetKey, Manifest!);
    }
}

/// <summary>Serves the program's built-in resources.</summary>
public sealed class ResourceFolderResourceProvider(int maxAssetsLoadingsCount = 20, bool allowUsingAssetPaths = true)
    : PathResourceProvider(new ResourceFolderAssetMemoryCache(maxAssetsLoadingsCount), allowUsingAssetPaths);

/// <summary>Only for an editor of content; a program has to take another one.</summary>
public sealed class AssetDatabaseResourceProvider : PathResourceProvider
{
    /// <summary>
    /// Throws on each attempt to create one, once the base constructor has run. The cache is made
    /// only because the base constructor asks for one.
    /// </summary>
    public AssetDatabaseResourceProvider(int maxAssetsLoadingsCount = 20, bool allowUsingAssetPaths = true)
        : base(new ResourceFolderAssetMemoryCache(maxAssetsLoadingsCount), allowUsingAssetPaths) =>
        throw new NotSupportedException(
            $"{nameof(AssetDatabaseResourceProvider)} available only on editor. Use other providers for runtime " +
            $"({nameof(ManifestResourceProvider)}, {nameof(ResourceFolderResourceProvider)})");
}
