using Engine;
using VX.Common.Responses;

namespace VX.ResourceSystem;

/// <summary>
/// Holds what was loaded from bundles. Only the asset that is asked for is loaded; what it depends on gets a record, which keeps the
/// bundles in memory.
/// </summary>
/// <param name="assetsLoader">None: the cache takes them out of their bundles itself.</param>
public sealed class BundlesAssetMemoryCache(int maxActiveLoadings, IAssetsLoader<LoadAssetFromBundleRequest>? assetsLoader = null)
    : AssetMemoryCache<LoadAssetFromBundleRequest>(assetsLoader, maxActiveLoadings)
{
    /// <param name="mainAssetKey">In lower case.</param>
    /// <param name="assetsToLoad">It and all that it needs, each with its open bundle.</param>
    public void LoadAssets<T>(
        string mainAssetKey, IReadOnlyDictionary<string, AssetBundle> assetsToLoad, ReferenceInfo referenceInfo, OnProgress onProgress,
        OnResponse<IReadOnlyDictionary<string, EngineObject?>> onResponse, RequestPriority priority = RequestPriority.Medium)
    {
        Check(assetsToLoad, referenceInfo);
        var loaded = new LoadedAssets(assetsToLoad.Count, this, referenceInfo);
        foreach (var (name, bundle) in assetsToLoad)
        {
            var key = name.ToLowerInvariant();
            if (CheckAssetRequiresLoading<T>(key, mainAssetKey, referenceInfo, OnLoaded, out var type))
            {
                Join(
                    key, () => new LoadAssetFromBundleRequest(key, type, bundle, priority), priority,
                    progress => onProgress(loaded.Progress(key, progress)),
                    response => OnLoaded(key, new(response.Error) { Object = response.Object }));
            }
        }

        void OnLoaded(string key, ObjectResponse<EngineObject?> response)
        {
            onProgress(loaded.Progress(key, 1));
            if (loaded.Add(key, response)) onResponse(loaded.Answer());
        }
    }

    /// <summary>At once, on the main thread; throws what went wrong.</summary>
    public IReadOnlyDictionary<string, EngineObject?> LoadAssets<T>(
        string mainAssetKey, IReadOnlyDictionary<string, AssetBundle> assetsToLoad, ReferenceInfo referenceInfo)
    {
        Check(assetsToLoad, referenceInfo);
        var loaded = new LoadedAssets(assetsToLoad.Count, this, referenceInfo);
        foreach (var (name, bundle) in assetsToLoad)
        {
            var key = name.ToLowerInvariant();
            if (!CheckAssetRequiresLoading<T>(
                key, mainAssetKey, referenceInfo, (answered, response) => loaded.Add(answered, response), out var type))
            {
                continue;
            }
            lock (LoadingQueue)
            {
                var request = LoadingMap.GetValueOrDefault(key)
                    ?? new LoadAssetFromBundleRequest(key, type, bundle, RequestPriority.Medium);
                ObjectResponse<EngineObject?> response;
                try
                {
                    response = new(ProcessRequestSync(request));
                }
                catch (Exception mistake)
                {
                    response = new(mistake);
                }

                loaded.Add(key, response);
            }
        }

        var answer = loaded.Answer();
        return answer.Object ?? throw answer.Error!;
    }

    /// <summary>Of a component the whole object is loaded.</summary>
    public static Type GetAssetTypeToLoad(Type requestedAssetType) =>
        typeof(Component).IsAssignableFrom(requestedAssetType) || requestedAssetType.IsInterface ? BaseAssetType : requestedAssetType;

    protected override EngineObject? Load(LoadAssetFromBundleRequest request) =>
        request.AssetBundle.IsDestroyed ? null : request.AssetBundle.LoadAsset(request.AssetKey, GetAssetTypeToLoad(request.AssetType));

    protected override string Missing(LoadAssetFromBundleRequest request) =>
        $"'{request.AssetKey}' can't be loaded from bundle '{(request.AssetBundle.IsDestroyed ? "NULL" : request.AssetBundle.Name)}'.";

    private static void Check(IReadOnlyDictionary<string, AssetBundle> assetsToLoad, ReferenceInfo referenceInfo)
    {
        if (assetsToLoad is null or { Count: 0 }) throw new ArgumentNullException(nameof(assetsToLoad));
        ArgumentNullException.ThrowIfNull(referenceInfo);
    }

    /// <summary>Answers at once what need not be loaded.</summary>
    private bool CheckAssetRequiresLoading<T>(
        string assetKey, string mainAssetKey, ReferenceInfo referenceInfo, Action<string, ObjectResponse<EngineObject?>> onAssetLoaded,
        out Type assetType)
    {
        var isMain = assetKey == mainAssetKey;
        assetType = isMain ? GetAssetTypeToLoad(typeof(T)) : BaseAssetType;
        var asset = FindAsset(assetType, assetKey, referenceInfo);
        if (isMain && asset is null) return true;
        onAssetLoaded(assetKey, new(asset));
        return false;
    }
}
