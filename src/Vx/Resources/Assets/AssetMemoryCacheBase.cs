using Engine;

namespace VX.ResourceSystem;

/// <summary>
/// The assets that a provider has loaded, by lower-case key, with those who need them. Nothing leaves by itself: what nobody needs goes
/// when somebody unloads.
/// </summary>
public abstract class AssetMemoryCacheBase : IDisposable
{
    /// <summary>Who asks for this class takes an asset of any.</summary>
    public static readonly Type BaseAssetType = typeof(EngineObject);

    public int MaxActiveLoadings { get; set; }

    /// <summary>Lock it to read it.</summary>
    internal Dictionary<string, CachedAssetInfo> CachedAssets { get; } = [];

    public bool Contains(string assetKey)
    {
        var key = KeyOf(assetKey);
        lock (CachedAssets) return CachedAssets.ContainsKey(key);
    }

    public bool Contains<TAsset>(string assetKey)
    {
        var key = KeyOf(assetKey);
        lock (CachedAssets) return CachedAssets.TryGetValue(key, out var info) && IsRequiredType(typeof(TAsset), info.Asset);
    }

    public EngineObject? GetAsset(string assetKey, ReferenceInfo referenceInfo, bool throwException = true)
    {
        var key = KeyOf(assetKey);
        ArgumentNullException.ThrowIfNull(referenceInfo);
        lock (CachedAssets)
        {
            if (CachedAssets.TryGetValue(key, out var info))
            {
                info.AddReference(referenceInfo);
                return info.Asset;
            }
        }

        return throwException ? throw new KeyNotFoundException($"Asset with key '{key}' not found in cache, use load before") : null;
    }

    /// <summary>Looks and takes in one step, so that nobody unloads it in between.</summary>
    public EngineObject? FindAsset(Type requiredType, string assetKey, ReferenceInfo referenceInfo)
    {
        lock (CachedAssets)
        {
            if (!CachedAssets.TryGetValue(assetKey, out var info) || !IsRequiredType(requiredType, info.Asset)) return null;
            info.AddReference(referenceInfo);
            return info.Asset;
        }
    }

    /// <summary>It is in memory, and this reference is one of those that keep it there.</summary>
    public bool IsHeld(string assetKey, ReferenceInfo referenceInfo)
    {
        lock (CachedAssets)
        {
            return referenceInfo.Referrer?.IsDisposed() == false
                && CachedAssets.TryGetValue(assetKey, out var info) && info.ContainsReference(referenceInfo);
        }
    }

    /// <param name="assetKey">In lower case.</param>
    /// <param name="asset">None: only the reference counts.</param>
    public void AddAsset(string assetKey, EngineObject? asset, ReferenceInfo referenceInfo)
    {
        lock (CachedAssets)
        {
            if (CachedAssets.TryGetValue(assetKey, out var info))
            {
                info.AddReference(referenceInfo);
                info.Asset = asset ?? info.Asset;
            }
            else
            {
                CachedAssets.Add(assetKey, new CachedAssetInfo(assetKey, asset, referenceInfo));
            }
        }
    }

    /// <summary>Drops a reference, and then everything that nobody needs; answers what went.</summary>
    public List<string> UnloadAssets(IReadOnlyCollection<string> assetKeys, ReferenceInfo referenceInfo)
    {
        lock (CachedAssets)
        {
            foreach (var key in assetKeys)
            {
                if (CachedAssets.TryGetValue(key, out var info)) info.RemoveReference(referenceInfo);
            }

            return UnloadUnusedAssets();
        }
    }

    /// <param name="keysToUnload">None: any.</param>
    public List<string> UnloadUnusedAssets(IReadOnlySet<string>? keysToUnload = null)
    {
        lock (CachedAssets)
        {
            // Each is asked, also where it stays: it forgets who is gone.
            List<string> keys = [.. from info in CachedAssets where info.Value.IsFree()
                && keysToUnload?.Contains(info.Key) != false select info.Key];
            foreach (var key in keys) CachedAssets.Remove(key);
            return keys;
        }
    }

    /// <summary>True when the asset went.</summary>
    /// <param name="referenceInfo">None: whoever needs it.</param>
    public bool UnloadAsset(string assetKey, ReferenceInfo? referenceInfo = null)
    {
        var key = KeyOf(assetKey);
        lock (CachedAssets)
        {
            if (!CachedAssets.TryGetValue(key, out var info)) return false;
            if (referenceInfo is not null)
            {
                info.RemoveReference(referenceInfo);
                if (!info.IsFree()) return false;
            }

            return CachedAssets.Remove(key);
        }
    }

    public virtual void Dispose() => ReleaseUnmanagedResources();

    /// <summary>Nothing but exactly the class will do: a template asked for as a picture must not pass for one.</summary>
    public static bool IsRequiredType(Type requiredType, EngineObject? asset) =>
        asset.IsAlive() && (requiredType == BaseAssetType || asset.GetType() == requiredType);

    protected virtual void ReleaseUnmanagedResources()
    {
        lock (CachedAssets) CachedAssets.Clear();
    }

    protected static string KeyOf(string assetKey)
    {
        ArgumentNullException.ThrowIfNull(assetKey);
        return assetKey.ToLowerInvariant();
    }
}
