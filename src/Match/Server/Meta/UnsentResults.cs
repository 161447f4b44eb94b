using Tharn.Common.Logger;

namespace Tharn.Server.Meta;

/// <summary>
/// Results of matches on their way to the backend. Each is a file until the backend has answered, so that neither a long failure nor the
/// death of this process takes anybody's reward.
/// </summary>
public sealed class UnsentResults(string folder)
{
    /// <summary>
    /// Where nothing can be written the result goes out all the same: a full disk is no reason to keep it from the backend.
    /// </summary>
    public string Add(string gameId, byte[] result)
    {
        var path = Path.Combine(folder, $"{gameId}.result");
        try
        {
            Directory.CreateDirectory(folder);

            // Whoever looks finds it whole or not at all.
            File.WriteAllBytes(path + ".new", result);
            File.Move(path + ".new", path, overwrite: true);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The results of game {gameId} can't be kept, and are lost if the backend does not take them soon: {failure.Message}");
        }

        return path;
    }

    public void Remove(string path)
    {
        if (File.Exists(path)) File.Delete(path);
    }

    /// <summary>The backend will never take it, but somebody may want to know why.</summary>
    public string SetAside(string path)
    {
        var refused = Path.ChangeExtension(path, ".refused");
        File.Move(path, refused, overwrite: true);
        return refused;
    }

    /// <summary>What earlier tries, or an earlier process, left behind.</summary>
    public IReadOnlyList<(string Path, byte[] Result)> Find()
    {
        try
        {
            return Directory.Exists(folder)
                ? [.. Directory.GetFiles(folder, "*.result").Select(path => (path, File.ReadAllBytes(path)))]
                : [];
        }
        catch (IOException failure)
        {
            Log.Exception(failure);
            return [];
        }
    }
}
