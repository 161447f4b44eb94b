using Engine;

namespace VX.ResourceSystem;

/// <summary>One asset on its way.</summary>
/// <param name="assetKey">In lower case.</param>
/// <param name="referenceInfo">Keeps the asset once it is loaded.</param>
public class LoadAssetRequest<T>(
    string assetKey, ReferenceInfo referenceInfo, OnResponse<T> onResponse, OnProgress? onProgress, RequestPriority priority,
    LoadMode loadMode)
    : NetResourceRequest<T>(loadMode, onResponse, onProgress, priority) where T : class
{
    public string AssetKey => assetKey;

    public ReferenceInfo ReferenceInfo => referenceInfo;

    /// <summary>The asset itself, or its component of the wanted class.</summary>
    public static T CastAsset(string assetKey, EngineObject? asset) => asset switch
    {
        T wanted => wanted,
        SceneObject template when template.GetComponent<T>() is { } component => component,
        null => throw new InvalidOperationException($"Unknown error occured while loading asset '{assetKey}'"),
        _ => throw new InvalidCastException(
            $"Asset '{assetKey}' requested for load with wrong type '{typeof(T).Name}', instead of '{asset.GetType().Name}' real asset type"),
    };

    public override string GetKey() => assetKey;

    public void Complete(EngineObject? asset)
    {
        T wanted;
        try
        {
            wanted = CastAsset(assetKey, asset);
        }
        catch (Exception mistake)
        {
            Complete(mistake);
            return;
        }

        base.Complete(wanted);
    }
}

/// <summary>A part of an asset on its way.</summary>
public class LoadSubAssetRequest<T>(OnResponse<T> onResponse, OnProgress? onProgress, RequestPriority priority, LoadMode loadMode)
    : NetResourceRequest<T>(loadMode, onResponse, onProgress, priority);

/// <summary>Several bundles on their way.</summary>
/// <param name="loadToMemory">Otherwise only their files are brought into the cache.</param>
public class LoadBundlesRequest(
    IReadOnlyList<BundleInfo> bundleInfos, OnResponse onResponse, OnProgress? onProgress, bool loadToMemory, RequestPriority priority,
    LoadMode loadMode)
    : SimpleRequest(onResponse, onProgress, priority)
{
    public IReadOnlyList<BundleInfo> BundleInfos => bundleInfos;

    public bool LoadToMemory => loadToMemory;

    public LoadMode LoadMode => loadMode;
}
