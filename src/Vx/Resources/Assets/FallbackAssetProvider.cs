using Engine;

namespace VX.ResourceSystem;

/// <summary>
/// Asks one provider, and where that fails another one, such as downloaded content with the shipped one behind it. An error means that
/// neither has it. Both belong to whoever made them.
/// </summary>
public sealed class FallbackAssetProvider(
    AssetsProviderWithMemoryCache mainAssetsProvider, AssetsProviderWithMemoryCache defaultAssetsProvider)
    : AssetsProviderWithMemoryCache(mainAssetsProvider.AssetMemoryCache)
{
    public AssetsProviderWithMemoryCache MainAssetsProvider => mainAssetsProvider;

    public AssetsProviderWithMemoryCache DefaultAssetsProvider => defaultAssetsProvider;

    public override LoadAssetRequest<T> LoadAsset<T>(
        string assetKey, IReferrer? referrer, OnResponse<T> onResponse, OnProgress? onProgress = null,
        RequestPriority priority = RequestPriority.Medium, ReferenceInfo? forceReferenceInfo = null, LoadMode loadMode = LoadMode.Default)
    {
        return Load(Ask, onResponse, static request => new LoadAssetRequestWrapper<T>(request),
            static (wrapper, inner) => wrapper.SetInnerRequest(inner));

        LoadAssetRequest<T> Ask(AssetsProvider provider, OnResponse<T> response) =>
            provider.LoadAsset(assetKey, referrer, response, onProgress, priority, forceReferenceInfo, loadMode);
    }

    public override IReadOnlyList<LoadAssetRequest<T>> LoadAssets<T>(
        IReadOnlyCollection<string> assetKeys, IReferrer? referrer, OnResponse onResponse, OnProgress? onProgress = null,
        RequestPriority priority = RequestPriority.Medium, ReferenceInfo? forceReferenceInfo = null, LoadMode loadMode = LoadMode.Default)
    {
        return Load<IReadOnlyList<LoadAssetRequest<T>>, List<LoadAssetRequest<T>>, object?>(
            Ask, response => onResponse.Call(response.Error), static requests => [.. requests], static (list, requests) =>
            {
                list.Clear();
                list.AddRange(requests);
            });

        IReadOnlyList<LoadAssetRequest<T>> Ask(AssetsProvider provider, OnResponse<object?> response) => provider.LoadAssets<T>(
            assetKeys, referrer, answer => response.Call(answer.Error), onProgress, priority, forceReferenceInfo, loadMode);
    }

    public override LoadSceneRequest LoadScene(
        string sceneKey, OnResponse<LoadedScene> onResponse, OnProgress? onProgress = null,
        SceneLoadMode loadSceneMode = SceneLoadMode.Single,
        RequestPriority priority = RequestPriority.Medium, LoadMode loadMode = LoadMode.Default, bool allowSceneActivation = true)
    {
        return Load(Ask, onResponse, static request => new LoadSceneRequestWrapper(request),
            static (wrapper, inner) => wrapper.SetInnerRequest(inner));

        LoadSceneRequest Ask(AssetsProvider provider, OnResponse<LoadedScene> response) =>
            provider.LoadScene(sceneKey, response, onProgress, loadSceneMode, priority, loadMode, allowSceneActivation);
    }

    public override T LoadAsset<T>(string assetKey, IReferrer? referrer, ReferenceInfo? forceReferenceInfo = null) =>
        Try(provider => provider.LoadAsset<T>(assetKey, referrer, forceReferenceInfo));

    public override LoadedScene LoadScene(string sceneKey, SceneLoadMode loadSceneMode = SceneLoadMode.Single) =>
        Try(provider => provider.LoadScene(sceneKey, loadSceneMode));

    public override void Unload(IReadOnlyCollection<string> assetKeys, ReferenceInfo referenceInfo) =>
        InBoth(provider => provider.Unload(assetKeys, referenceInfo));

    public override void UnloadUnused() => InBoth(static provider => provider.UnloadUnused());

    public override bool IsInMemory(string assetKey) => FindIn(provider => provider.IsInMemory(assetKey));

    /// <summary>Null where neither has it in memory.</summary>
    public override T GetAsset<T>(string assetKey, IReferrer referrer) => FindIn(provider => provider.GetAsset<T>(assetKey, referrer))!;

    public override void Dispose()
    {
    }

    /// <param name="wrap">Makes what the caller keeps, whoever answers in the end.</param>
    private TWrapper Load<TRequest, TWrapper, TResult>(
        Func<AssetsProvider, OnResponse<TResult>, TRequest> ask, OnResponse<TResult> onResponse, Func<TRequest, TWrapper> wrap,
        Action<TWrapper, TRequest> replace) where TRequest : class where TWrapper : class
    {
        var gate = new Lock();
        TWrapper? wrapper = null;
        TRequest? second = null;
        TRequest first;
        try
        {
            first = ask(mainAssetsProvider, response =>
            {
                if (response.HasErrors) AskDefault();
                else onResponse(response);
            });
        }
        catch (Exception)
        {
            return wrap(ask(defaultAssetsProvider, onResponse));
        }

        lock (gate) return wrapper = wrap(second ?? first);

        void AskDefault()
        {
            try
            {
                var request = ask(defaultAssetsProvider, onResponse);
                lock (gate)
                {
                    second = request;
                    if (wrapper is not null) replace(wrapper, request);
                }
            }
            catch (Exception mistake)
            {
                onResponse.Call(mistake);
            }
        }
    }

    private T Try<T>(Func<AssetsProvider, T> load)
    {
        try
        {
            return load(mainAssetsProvider);
        }
        catch (Exception)
        {
            return load(defaultAssetsProvider);
        }
    }

    private void InBoth(Action<AssetsProvider> action) => FindIn<object>(provider =>
    {
        action(provider);
        return null;
    });

    /// <summary>What the first of them has; one that fails has nothing.</summary>
    private T? FindIn<T>(Func<AssetsProviderWithMemoryCache, T?> find)
    {
        foreach (var provider in (ReadOnlySpan<AssetsProviderWithMemoryCache>)[mainAssetsProvider, defaultAssetsProvider])
        {
            try
            {
                if (find(provider) is { } found and not false) return found;
            }
            catch (Exception)
            {
                // The other one is asked.
            }
        }

        return default;
    }
}
