using Tharn.Common.Logger;

namespace Tharn.Server.Meta;

/// <summary>
/// Results of matches on their way to the backend. Each is a file until the backend has answered, so that neither a long failure nor the
/// death of this process takes anybody's reward.
/// </summary>
public sealed class UnsentResults(string folder)
{
    private readonly HashSet<string> _waiting = [.. List(folder)];

    /// <summary>Those that have no file yet.</summary>
    private readonly Dictionary<string, byte[]> _unwritten = [];

    /// <summary>Those of the waiting that the backend knows nothing of, and when it is asked again.</summary>
    private readonly Dictionary<string, double> _refused = [];

    /// <summary>Whether the backend is still to answer for some, also for what an earlier process left.</summary>
    public bool HasAny
    {
        get
        {
            lock (_waiting) return _waiting.Count > _refused.Count;
        }
    }

    public int RefusedCount
    {
        get
        {
            lock (_waiting) return _refused.Count;
        }
    }

    /// <summary>
    /// Where nothing can be written the result goes out all the same: a full disk is no reason to keep it from the backend. The backend may
    /// have the same disk, so it stays in memory until one of the two has room.
    /// </summary>
    public string Add(string gameId, byte[] result)
    {
        var path = Path.Combine(folder, $"{gameId}.result");
        lock (_waiting)
        {
            _waiting.Add(path);
            _unwritten[path] = result;
        }

        if (TryWrite(path, result) is { } failure)
            Log.Error($"The results of game {gameId} can't be kept, and are lost if this server ends before the backend has them: {failure}");

        return path;
    }

    public async Task<byte[]> Read(string path)
    {
        lock (_waiting)
        {
            if (_unwritten.TryGetValue(path, out var result)) return result;
        }

        return await File.ReadAllBytesAsync(path).ConfigureAwait(false);
    }

    /// <summary>The backend does not take it, and perhaps never will. True the first time.</summary>
    public bool Refuse(string path, double askAgainS)
    {
        lock (_waiting)
        {
            var isNew = !_refused.ContainsKey(path);
            if (_waiting.Contains(path)) _refused[path] = askAgainS;
            return isNew;
        }
    }

    public bool IsDue(string path, double nowS)
    {
        lock (_waiting) return !_refused.TryGetValue(path, out var askAgainS) || askAgainS <= nowS;
    }

    /// <summary>Nothing waits that is kept nowhere.</summary>
    public void ForgetIfGone(string path)
    {
        lock (_waiting)
        {
            if (!_unwritten.ContainsKey(path) && !File.Exists(path)) Forget(path);
        }
    }

    public void Remove(string path)
    {
        lock (_waiting)
        {
            // A full disk has taken the beginning of it.
            foreach (var file in (string[])[path, path + ".new"])
            {
                if (File.Exists(file)) File.Delete(file);
            }

            Forget(path);
        }
    }

    /// <summary>Nobody can read it, but somebody may want to know why.</summary>
    public string SetAside(string path)
    {
        var unreadable = Path.ChangeExtension(path, ".refused");
        File.Move(path, unreadable, overwrite: true);
        Forget(path);
        return unreadable;
    }

    /// <summary>
    /// What earlier tries, or an earlier process, left behind. An operator may have deleted some, or another server have sent them.
    /// </summary>
    public IReadOnlyList<string> Find()
    {
        KeyValuePair<string, byte[]>[] unwritten;
        lock (_waiting) unwritten = [.. _unwritten];
        foreach (var (path, result) in unwritten) TryWrite(path, result);

        var found = List(folder);
        lock (_waiting)
        {
            foreach (var path in _waiting.ToArray()) ForgetIfGone(path);
            _waiting.UnionWith(found);
            return [.. found.Union(_unwritten.Keys)];
        }
    }

    private static string[] List(string folder) => Directory.Exists(folder) ? Directory.GetFiles(folder, "*.result") : [];

    /// <summary>Null when it is written, otherwise the reason.</summary>
    private string? TryWrite(string path, byte[] result)
    {
        try
        {
            Write(path, result);
            return null;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return failure.Message;
        }
    }

    private void Write(string path, byte[] result)
    {
        Directory.CreateDirectory(folder);

        // Whoever looks finds it whole or not at all.
        File.WriteAllBytes(path + ".new", result);
        lock (_waiting)
        {
            // The backend may have it by now.
            if (_unwritten.ContainsKey(path)) File.Move(path + ".new", path, overwrite: true);
            else File.Delete(path + ".new");
            _unwritten.Remove(path);
        }
    }

    private void Forget(string path)
    {
        lock (_waiting)
        {
            _waiting.Remove(path);
            _unwritten.Remove(path);
            _refused.Remove(path);
        }
    }
}
