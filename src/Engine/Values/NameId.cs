using System.Collections.Concurrent;

namespace Engine;

/// <summary>
/// Gives each name one small number for the life of the process, so that properties of materials, animators and view models are
/// found by comparing numbers. Look a name up once and keep its number.
/// </summary>
public static class NameId
{
    private static readonly ConcurrentDictionary<string, int> Ids = new(StringComparer.Ordinal);
    private static readonly List<string> Names = [""];

    /// <summary>From 1 up.</summary>
    public static int Of(string name)
    {
        if (Ids.TryGetValue(name, out var known)) return known;
        lock (Names)
        {
            if (Ids.TryGetValue(name, out known)) return known;
            var id = Names.Count;
            Names.Add(name);
            Ids[name] = id;
            return id;
        }
    }

    public static string Name(int id)
    {
        lock (Names) return id > 0 && id < Names.Count ? Names[id] : "";
    }
}
