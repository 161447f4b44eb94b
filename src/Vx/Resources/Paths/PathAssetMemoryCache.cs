/*
 * Loads assets by path and keeps them under a key, together with the reference they were asked for
 * with. Both entry points try FindAsset first and load what it doesn't find, LoadAsset through
 * Join and a callback, LoadAssetSync before it returns. Subclasses supply the Load that turns a
 * path and a type into an object.
 */
using Engine;

namespace VX.ResourceSystem;

/// <summary>Holds what was loaded by a path.</summary>
public abstract class PathAssetMemoryCache(int maxActiveLoadings) : AssetMemoryCache<LoadAssetByPathRequest>(null, maxActiveLoadings)
{
    public void LoadAsset<T>(
        string assetKey, string assetPath, ReferenceInfo referenceInfo, OnProgress onProgress, OnResponse<EngineObject> onResponse,
        RequestPriority priority = RequestPriority.Medium)
    {
        ArgumentNullException.ThrowIfNull(referenceInfo);
        // A hit is answered without a request, so onProgress hears nothing.
        if (FindAsset(typeof(T), assetKey, referenceInfo) is { } cached)
        {
            onResponse.Call(cached);
            return;
        }

        Join(assetKey, () => new LoadAssetByPathRequest(assetKey, typeof(T), assetPath, priority), priority, onProgress, response =>
        {
            if (response.HasErrors)
            {
                onResponse.Call(new InvalidOperationException($"Can't load asset '{assetKey}': {response.Error!.Message}"));
                return;
            }

            // Added with this call's own reference, and before onResponse runs, so the asset is
            // already in the cache when the caller gets it.
            AddAsset(assetKey, response.Object, referenceInfo);
            onResponse(response);
        });
    }

    public EngineObject LoadAssetSync<T>(string assetKey, string assetPath, ReferenceInfo referenceInfo)
    {
        ArgumentNullException.ThrowIfNull(referenceInfo);
        if (FindAsset(typeof(T), assetKey, referenceInfo) is { } cached) return cached;
        // Held until the asset is added. A request that LoadingMap already has for the key is
        // processed here instead of a new one.
        lock (LoadingQueue)
        {
            var asset = ProcessRequestSync(
                LoadingMap.GetValueOrDefault(assetKey)
                    ?? new LoadAssetByPathRequest(assetKey, typeof(T), assetPath, RequestPriority.Medium));
            AddAsset(assetKey, asset, referenceInfo);
            return asset;
        }
    }

    protected abstract EngineObject? Load(string assetPath, Type assetType);

    protected override EngineObject? Load(LoadAssetByPathRequest request) => Load(request.AssetPath, request.AssetType);

    protected override string Missing(LoadAssetByPathRequest request) =>
        $"'{request.AssetKey}' can't be loaded from resources '{request.AssetPath}'.";
}

/// <summary>Holds what was loaded from the program's built-in resources.</summary>
public sealed class ResourceFolderAssetMemoryCache(int maxActiveLoadings) : PathAssetMemoryCache(maxActiveLoadings)
{
    /// <summary>
    /// Gives null instead of throwing when the current Runtime has no Content.
    /// </summary>
    protected override EngineObject? Load(string assetPath, Type assetType) =>
        (EngineObject?)Runtime.Current.Content?.LoadResource(assetPath, BundlesAssetMemoryCache.GetAssetTypeToLoad(assetType));
}
