using Engine;
using VX.Common.Responses;

namespace VX.ResourceSystem;

/// <summary>Opens bundles and closes them again; nobody else does. Each is open once.</summary>
public sealed class BundleLoader(ResourceLoader resourceLoader) : IDisposable
{
    /// <summary>Open bundles; lock it to read it.</summary>
    internal Dictionary<BundleInfo, AssetBundle> Bundles { get; } = [];

    /// <summary>From any thread. Where all are open the answer comes at once.</summary>
    public void LoadBundles(
        IReadOnlyList<BundleInfo> bundleInfos, LoadMode loadMode, OnProgress onProgress,
        OnResponse<IReadOnlyDictionary<BundleInfo, AssetBundle>> onResponse)
    {
        if (bundleInfos.Count == 0)
        {
            onResponse.Call(new Dictionary<BundleInfo, AssetBundle>());
            return;
        }

        var loaded = new Dictionary<BundleInfo, AssetBundle?>();
        var progresses = new float[bundleInfos.Count];
        var errors = "";
        for (var index = 0; index < bundleInfos.Count; index++)
        {
            var (at, bundle) = (index, bundleInfos[index]);
            if (Find(bundle) is { } open) Record(bundle, new ObjectResponse<AssetBundle>(open));
            else resourceLoader.LoadBundle(bundle, loadMode, progress => Report(at, progress), response => Register(bundle, response));
        }

        void Report(int at, float progress)
        {
            progresses[at] = progress;
            onProgress(progresses.Sum() / progresses.Length);
        }

        void Register(BundleInfo bundle, ObjectResponse<AssetBundle> response)
        {
            if (response.Object is { IsDestroyed: true })
            {
                // Somebody took it out of this very request, and is done with it already.
                resourceLoader.LoadBundle(bundle, loadMode, static _ => { }, again => Register(bundle, again));
                return;
            }

            lock (Bundles)
            {
                if (!response.HasErrors) Bundles[bundle] = response.Object!;
            }

            Record(bundle, response);
        }

        void Record(BundleInfo bundle, ObjectResponse<AssetBundle> response)
        {
            // Somebody else may have opened it meanwhile.
            var handle = response.HasErrors ? Find(bundle) : response.Object;
            lock (loaded)
            {
                loaded.Add(bundle, handle);
                if (handle is null) errors += $"Can't load bundle '{bundle.Name}': {response.Error!.Message}\n";
                if (loaded.Count < bundleInfos.Count) return;
            }

            if (errors.Length == 0) onResponse.Call(loaded!);
            else onResponse.Call(new IOException(errors));
        }
    }

    /// <summary>At once and from the cache alone, on the main thread; throws with one line for each bundle that can't be opened.</summary>
    public Dictionary<BundleInfo, AssetBundle> GetBundles(IReadOnlyList<BundleInfo> bundleInfos)
    {
        var loaded = new Dictionary<BundleInfo, AssetBundle>();
        var errors = "";
        lock (Bundles)
        {
            foreach (var bundle in bundleInfos)
            {
                try
                {
                    if (!Bundles.TryGetValue(bundle, out var open)) Bundles.Add(bundle, open = Open(bundle));
                    loaded.Add(bundle, open);
                }
                catch (Exception mistake)
                {
                    errors += $"Can't get bundle '{bundle.Name}': {mistake.Message}\n";
                }
            }
        }

        return errors.Length == 0 ? loaded : throw new IOException(errors);
    }

    public void UnloadBundle(BundleInfo bundleInfo)
    {
        lock (Bundles)
        {
            if (Bundles.Remove(bundleInfo, out var open)) open.Unload();
        }
    }

    public void UnloadBundles(IEnumerable<BundleInfo> bundleInfos)
    {
        foreach (var bundle in bundleInfos) UnloadBundle(bundle);
    }

    /// <summary>They are forgotten at once, and closed within the next frame.</summary>
    public Task UnloadBundlesAsync(IEnumerable<BundleInfo> bundleInfos)
    {
        var closing = new List<AssetBundle>();
        lock (Bundles)
        {
            foreach (var bundle in bundleInfos)
            {
                if (Bundles.Remove(bundle, out var open)) closing.Add(open);
            }
        }

        // Closing takes next to no time. Until then nobody could open the same file again.
        foreach (var open in closing) open.Unload();
        return Task.CompletedTask;
    }

    public void Dispose()
    {
        resourceLoader.Dispose();
        lock (Bundles) UnloadBundles([.. Bundles.Keys]);
    }

    public override string ToString()
    {
        lock (Bundles) return $"Bundles in memory: {Bundles.Count}\n{string.Join(", ", Bundles.Keys.Select(bundle => bundle.Name))}";
    }

    private AssetBundle? Find(BundleInfo bundle)
    {
        lock (Bundles) return Bundles.GetValueOrDefault(bundle);
    }

    private AssetBundle Open(BundleInfo bundle)
    {
        var fileInfo = resourceLoader.FileCacheFileInfoProvider.GetFileInfo(bundle);
        if (!resourceLoader.FileCache.Contains(fileInfo)) throw new FileNotFoundException("Requested bundle not in cache");
        try
        {
            var cached = resourceLoader.FileCache.GetCachedVersion(fileInfo)!;
            return FindOpened(bundle)
                ?? (cached.IsZipEntry ? AssetBundle.LoadFromFile(cached.ZipPath!, cached.Offset) : AssetBundle.LoadFromFile(cached.Path))
                ?? throw new IOException("AssetBundle.LoadFromFile return 'null'");
        }
        catch (Exception mistake)
        {
            throw new IOException($"Failed to load bundle '{bundle.Name}': {mistake.Message}", mistake);
        }
    }

    /// <summary>The file can't be opened twice: where a request has just done it, its bundle serves.</summary>
    private AssetBundle? FindOpened(BundleInfo bundle)
    {
        lock (resourceLoader.LoadRequests)
        {
            return resourceLoader.LoadRequests.GetValueOrDefault(bundle) is ResourceLoader.LoadRequest<AssetBundle>
            {
                FileCacheRequest.InternalRequest: AssetBundleOpening { IsDone: true, AssetBundle: { IsDestroyed: false } opened },
            } ? opened : null;
        }
    }
}
