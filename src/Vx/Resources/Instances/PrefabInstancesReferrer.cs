using Engine;

namespace VX.ResourceSystem;

/// <summary>Keeps a template for as long as it is being loaded or something made of it lives. Usable from any thread.</summary>
public sealed class PrefabInstancesReferrer(string prefabName) : IReferrer
{
    private readonly Lock _lock = new();
    private readonly List<SceneObject> _prefabInstances = [];
    private readonly List<int> _lockIds = [];

    /// <summary>Each new instance clears away the destroyed ones.</summary>
    public static bool AutoClearDestroyedInstances { get; set; }

    public string PrefabName { get; } = prefabName.ToLowerInvariant();

    public void AddLock(int lockId)
    {
        lock (_lock) _lockIds.Add(lockId);
    }

    public void Unlock(int lockId)
    {
        lock (_lock) _lockIds.Remove(lockId);
    }

    public void AddInstance(SceneObject instance, int lockId)
    {
        lock (_lock)
        {
            if (AutoClearDestroyedInstances) ClearDestroyedInstances();
            _prefabInstances.Add(instance);
            _lockIds.Remove(lockId);
        }
    }

    public void ClearDestroyedInstances()
    {
        lock (_lock) _prefabInstances.RemoveAll(static instance => instance.IsGone());
    }

    public bool IsDisposed()
    {
        lock (_lock) return _lockIds.Count == 0 && _prefabInstances.TrueForAll(static instance => instance.IsGone());
    }
}

/// <summary>One referrer for each template.</summary>
public static class PrefabInstancesReferrerFactory
{
    private static readonly Dictionary<string, PrefabInstancesReferrer> Referrers = [];
    private static int _lockCounter;

    /// <summary>Each call clears away referrers that keep nothing.</summary>
    public static bool AutoClearDisposedReferrers { get; set; }

    /// <param name="lockId">Keeps the template until it is unlocked or becomes an instance.</param>
    public static PrefabInstancesReferrer GetReferrer(string name, out int lockId)
    {
        if (AutoClearDisposedReferrers) ClearDisposedReferrers();
        var key = name.ToLowerInvariant();
        lock (Referrers)
        {
            if (!Referrers.TryGetValue(key, out var referrer)) Referrers.Add(key, referrer = new PrefabInstancesReferrer(key));
            lockId = ++_lockCounter;
            referrer.AddLock(lockId);
            return referrer;
        }
    }

    public static void ClearDisposedReferrers()
    {
        lock (Referrers)
        {
            foreach (var (name, referrer) in Referrers)
            {
                if (referrer.IsDisposed()) Referrers.Remove(name);
            }
        }
    }
}
