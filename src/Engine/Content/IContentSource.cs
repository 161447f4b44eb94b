namespace Engine;

/// <summary>Where content files come from: a folder, a bundle, or texts in a test. Keys are lower-case file names.</summary>
public interface IContentSource
{
    /// <summary>Each file's key and the name that people know it by.</summary>
    IEnumerable<(string Key, string Name)> Files { get; }

    /// <summary>Null where the source has no such file.</summary>
    byte[]? Read(string key);
}

/// <summary>Has files that no source of a library has yet, and brings them when somebody asks for them.</summary>
public interface IContentReserve
{
    /// <summary>False while whoever asks would have to wait: what can come later is asked for again.</summary>
    bool IsReady => true;

    /// <param name="key">In lower case.</param>
    bool Has(string key);

    /// <summary>Adds the source that has it, and those of all that it needs.</summary>
    void Bring(string key);
}

/// <summary>All files below a folder. File names must differ over the whole tree, whatever folder they are in.</summary>
public sealed class FolderSource : IContentSource
{
    private readonly Dictionary<string, string> _paths = new(StringComparer.Ordinal);

    public FolderSource(string folder)
    {
        Folder = Path.GetFullPath(folder);
        if (!Directory.Exists(Folder)) throw new DirectoryNotFoundException($"There is no content folder {Folder}.");
        var problems = new List<ContentProblem>();
        foreach (var path in Directory.EnumerateFiles(Folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            var key = Path.GetFileName(path).ToLowerInvariant();
            // Notes for people are no content.
            if (key.StartsWith('.') || key.EndsWith(".md", StringComparison.Ordinal) || _paths.TryAdd(key, path)) continue;
            problems.Add(new ContentProblem(NameOf(path), 0, "", "", $"the same file name as {NameOf(_paths[key])}"));
        }

        Problems = problems;
    }

    public string Folder { get; }

    /// <summary>The folder of that name beside the program, or in the nearest folder above it.</summary>
    public static FolderSource FindAbove(string name) => new(
        SeekAbove(name)
            ?? throw new DirectoryNotFoundException($"There is no folder \"{name}\" beside or above {AppContext.BaseDirectory}."));

    /// <inheritdoc cref="FindAbove"/>
    public static string? SeekAbove(string name)
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
        {
            var folder = Path.Combine(at.FullName, name);
            if (Directory.Exists(folder)) return folder;
        }

        return null;
    }

    /// <summary>Files that can't be reached because others have their name.</summary>
    public IReadOnlyList<ContentProblem> Problems { get; }

    public IEnumerable<(string Key, string Name)> Files => _paths.Select(pair => (pair.Key, NameOf(pair.Value)));

    public byte[]? Read(string key) => _paths.TryGetValue(key, out var path) ? File.ReadAllBytes(path) : null;

    private string NameOf(string path) => Path.GetRelativePath(Folder, path).Replace('\\', '/');
}

/// <summary>Content held in memory.</summary>
public sealed class TextSource : IContentSource
{
    private readonly Dictionary<string, (string Name, byte[] Data)> _files = new(StringComparer.Ordinal);

    public string this[string name]
    {
        set => _files[name.ToLowerInvariant()] = (name, System.Text.Encoding.UTF8.GetBytes(value));
    }

    public IEnumerable<(string Key, string Name)> Files => _files.Select(pair => (pair.Key, pair.Value.Name));

    public byte[]? Read(string key) => _files.TryGetValue(key, out var file) ? file.Data : null;
}
