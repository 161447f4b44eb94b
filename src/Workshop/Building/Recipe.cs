namespace Workshop;

/// <summary>How one half of the content is made from each description in a folder.</summary>
/// <param name="Folder">Below the content folder. Null for what needs no description.</param>
/// <param name="Half">The half of the content that it belongs to.</param>
/// <param name="Version">Raise it when the recipe, or a generator behind it, makes something else than before.</param>
/// <param name="Make">Writes the files.</param>
internal sealed record Recipe(string? Folder, ContentHalf Half, int Version, Action<BuildJob> Make)
{
    /// <summary>Of what needs no description.</summary>
    public string Name { get; init; } = "";

    public string KeyFor(string name) => $"{Folder}/{name} {Half}".ToLowerInvariant();
}
