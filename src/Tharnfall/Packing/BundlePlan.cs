using Engine;
using Workshop;

namespace Tharnfall.Packing;

/// <summary>
/// Says which files go into which bundle. Whatever grows from one description is together and alone, so that a changed creature brings one
/// bundle and nothing else.
/// </summary>
internal sealed class BundlePlan
{
    private readonly ContentLibrary _library;
    private readonly Dictionary<string, string> _grown = [];

    /// <param name="starters">The program needs them, and all that they refer to, before it can open bundles.</param>
    public BundlePlan(ContentLibrary library, BuildIndex index, IEnumerable<string> starters)
    {
        _library = library;
        foreach (var (work, entry) in index.Entries)
        {
            // "creatures/sprinter look" and "creatures/sprinter physics" are one creature.
            var name = work.Split(' ')[0].Trim('/').Replace('/', '_');
            foreach (var file in entry.Files) _grown[file.ToLowerInvariant()] = name;
        }

        foreach (var key in library.Keys)
        {
            var folder = library.NameOf(key).Split('/');
            if (folder.Length == 1 && !_grown.ContainsKey(key)) AddStarter(key);
        }

        foreach (var key in starters) AddStarter(key.ToLowerInvariant());
    }

    /// <summary>Built into the program, and in no bundle.</summary>
    public HashSet<string> Starters { get; } = [];

    /// <summary>
    /// Those of them on which other screens are built too: colours, buttons, frames. The rest says how the program is set up.
    /// </summary>
    public IEnumerable<string> Shared => Starters.Where(key => IsShared(_library.NameOf(key)));

    /// <summary>Each bundle's files. Notes that only the workshop reads are in none.</summary>
    public IEnumerable<IGrouping<string, string>> Bundles =>
        from key in _library.Keys.Order(StringComparer.Ordinal)
        where !Starters.Contains(key)
        let bundle = FindBundle(key)
        where bundle is not null
        group key by bundle;

    /// <param name="name">That of a starter, with its folders.</param>
    public static bool IsShared(string name) => name.StartsWith("ui/", StringComparison.Ordinal);

    /// <summary>The name by which a scene is loaded.</summary>
    public string? FindScene(string key) =>
        key.EndsWith(ContentLibrary.SceneEnding, StringComparison.Ordinal) ? Path.GetFileNameWithoutExtension(_library.NameOf(key)) : null;

    private string? FindBundle(string key)
    {
        var folder = _library.NameOf(key).Split('/')[0].ToLowerInvariant();
        if (folder == "examples") return null;
        // What is in a bundle with a scene counts as scenes.
        if (FindScene(key) is { } scene) return "scene_" + scene.ToLowerInvariant();
        if (_grown.TryGetValue(key, out var grown)) return grown;
        return ContentBuilder.Describes(folder) && key.EndsWith(".json", StringComparison.Ordinal) ? null : folder;
    }

    private void AddStarter(string key)
    {
        if (!Starters.Add(key)) return;
        foreach (var needed in _library.FindNeeds(key)) AddStarter(needed);
    }
}
