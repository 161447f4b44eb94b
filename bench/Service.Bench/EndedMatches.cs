using System.Collections.Concurrent;
using System.Text;

namespace Service.Bench;

/// <summary>
/// Notes each match whose result a match server has written down. From then on those it tells of must get their reward, whoever is killed.
/// </summary>
internal sealed class EndedMatches : IDisposable
{
    private const string Ending = ".result";

    private readonly ConcurrentDictionary<string, string> _results = [];
    private readonly FileSystemWatcher _watcher;

    /// <param name="folder">Somewhere below it the servers keep their results.</param>
    public EndedMatches(string folder)
    {
        _watcher = new FileSystemWatcher(folder) { IncludeSubdirectories = true, InternalBufferSize = 64 * 1024 };
        _watcher.Created += (_, change) => Note(change.FullPath);
        _watcher.Renamed += (_, change) => Note(change.FullPath);
        _watcher.EnableRaisingEvents = true;
    }

    /// <summary>By the match's id: the result as text, in which the players' ids can be found. Empty when it was gone too soon.</summary>
    public IReadOnlyDictionary<string, string> Results => _results;

    public void Dispose() => _watcher.Dispose();

    /// <summary>A new folder may have had its first results before anybody watched it.</summary>
    private void Note(string path)
    {
        if (path.EndsWith(Ending, StringComparison.Ordinal)) _results.TryAdd(Path.GetFileNameWithoutExtension(path), Read(path));
        if (!Directory.Exists(path)) return;
        foreach (var file in Directory.GetFiles(path, "*" + Ending, SearchOption.AllDirectories)) Note(file);
    }

    private static string Read(string path)
    {
        try
        {
            return File.ReadAllText(path, Encoding.Latin1);
        }
        catch (IOException)
        {
            // The backend has it already.
            return "";
        }
    }
}
