/*
 * Lets callers load and unload bundled content straight from a ResourceSystem. The members of the
 * extension block reach the ManifestResourceProvider through the private Provider property and
 * pass their arguments on, so the real work lies in that provider. Overloads that take a
 * SceneObject wrap it in a GameObjectReferrer first and then call their IReferrer twin. The two
 * methods ahead of the block work on the provider itself and tell which bundles the file cache
 * already holds.
 */
using Engine;

namespace VX.ResourceSystem;

/// <summary>The manifest's provider, reached through the resource system that it is bound to.</summary>
public static class ManifestResourceProviderExtensions
{
    /// <summary>
    /// Turns the bundle into file info first, because FileCache is asked by that and not by
    /// BundleInfo. The cache is asked again on each call, so the answer can change as files come
    /// and go.
    /// </summary>
    public static bool IsInCache(this ManifestResourceProvider provider, BundleInfo bundleInfo) =>
        provider.ResourceLoader.FileCache.Contains(provider.ResourceLoader.FileCacheFileInfoProvider.GetFileInfo(bundleInfo));

    /// <summary>What is still to be downloaded.</summary>
    public static List<BundleInfo> GetUncachedBundleInfos(this ManifestResourceProvider provider) =>
        [.. provider.Manifest.BundleInfos.Values.Where(bundle => !provider.IsInCache(bundle))];

    extension(ResourceSystem resourceSystem)
    {
        // Looked up again on each access, so nothing is kept here between calls. The resource
        // system needs a ManifestResourceProvider before the members below can work.
        private ManifestResourceProvider Provider => resourceSystem.GetResourceProvider<ManifestResourceProvider>();

        // T follows from onResponse, so callers needn't name it. Wrapping the referrer is what
        // makes the compiler pick the IReferrer overload below; with the bare SceneObject this
        // method would call itself.
        public LoadAssetRequest<T> LoadAsset<T>(
            string assetKey, SceneObject referrer, OnResponse<T> onResponse, OnProgress? onProgress = null,
            RequestPriority priority = RequestPriority.Medium,
            ReferenceInfo? forceReferenceInfo = null, LoadMode loadMode = LoadMode.Default) where T : class =>
            resourceSystem.LoadAsset(
                assetKey, GameObjectReferrer.Create(referrer), onResponse, onProgress, priority, forceReferenceInfo, loadMode);

        public LoadAssetRequest<T> LoadAsset<T>(
            string assetKey, IReferrer referrer, OnResponse<T> onResponse, OnProgress? onProgress = null,
            RequestPriority priority = RequestPriority.Medium,
            ReferenceInfo? forceReferenceInfo = null, LoadMode loadMode = LoadMode.Default) where T : class =>
            resourceSystem.Provider.LoadAsset(assetKey, referrer, onResponse, onProgress, priority, forceReferenceInfo, loadMode);

        // The callback isn't generic here, so T can't be inferred and callers have to write it
        // out.
        public IReadOnlyList<LoadAssetRequest<T>> LoadAssets<T>(
            IReadOnlyCollection<string> assetKeys, SceneObject referrer, OnResponse onResponse, OnProgress? onProgress = null,
            RequestPriority priority = RequestPriority.Medium, ReferenceInfo? forceReferenceInfo = null,
            LoadMode loadMode = LoadMode.Default) where T : class =>
            resourceSystem.LoadAssets<T>(
                assetKeys, GameObjectReferrer.Create(referrer), onResponse, onProgress, priority, forceReferenceInfo, loadMode);

        public IReadOnlyList<LoadAssetRequest<T>> LoadAssets<T>(
            IReadOnlyCollection<string> assetKeys, IReferrer referrer, OnResponse onResponse, OnProgress? onProgress = null,
            RequestPriority priority = RequestPriority.Medium, ReferenceInfo? forceReferenceInfo = null,
            LoadMode loadMode = LoadMode.Default) where T : class =>
            resourceSystem.Provider.LoadAssets<T>(assetKeys, referrer, onResponse, onProgress, priority, forceReferenceInfo, loadMode);

        // Takes bundles instead of asset keys, and no referrer. The list from
        // GetUncachedBundleInfos fits as bundleInfos, for instance to fetch what the file cache
        // lacks.
        public LoadBundlesRequest LoadBundles(
            IReadOnlyList<BundleInfo> bundleInfos, OnResponse onResponse, OnProgress? onProgress = null, bool loadToMemory = false,
            RequestPriority priority = RequestPriority.Medium, LoadMode loadMode = LoadMode.Default) =>
            resourceSystem.Provider.LoadBundles(bundleInfos, onResponse, onProgress, loadToMemory, priority, loadMode);

        // Takes neither a referrer nor an asset type, and its callback isn't typed to an asset. To
        // receive an asset, call LoadAsset.
        public LoadBundlesRequest PreLoadAssets(
            IReadOnlyCollection<string> assetKeys, OnResponse onResponse, OnProgress? onProgress = null,
            RequestPriority priority = RequestPriority.Medium) =>
            resourceSystem.Provider.PreLoadAssets(assetKeys, onResponse, onProgress, priority);

        public LoadSceneRequest LoadScene(
            string sceneKey, OnResponse<LoadedScene> onResponse, OnProgress? onProgress = null,
            SceneLoadMode loadSceneMode = SceneLoadMode.Single,
            RequestPriority priority = RequestPriority.Medium, LoadMode loadMode = LoadMode.Default, bool allowSceneActivation = true) =>
            resourceSystem.Provider.LoadScene(sceneKey, onResponse, onProgress, loadSceneMode, priority, loadMode, allowSceneActivation);

        // Unloading has no overload for a SceneObject. Whoever loaded with one has to pass a
        // referrer from GameObjectReferrer.Create, or a ReferenceInfo.
        public void Unload(string assetKey, IReferrer referrer) => resourceSystem.Provider.Unload(assetKey, referrer);

        public void Unload(string assetKey, ReferenceInfo referenceInfo) => resourceSystem.Provider.Unload(assetKey, referenceInfo);

        public void Unload(IReadOnlyCollection<string> assetKeys, ReferenceInfo referenceInfo) =>
            resourceSystem.Provider.Unload(assetKeys, referenceInfo);

        public void UnloadWithDependencies(string assetKey, IReferrer referrer) =>
            resourceSystem.Provider.UnloadWithDependencies(assetKey, referrer);

        public void UnloadWithDependencies(string assetKey, ReferenceInfo referenceInfo) =>
            resourceSystem.Provider.UnloadWithDependencies(assetKey, referenceInfo);

        public void UnloadUnused() => resourceSystem.Provider.UnloadUnused();
    }
}
