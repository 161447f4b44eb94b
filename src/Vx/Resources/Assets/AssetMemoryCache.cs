using System.Collections;
using Engine;
using VX.Common.Engine;
using VX.Common.Responses;

namespace VX.ResourceSystem;

/// <summary>
/// A memory cache with the loads that are due. Whoever asks for what is on its way waits with the others. Locks are taken in this order:
/// the queue, the records, the locked keys.
/// </summary>
public abstract class AssetMemoryCache<T> : AssetMemoryCacheBase, IAssetsLoader<T> where T : LoadAssetToMemoryRequest
{
    private readonly Dictionary<IReadOnlyCollection<string>, string[]> _locks = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<string, List<IReadOnlyCollection<string>>> _assetLocks = [];
    private bool _requireSorting;

    /// <param name="assetsLoader">None: the cache loads by itself.</param>
    protected AssetMemoryCache(IAssetsLoader<T>? assetsLoader, int maxActiveLoadings) =>
        (AssetsLoader, MaxActiveLoadings) = (assetsLoader ?? this, maxActiveLoadings);

    /// <summary>What is on its way, by key; the queue is its lock.</summary>
    internal Dictionary<string, T> LoadingMap { get; } = [];

    internal List<T> LoadingQueue { get; } = [];

    protected IAssetsLoader<T> AssetsLoader { get; }

    protected int ActiveLoadings { get; set; }

    /// <summary>Somebody alive needs it, or it is on its way.</summary>
    public bool IsInUse(string assetKey)
    {
        var key = KeyOf(assetKey);
        lock (LoadingQueue)
        {
            lock (CachedAssets)
            {
                lock (_locks)
                {
                    return (CachedAssets.TryGetValue(key, out var info) && !info.IsFree()) || LoadingMap.ContainsKey(key)
                        || _assetLocks.ContainsKey(key);
                }
            }
        }
    }

    /// <summary>They count as in use until the same list unlocks them.</summary>
    public void LockAssets(IReadOnlyCollection<string> assetKeys)
    {
        lock (_locks)
        {
            string[] keys = [.. assetKeys];
            _locks[assetKeys] = keys;
            foreach (var key in keys)
            {
                if (!_assetLocks.TryGetValue(key, out var owners)) _assetLocks.Add(key, owners = []);
                owners.Add(assetKeys);
            }
        }
    }

    public void UnlockAssets(IReadOnlyCollection<string> assetKeys)
    {
        lock (_locks)
        {
            if (!_locks.Remove(assetKeys, out var keys))
                throw new KeyNotFoundException("These assets were not locked by this list.");
            foreach (var key in keys)
            {
                var owners = _assetLocks[key];
                owners.RemoveAt(owners.FindIndex(owner => ReferenceEquals(owner, assetKeys)));
                if (owners.Count == 0) _assetLocks.Remove(key);
            }
        }
    }

    /// <summary>The least urgent comes first.</summary>
    public static int CompareAssetLoadingRequests(T request1, T request2) => request1.Priority.CompareTo(request2.Priority);

    public virtual void ProcessRequest(T request) => throw new NotImplementedException();

    /// <summary>Loads at once. Those who wait for the same asset are answered too.</summary>
    public EngineObject ProcessRequestSync(T request)
    {
        lock (LoadingQueue)
        {
            var isQueued = LoadingQueue.Remove(request);
            try
            {
                var asset = Load(request) ?? throw new InvalidOperationException(Missing(request));
                if (isQueued) request.OnLoadComplete(new ObjectResponse<EngineObject>(asset));
                return asset;
            }
            catch (Exception mistake) when (isQueued)
            {
                request.OnLoadComplete(new ObjectResponse<EngineObject>(mistake));
                throw;
            }
        }
    }

    public override string ToString()
    {
        lock (CachedAssets)
        {
            return $"ActiveLoadings: {ActiveLoadings}; MaxActiveLoadings: {MaxActiveLoadings}; Assets in cache {CachedAssets.Count}:\n"
                + string.Join(", ", CachedAssets.Keys);
        }
    }

    /// <summary>Has the main thread load what is due, or the other loader: as much at once as it may.</summary>
    protected virtual void ProcessQueue()
    {
        lock (LoadingQueue)
        {
            if (AssetsLoader == this)
            {
                if (ActiveLoadings < MaxActiveLoadings) CoroutineManager.Instance.StartCoroutineInMainThread(LoadQueuedAssetsCoroutine());
                return;
            }

            while (ActiveLoadings < MaxActiveLoadings && DequeueLoadingRequest() is { } request)
            {
                ActiveLoadings++;
                request.LoadComplete += _ =>
                {
                    lock (LoadingQueue) ActiveLoadings--;
                    ProcessQueue();
                };
                AssetsLoader.ProcessRequest(request);
            }
        }
    }

    /// <summary>Called under the queue's lock.</summary>
    protected virtual void EnqueueLoadingRequest(T request)
    {
        LoadingMap.Add(request.AssetKey, request);
        LoadingQueue.Add(request);
        request.LoadComplete += _ =>
        {
            lock (LoadingQueue) LoadingMap.Remove(request.AssetKey);
        };
        _requireSorting = true;
    }

    protected virtual T? DequeueLoadingRequest()
    {
        lock (LoadingQueue)
        {
            if (LoadingQueue.Count == 0) return null;
            if (_requireSorting)
            {
                LoadingQueue.Sort(CompareAssetLoadingRequests);
                _requireSorting = false;
            }

            var first = LoadingQueue[0];
            LoadingQueue.RemoveAt(0);
            return first;
        }
    }

    /// <summary>Waits for an asset with all others who do; the last one says how urgent it is.</summary>
    protected void Join(
        string assetKey, Func<T> create, RequestPriority priority, OnProgress onProgress, Action<ObjectResponse<EngineObject>> onLoaded)
    {
        lock (LoadingQueue)
        {
            if (!LoadingMap.TryGetValue(assetKey, out var request)) EnqueueLoadingRequest(request = create());
            request.Priority = priority;
            request.ProgressChanged += onProgress;
            request.LoadComplete += onLoaded;
        }

        ProcessQueue();
    }

    /// <summary>Takes the asset from where this cache has its assets.</summary>
    protected abstract EngineObject? Load(T request);

    protected abstract string Missing(T request);

    /// <summary>Runs on the main thread.</summary>
    protected virtual IEnumerator LoadQueuedAssetsCoroutine()
    {
        while (DequeueLoadingRequest() is { } request)
        {
            ObjectResponse<EngineObject> response;
            try
            {
                response = Load(request) is { } asset
                    ? new ObjectResponse<EngineObject>(asset)
                    : new ObjectResponse<EngineObject>(new InvalidOperationException(Missing(request)));
            }
            catch (Exception mistake)
            {
                response = new ObjectResponse<EngineObject>(mistake);
            }

            lock (LoadingQueue) request.OnLoadComplete(response);
        }

        yield break;
    }

    protected override void ReleaseUnmanagedResources()
    {
        base.ReleaseUnmanagedResources();
        lock (LoadingQueue)
        {
            LoadingMap.Clear();
            LoadingQueue.Clear();
            lock (_locks)
            {
                _locks.Clear();
                _assetLocks.Clear();
            }
        }
    }
}
