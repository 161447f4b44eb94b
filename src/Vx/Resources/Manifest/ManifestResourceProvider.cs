/*
 * Ties the manifest, the memory cache of assets and the open bundles together. Initialize must
 * come first: it stores the manifest and derives the maps used to find unused bundles. To load an
 * asset, its closure of dependencies is worked out and locked, the bundles are opened, the assets
 * are taken out of them under the caller's reference, and the lock is released. Unloading drops
 * references and then closes the bundles that nothing uses. The lock _unloading keeps these two
 * paths from crossing.
 */
using Engine;
using VX.Common.Engine;

namespace VX.ResourceSystem;

/// <summary>
/// Serves assets and scenes out of the bundles of a manifest: opens the bundles of an asset and of all that it needs, and closes bundles
/// that nobody needs any more.
/// </summary>
public sealed partial class ManifestResourceProvider : AssetsProviderWithMemoryCache
{
    /// <summary>
    /// The shares of a scene load add up to 1: 0.5 for the dependencies, 0.2 for the scene's
    /// bundle, 0.3 for the scene. An asset load uses only the first, and leaves the rest to taking
    /// assets out of the bundles.
    /// </summary>
    private const float ProgressPartAssetBundles = 0.5f;
    private const float ProgressPartSceneBundle = 0.2f;
    private const float ProgressPartBundles = ProgressPartAssetBundles + ProgressPartSceneBundle;
    private const float ProgressPartSceneLoad = 0.3f;

    /// <summary>By bundle, the bundles that need it, directly or not.</summary>
    private readonly Dictionary<string, HashSet<string>> _parentBundlesMap = [];

    /// <summary>By bundle, the lower-case names of its scenes.</summary>
    private readonly Dictionary<string, List<string>> _sceneBundles = [];

    /// <summary>Held from the search for unused bundles until they are closed: no load may begin to use one in between.</summary>
    private readonly Lock _unloading = new();

    /// <summary>
    /// Null until Initialize; read it through Manifest, which throws in that case.
    /// </summary>
    private ResourceSystemManifest? _manifest;

    public ManifestResourceProvider(
        IFileLoader fileLoader, IFileCache fileCache, IFileCacheFileInfoProvider provider, int maxAssetsLoadingsCount, LoadMode loadMode,
        bool autoUnloadUnusedBundles, bool forceSyncBundlesLoad, HashMethod hashMethod)
            : base(new BundlesAssetMemoryCache(maxAssetsLoadingsCount))
    {
        ResourceLoader = new ResourceLoader(fileLoader, fileCache, provider, hashMethod);
        BundleLoader = new BundleLoader(ResourceLoader);
        (LoadMode, AutoUnloadUnusedBundles, ForceSyncBundlesLoad) = (loadMode, autoUnloadUnusedBundles, forceSyncBundlesLoad);
    }

    /// <summary>Throws until <see cref="Initialize"/>.</summary>
    public ResourceSystemManifest Manifest =>
        _manifest ?? throw new InvalidOperationException("ManifestResourceProvider is not initialized, use Initialize method before");

    /// <summary>
    /// The cast holds because the constructor gives the base class a cache of this type.
    /// </summary>
    public new BundlesAssetMemoryCache AssetMemoryCache => (BundlesAssetMemoryCache)base.AssetMemoryCache;

    /// <summary>
    /// While this is off, unused bundles stay open; explicit calls of UnloadBundles still close
    /// them.
    /// </summary>
    public bool AutoUnloadUnusedBundles { get; set; }

    /// <summary>Bundles are opened on the main thread at once, as long as the cache has them.</summary>
    public bool ForceSyncBundlesLoad { get; set; }

    public BundleLoader BundleLoader { get; }

    public ResourceLoader ResourceLoader { get; }

    /// <param name="manifest">Initialized.</param>
    public void Initialize(ResourceSystemManifest manifest)
    {
        // Must be set before the loop, because FindRelatedBundles reads it through Manifest. Both
        // maps are cleared and filled anew, so nothing of an earlier manifest remains in them.
        _manifest = manifest;
        _parentBundlesMap.Clear();
        foreach (var bundle in manifest.BundleInfos.Values)
        {
            foreach (var related in FindRelatedBundles(bundle))
            {
                // Turns the relation round: if bundle ui needs bundle common, the entry of common
                // gets ui as a parent.
                if (!_parentBundlesMap.TryGetValue(related, out var parents)) _parentBundlesMap.Add(related, parents = []);
                parents.Add(bundle.Name);
            }
        }

        _sceneBundles.Clear();
        foreach (var scene in manifest.SceneInfos.Keys)
        {
            var bundle = manifest.GetBundleBySceneName(scene).Name;
            if (!_sceneBundles.TryGetValue(bundle, out var scenes)) _sceneBundles.Add(bundle, scenes = []);
            scenes.Add(scene);
        }
    }

    public override bool IsInMemory(string assetKey) => base.IsInMemory(FindKey(assetKey, Manifest.AssetInfos));

    public override LoadAssetRequest<T> LoadAsset<T>(
        string assetKey, IReferrer? referrer, OnResponse<T> onResponse, OnProgress? onProgress = null,
        RequestPriority priority = RequestPriority.Medium, ReferenceInfo? forceReferenceInfo = null, LoadMode loadMode = LoadMode.Default)
    {
        ArgumentNullException.ThrowIfNull(assetKey);
        // The reference is made out with the lower-case key, the form in which the manifest keeps
        // its asset names.
        var reference = GetReference(assetKey.ToLowerInvariant(), referrer, forceReferenceInfo);
        var key = FindKey(assetKey, Manifest.AssetInfos);
        return Request(
            new LoadAssetRequest<T>(
                key, reference, Guard($"asset '{key}'", onResponse), onProgress ?? ProgressDummy, priority, GetRequestLoadMode(loadMode)),
            Load);
    }

    public override IReadOnlyList<LoadAssetRequest<T>> LoadAssets<T>(
        IReadOnlyCollection<string> assetKeys, IReferrer? referrer, OnResponse onResponse, OnProgress? onProgress = null,
        RequestPriority priority = RequestPriority.Medium, ReferenceInfo? forceReferenceInfo = null, LoadMode loadMode = LoadMode.Default)
    {
        // Reading the property makes a call before Initialize fail with that message, ahead of the
        // checks of the arguments.
        _ = Manifest;
        if ((forceReferenceInfo?.Referrer ?? referrer) is null) throw new ArgumentNullException(nameof(referrer));
        ArgumentNullException.ThrowIfNull(assetKeys);
        // Checks all keys before the first load begins, so that a wrong one doesn't leave the
        // others half under way.
        CheckKeys(assetKeys, Manifest.AssetInfos);
        return LoadEach<T>(assetKeys, onResponse, onProgress, (key, response, progress) =>
            LoadAsset(key, referrer, response, progress, priority, forceReferenceInfo, loadMode));
    }

    public override T LoadAsset<T>(string assetKey, IReferrer? referrer, ReferenceInfo? forceReferenceInfo = null)
    {
        ArgumentNullException.ThrowIfNull(assetKey);
        var reference = GetReference(assetKey.ToLowerInvariant(), referrer, forceReferenceInfo);
        var key = FindKey(assetKey, Manifest.AssetInfos);
        // An asset found in memory is returned without touching any bundle.
        if (AssetMemoryCache.FindAsset(typeof(T), key, reference) is { } cached) return LoadAssetRequest<T>.CastAsset(key, cached);
        var needed = new Closure(Manifest, key);
        Lock(needed);
        try
        {
            // The bundles come from the cache alone, and GetBundles wants the main thread. Where
            // one is missing it throws, and the finally block still unlocks the assets.
            var assets = AssetMemoryCache.LoadAssets<T>(key, needed.PlaceIn(BundleLoader.GetBundles(needed.Bundles)), reference);
            return LoadAssetRequest<T>.CastAsset(key, assets[key]);
        }
        finally
        {
            AssetMemoryCache.UnlockAssets(needed.Names);
        }
    }

    public override void Unload(IReadOnlyCollection<string> assetKeys, ReferenceInfo referenceInfo)
    {
        // Dropping a reference can close bundles at once. Whoever wants to pass assets on to a new
        // holder must let that one take its reference first, as the scene loading does.
        AssetMemoryCache.UnloadAssets(assetKeys, referenceInfo);
        UnloadUnused();
    }

    public void UnloadWithDependencies(string assetKey, IReferrer referrer) =>
        UnloadWithDependencies(assetKey, new ReferenceInfo(referrer, assetKey));

    public void UnloadWithDependencies(string assetKey, ReferenceInfo referenceInfo) =>
        Unload([.. Manifest.GetAssetWithDependencies(assetKey).Select(asset => asset.Name)], referenceInfo);

    public override void UnloadUnused()
    {
        // One hold of the lock covers both the search and the closing. The search runs first, as
        // the argument of the call.
        lock (_unloading) BundleLoader.UnloadBundles(GetUnusedBundles());
    }

    public override Task UnloadUnusedAsync()
    {
        lock (_unloading) return BundleLoader.UnloadBundlesAsync(GetUnusedBundles());
    }

    public override void Dispose()
    {
        base.Dispose();
        // This disposes of the resource loader too, which BundleLoader was given.
        BundleLoader.Dispose();
    }

    public override string ToString() =>
        string.Join('\n', new object[] { AssetMemoryCache, ResourceLoader, BundleLoader }.Select(part => $"{part.GetType().Name}: {part}"));

    /// <summary>On the resource system's thread.</summary>
    private void Load<T>(LoadAssetRequest<T> request) where T : class
    {
        var needed = new Closure(Manifest, request.AssetKey);
        // Locked before the bundles are asked for, so that a clean-up in the meantime doesn't take
        // away what this load is about to use. Finish unlocks on success and on failure.
        Lock(needed);
        LoadBundlesToMemory(needed.Bundles, request.LoadMode, progress => request.OnProgress!(progress * ProgressPartAssetBundles),
            bundles =>
            {
                if (bundles.HasErrors)
                {
                    Finish(bundles.Error);
                    return;
                }

                // This callback may run long after Load has returned, with no caller left to catch
                // an exception. It becomes the request's error instead, and the assets are
                // unlocked.
                try
                {
                    AssetMemoryCache.LoadAssets<T>(
                        request.AssetKey, needed.PlaceIn(bundles.Object!), request.ReferenceInfo,
                        progress => request.OnProgress!(ProgressPartAssetBundles + (progress * (1 - ProgressPartAssetBundles))),
                        assets => Finish(assets.Error, assets.Object?[request.AssetKey]), request.Priority);
                }
                catch (Exception mistake)
                {
                    Finish(mistake);
                }
            });

        void Finish(Exception? error, EngineObject? asset = null)
        {
            // Needs the very list that was locked, since the list object stands for the owner.
            AssetMemoryCache.UnlockAssets(needed.Names);
            if (error is not null) request.Complete(error);
            else HandOver(request, asset);
        }
    }

    private void Lock(Closure needed)
    {
        // Waits for a running clean-up to end, so that assets are locked either before the search
        // for unused bundles or after the closing, not in between.
        lock (_unloading) AssetMemoryCache.LockAssets(needed.Names);
    }

    private void LoadBundlesToMemory(
        IReadOnlyList<BundleInfo> bundles, LoadMode loadMode, OnProgress onProgress,
        OnResponse<IReadOnlyDictionary<BundleInfo, AssetBundle>> onResponse)
    {
        if (!ForceSyncBundlesLoad)
        {
            BundleLoader.LoadBundles(bundles, loadMode, onProgress, onResponse);
            return;
        }

        CoroutineManager.Instance.Dispatch(() =>
        {
            IReadOnlyDictionary<BundleInfo, AssetBundle> opened;
            try
            {
                opened = BundleLoader.GetBundles(bundles);
            }
            catch (IOException)
            {
                // Not all are in the cache.
                BundleLoader.LoadBundles(bundles, loadMode, onProgress, onResponse);
                return;
            }

            // Stands outside the try, so that an IOException thrown by the callback isn't mistaken
            // for a missing bundle and doesn't start a second load.
            onResponse.Call(opened);
        });
    }

    /// <summary>An asset and all that it needs, with the bundles that hold them.</summary>
    private sealed class Closure
    {
        private readonly ResourceSystemManifest _manifest;

        public Closure(ResourceSystemManifest manifest, string assetKey)
        {
            _manifest = manifest;
            Names = [.. manifest.GetAssetWithDependencies(assetKey).Select(asset => asset.Name)];
            // Several names can lie in one bundle, which is then asked for once.
            Bundles = [.. Names.Select(manifest.GetBundleByAssetName).Distinct()];
        }

        /// <summary>Also the owner of their lock.</summary>
        public List<string> Names { get; }

        public List<BundleInfo> Bundles { get; }

        /// <summary>
        /// Gives each asset name its open bundle: three names in two bundles make three entries.
        /// The argument must hold all of Bundles, or the lookup throws.
        /// </summary>
        public Dictionary<string, AssetBundle> PlaceIn(IReadOnlyDictionary<BundleInfo, AssetBundle> opened) =>
            Names.ToDictionary(name => name, name => opened[_manifest.GetBundleByAssetName(name)]);
    }
}
