namespace VX.ResourceSystem;

/// <summary>A provider that keeps what it has loaded.</summary>
public abstract class AssetsProviderWithMemoryCache(AssetMemoryCacheBase assetMemoryCache) : AssetsProvider, IDisposable
{
    public AssetMemoryCacheBase AssetMemoryCache => assetMemoryCache;

    public int MaxAssetsLoadingsCount { get => assetMemoryCache.MaxActiveLoadings; set => assetMemoryCache.MaxActiveLoadings = value; }

    public virtual bool IsInMemory(string assetKey) => assetMemoryCache.Contains(assetKey);

    /// <summary>An asset that somebody has loaded; this reference lasts until its referrer is gone.</summary>
    public virtual T GetAsset<T>(string assetKey, IReferrer referrer) where T : class =>
        IsInMemory(assetKey)
            ? LoadAssetRequest<T>.CastAsset(assetKey, assetMemoryCache.GetAsset(assetKey, new ReferenceInfo(referrer, "")))
            : throw new InvalidOperationException($"Asset '{assetKey}' is not in memory");

    public virtual void Dispose() => assetMemoryCache.Dispose();

    /// <summary>
    /// The way of every asset request: answered at once from memory, or else queued. Between the end of a load and this answer the caller
    /// may have let go of the asset; then he gets an error and not an asset that was released.
    /// </summary>
    /// <param name="process">Loads the asset, and hands it or the error to the request.</param>
    protected LoadAssetRequest<T> Request<T>(LoadAssetRequest<T> request, Action<LoadAssetRequest<T>> process) where T : class
    {
        if (assetMemoryCache.FindAsset(typeof(T), request.AssetKey, request.ReferenceInfo) is { } asset)
        {
            request.Complete(asset);
            return request;
        }

        request.ProcessAction = () => process(request);
        ResourceSystem!.AddRequest(request);
        return request;
    }

    /// <summary>On the main thread.</summary>
    protected void HandOver<T>(LoadAssetRequest<T> request, Engine.EngineObject? asset) where T : class =>
        VX.Common.Engine.CoroutineManager.Instance.Dispatch(() =>
        {
            if (assetMemoryCache.IsHeld(request.AssetKey, request.ReferenceInfo)) request.Complete(asset);
            else request.Complete(new OperationCanceledException($"Asset '{request.AssetKey}' was released before it was loaded"));
        });
}
