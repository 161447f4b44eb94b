/*
 * Loads bundles on request, either into memory or only into the cache, and decides which open
 * bundles may be closed. Loading wraps the work in a request that is queued with the resource
 * system and answered through the main thread. Closing rests on the use of assets and scenes and
 * on the map of parent bundles, which Initialize builds with FindRelatedBundles. The search for
 * unused bundles and their closing must happen under one hold of _unloading.
 */
using VX.Common.Engine;

namespace VX.ResourceSystem;

public sealed partial class ManifestResourceProvider
{
    /// <summary>Answered on the main thread.</summary>
    /// <param name="loadToMemory">Otherwise only the files are brought into the cache.</param>
    public LoadBundlesRequest LoadBundles(
        IReadOnlyList<BundleInfo> bundleInfos, OnResponse onResponse, OnProgress? onProgress = null, bool loadToMemory = false,
        RequestPriority priority = RequestPriority.Medium, LoadMode loadMode = LoadMode.Default)
    {
        // An empty list is refused just like null, with the same exception.
        if (bundleInfos is null or { Count: 0 }) throw new ArgumentNullException(nameof(bundleInfos));
        var guarded = Guard<object>(
            $"bundles '{string.Join(", ", bundleInfos.Select(bundle => bundle.Name))}'", response => onResponse.Call(response.Error));
        var request = new LoadBundlesRequest(
            bundleInfos, response => CoroutineManager.Instance.Dispatch(() => guarded.Call(response.Error)), onProgress ?? ProgressDummy,
            loadToMemory,
            priority, GetRequestLoadMode(loadMode));
        // Set after construction because the action needs the request itself, for its mode, its
        // progress and its completion. It must be there before the request is queued.
        request.ProcessAction = () =>
        {
            if (loadToMemory)
            {
                LoadBundlesToMemory(bundleInfos, request.LoadMode, request.OnProgress!, response => request.Complete(response.Error));
            }
            else
            {
                ResourceLoader.DownloadContents(
                    bundleInfos, request.LoadMode, request.OnProgress!, response => request.Complete(response.Error));
            }
        };
        ResourceSystem!.AddRequest(request);
        return request;
    }

    /// <summary>Brings the bundles of these assets, and of all that they need, into the cache.</summary>
    public LoadBundlesRequest PreLoadAssets(
        IReadOnlyCollection<string> assetKeys, OnResponse onResponse, OnProgress? onProgress = null,
        RequestPriority priority = RequestPriority.Medium)
    {
        ArgumentNullException.ThrowIfNull(assetKeys);
        CheckKeys(assetKeys, Manifest.AssetInfos);
        // Assets that share dependencies yield them once, and the bundles are made distinct again,
        // since several assets can lie in one bundle.
        var assets = assetKeys.SelectMany(key => Manifest.GetAssetWithDependencies(key.ToLowerInvariant())).Distinct();
        return LoadBundles(
            [.. assets.Select(asset => Manifest.GetBundleByAssetName(asset.Name)).Distinct()], onResponse, onProgress, false, priority,
            LoadMode.Online);
    }

    /// <param name="unloadUsedBundles">Also those that somebody needs.</param>
    public void UnloadBundles(IEnumerable<BundleInfo> bundlesToUnload, bool unloadUsedBundles)
    {
        lock (_unloading)
        {
            // The list is built in full before any bundle is closed. One asset in use is enough to
            // keep its bundle, unless unloadUsedBundles is set.
            BundleLoader.UnloadBundles([.. bundlesToUnload.Where(bundle =>
                unloadUsedBundles || !bundle.AssetInfos.Exists(AssetMemoryCache.IsInUse))]);
        }
    }

    /// <summary>Also forgets the assets of these bundles.</summary>
    private List<BundleInfo> GetUnusedBundles()
    {
        // The caller must hold _unloading until the returned bundles are closed. Scenes are
        // cleared even where automatic unloading is off and the result is empty.
        SceneManager.ClearUnusedScenes();
        if (!AutoUnloadUnusedBundles) return [];
        List<BundleInfo> open;
        lock (BundleLoader.Bundles) open = [.. BundleLoader.Bundles.Keys];
        var candidates = open.FindAll(bundle => !IsInUse(bundle));
        // What a bundle in use needs stays too.
        var used = open.Except(candidates).Select(bundle => bundle.Name).ToHashSet();
        // Repeats until a pass keeps nothing more, because a bundle that is kept can keep others.
        // Say A is in use and needs one asset of B, while another asset of B needs C: C has only B
        // as its parent, so it stays only once B has been added to the used ones.
        while (candidates.RemoveAll(bundle =>
            _parentBundlesMap.TryGetValue(bundle.Name, out var parents) && parents.Overlaps(used) && used.Add(bundle.Name)) > 0)
        {
        }

        // The assets are dropped from the memory cache before the caller closes the bundles they
        // came from.
        AssetMemoryCache.UnloadUnusedAssets(candidates.SelectMany(bundle => bundle.AssetInfos).ToHashSet());
        return candidates;
    }

    /// <summary>
    /// A bundle with scenes is judged by its scenes alone, any other by its assets.
    /// </summary>
    private bool IsInUse(BundleInfo bundle) =>
        _sceneBundles.TryGetValue(bundle.Name, out var scenes)
            ? scenes.Exists(SceneManager.IsInUse)
            : bundle.AssetInfos.Exists(AssetMemoryCache.IsInUse);

    private HashSet<string> FindRelatedBundles(BundleInfo bundle)
    {
        var (related, processed) = (new HashSet<string>(), new HashSet<string>());
        foreach (var name in bundle.AssetInfos) Add(name);
        related.Remove(bundle.Name);
        return related;

        void Add(string name)
        {
            // Stops at names already visited, which ends circular dependencies and saves walking
            // shared ones twice.
            if (!processed.Add(name)) return;
            var key = name.ToLowerInvariant();
            var isAsset = Manifest.AssetInfos.TryGetValue(key, out var asset);
            // A name that is no asset is taken for a scene; one that is neither throws.
            foreach (var needed in (isAsset ? asset!.Dependencies : Manifest.SceneInfos[key].Dependencies)!) Add(needed);
            related.Add((isAsset ? Manifest.GetBundleByAssetName(key) : Manifest.GetBundleBySceneName(key)).Name);
        }
    }
}
