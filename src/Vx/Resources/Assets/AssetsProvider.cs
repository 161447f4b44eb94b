using Engine;

namespace VX.ResourceSystem;

/// <summary>Loads assets and scenes by key, at once or through a request, and lets go of what nobody needs any more.</summary>
public abstract class AssetsProvider : ResourceProvider
{
    /// <summary>Stands in where a caller does not care.</summary>
    public static readonly OnProgress ProgressDummy = static _ => { };

    public SceneManager SceneManager { get; } = new();

    /// <summary>That of requests which don't say.</summary>
    public LoadMode LoadMode { get; set; }

    /// <param name="forceReferenceInfo">Keeps the asset in place of the referrer.</param>
    public abstract LoadAssetRequest<T> LoadAsset<T>(
        string assetKey, IReferrer? referrer, OnResponse<T> onResponse, OnProgress? onProgress = null,
        RequestPriority priority = RequestPriority.Medium, ReferenceInfo? forceReferenceInfo = null, LoadMode loadMode = LoadMode.Default)
        where T : class;

    /// <param name="onResponse">Told once, when all are done.</param>
    public abstract IReadOnlyList<LoadAssetRequest<T>> LoadAssets<T>(
        IReadOnlyCollection<string> assetKeys, IReferrer? referrer, OnResponse onResponse, OnProgress? onProgress = null,
        RequestPriority priority = RequestPriority.Medium, ReferenceInfo? forceReferenceInfo = null, LoadMode loadMode = LoadMode.Default)
        where T : class;

    public abstract T LoadAsset<T>(string assetKey, IReferrer? referrer, ReferenceInfo? forceReferenceInfo = null) where T : class;

    public abstract LoadSceneRequest LoadScene(
        string sceneKey, OnResponse<LoadedScene> onResponse, OnProgress? onProgress = null,
        SceneLoadMode loadSceneMode = SceneLoadMode.Single,
        RequestPriority priority = RequestPriority.Medium, LoadMode loadMode = LoadMode.Default, bool allowSceneActivation = true);

    public abstract LoadedScene LoadScene(string sceneKey, SceneLoadMode loadSceneMode = SceneLoadMode.Single);

    public virtual void UnloadScene(LoadedScene? scene) => SceneManager.UnloadScene(scene!);

    public virtual void UnloadSceneAsync(LoadedScene? scene, OnResponse onResponse) => SceneManager.UnloadSceneAsync(scene!, onResponse);

    public void Unload(string assetKey, IReferrer referrer) => Unload(assetKey, new ReferenceInfo(referrer, assetKey));

    public void Unload(string assetKey, ReferenceInfo referenceInfo) => Unload([assetKey], referenceInfo);

    /// <summary>They are no longer needed for this reason.</summary>
    public abstract void Unload(IReadOnlyCollection<string> assetKeys, ReferenceInfo referenceInfo);

    public abstract void UnloadUnused();

    public virtual Task UnloadUnusedAsync()
    {
        UnloadUnused();
        return Task.CompletedTask;
    }

    protected LoadMode GetRequestLoadMode(LoadMode loadMode) => loadMode == LoadMode.Default ? LoadMode : loadMode;

    /// <summary>Whoever is to keep the asset has to live.</summary>
    protected static ReferenceInfo GetReference(string requestKey, IReferrer? referrer, ReferenceInfo? forceReferenceInfo)
    {
        referrer = forceReferenceInfo is null ? referrer : forceReferenceInfo.Referrer;
        if (referrer?.IsDisposed() != false) throw new ArgumentNullException(nameof(referrer));
        return forceReferenceInfo ?? new ReferenceInfo(referrer, requestKey);
    }

    /// <summary>The lower-case key of an asset that a manifest has.</summary>
    protected static string FindKey<T>(string assetKey, IReadOnlyDictionary<string, T> manifest)
    {
        ArgumentNullException.ThrowIfNull(assetKey);
        var key = assetKey.ToLowerInvariant();
        return manifest.ContainsKey(key)
            ? key
            : throw new KeyNotFoundException($"The manifest has no asset '{assetKey}'. (Parameter 'assetKey')");
    }

    /// <summary>Throws with all that a manifest lacks.</summary>
    protected static void CheckKeys<T>(IReadOnlyCollection<string> assetKeys, IReadOnlyDictionary<string, T> manifest)
    {
        List<string> missing = [.. assetKeys.Where(key => !manifest.ContainsKey(key.ToLowerInvariant()))];
        if (missing.Count > 0)
            throw new KeyNotFoundException($"{missing.Count} of {assetKeys.Count} requested assets not found in manifest:\n{string.Join(",", missing)}");
    }

    /// <summary>Starts one request for each key and counts their answers.</summary>
    protected IReadOnlyList<LoadAssetRequest<T>> LoadEach<T>(
        IReadOnlyCollection<string> assetKeys, OnResponse onResponse, OnProgress? onProgress,
        Func<string, OnResponse<T>, OnProgress, LoadAssetRequest<T>> load)
        where T : class
    {
        var requests = new List<LoadAssetRequest<T>>(assetKeys.Count);
        var progresses = new float[assetKeys.Count];
        var failed = new List<string>();
        var answered = 0;
        foreach (var key in assetKeys)
        {
            var at = requests.Count;
            requests.Add(load(key, response => Count(key, response.HasErrors), progress => Report(at, progress)));
        }

        if (assetKeys.Count == 0) onResponse.Call();
        return requests;

        void Report(int at, float progress)
        {
            if (onProgress is null) return;
            float share;
            lock (progresses)
            {
                progresses[at] = progress;
                share = progresses.Sum() / progresses.Length;
            }

            onProgress(share);
        }

        void Count(string key, bool hasFailed)
        {
            lock (failed)
            {
                if (hasFailed) failed.Add(key);
                if (++answered < progresses.Length) return;
            }

            onResponse.Call(failed.Count == 0
                ? null
                : new InvalidOperationException("Failed to load assets: " + string.Join(", ", failed)));
        }
    }

    /// <summary>A caller whose callback fails harms nobody but himself.</summary>
    protected static OnResponse<T> Guard<T>(string what, OnResponse<T> onResponse) => response =>
    {
        try
        {
            onResponse(response);
        }
        catch (Exception mistake)
        {
            EngineLog.Error($"Error in response handler for requested {what} : {mistake.Message}\n{mistake.StackTrace}");
        }
    };
}
