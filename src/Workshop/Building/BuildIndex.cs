using System.Text.Json;
using Engine;

namespace Workshop;

/// <summary>What the cache holds, and of which texts and recipes it was made.</summary>
internal sealed class BuildIndex
{
    public const string FileName = ".built.json";

    private static readonly JsonSerializerOptions Options = new() { WriteIndented = true };

    public Dictionary<string, BuildEntry> Entries { get; init; } = [];

    public static BuildIndex Read(string folder)
    {
        try
        {
            return JsonSerializer.Deserialize<BuildIndex>(File.ReadAllBytes(Path.Combine(folder, FileName))) ?? new BuildIndex();
        }
        catch (Exception missing) when (missing is IOException or UnauthorizedAccessException or JsonException)
        {
            // Nothing was built yet, or by a program that kept other notes.
            return new BuildIndex();
        }
    }

    public void Write(string folder)
    {
        var draft = Path.Combine(folder, $"{FileName}.{Environment.ProcessId}");
        File.WriteAllBytes(draft, JsonSerializer.SerializeToUtf8Bytes(this, Options));
        StoredFile.PutInPlace(draft, Path.Combine(folder, FileName));
    }
}

/// <param name="Recipe">Marks the recipe and its settings.</param>
/// <param name="Sources">The texts that were read, with a mark of their content.</param>
/// <param name="Files">What was written.</param>
internal sealed record BuildEntry(string Recipe, IReadOnlyDictionary<string, string> Sources, IReadOnlyList<string> Files);
