using Engine;
using VX.Common.Extensions;
using VX.Common.Responses;

namespace VX.ResourceSystem;

/// <summary>A load that any number of callers wait for.</summary>
public class LoadingRequest<T>
{
    private readonly Lock _lock = new();
    private Action<ObjectResponse<T>>? _loadComplete;
    private ObjectResponse<T>? _response;

    public event OnProgress? ProgressChanged;

    /// <summary>Whoever comes while the others are told hears of it at once.</summary>
    public event Action<ObjectResponse<T>>? LoadComplete
    {
        add
        {
            lock (_lock)
            {
                if (_response is null)
                {
                    _loadComplete += value;
                    return;
                }
            }

            value.InvokeSafe(_response);
        }
        remove
        {
            lock (_lock) _loadComplete -= value;
        }
    }

    public virtual void OnProgressChanged(float progress) => ProgressChanged?.Invoke(progress);

    /// <summary>One who fails does not keep the answer from the others.</summary>
    public virtual void OnLoadComplete(ObjectResponse<T> response)
    {
        lock (_lock) _response = response;
        _loadComplete.InvokeSafe(response);
    }
}

/// <summary>An asset that a memory cache is to load.</summary>
public class LoadAssetToMemoryRequest(string assetKey, Type assetType, RequestPriority priority) : LoadingRequest<EngineObject>
{
    public string AssetKey => assetKey;

    public Type AssetType => assetType;

    public RequestPriority Priority { get; set; } = priority;
}

public sealed class LoadAssetFromBundleRequest(string assetKey, Type assetType, AssetBundle assetBundle, RequestPriority priority)
    : LoadAssetToMemoryRequest(assetKey, assetType, priority)
{
    public AssetBundle AssetBundle => assetBundle;
}

public sealed class LoadAssetByPathRequest(string assetKey, Type assetType, string assetPath, RequestPriority priority)
    : LoadAssetToMemoryRequest(assetKey, assetType, priority)
{
    public string AssetPath => assetPath;
}

/// <summary>Loads what a memory cache asks for.</summary>
public interface IAssetsLoader<in T> where T : LoadAssetToMemoryRequest
{
    void ProcessRequest(T request);

    EngineObject ProcessRequestSync(T request);
}
