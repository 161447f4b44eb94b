using Tharn.Common.Logger;

namespace Tharn.Server.Meta;

/// <summary>
/// Results of matches on their way to the backend. Each is a file until the backend has answered, so that neither a long failure nor the
/// death of this process takes anybody's reward.
/// </summary>
public sealed class UnsentResults(string folder)
{
    public string Add(string gameId, byte[] result)
    {
        Directory.CreateDirectory(folder);
        var path = Path.Combine(folder, $"{gameId}.result");

        // Whoever looks finds it whole or not at all.
        File.WriteAllBytes(path + ".new", result);
        File.Move(path + ".new", path, overwrite: true);
        return path;
    }

    public void Remove(string path) => File.Delete(path);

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
