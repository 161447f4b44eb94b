namespace Workshop;

/// <summary>What a newcomer's first matches show. It grows before everything else, and the rest while he already plays.</summary>
internal sealed record FirstMatches(string[] Arenas, string[] Creatures, string[] Modules)
{
    public const string FileName = "firstmatches.json";

    private string[] _weapons = [];

    /// <summary>Null where the content says nothing of them.</summary>
    public static FirstMatches? Find(string contentFolder)
    {
        var file = Path.Combine(contentFolder, FileName);
        if (!File.Exists(file)) return null;
        var first = Description.Read<FirstMatches>(file);
        // Not every creature has a body of its own.
        var creatures = first.Creatures.Select(name => Path.Combine(contentFolder, "creatures", name + ".json")).Where(File.Exists)
            .Select(Description.Read<CreaturePlan>);
        first._weapons = [.. creatures.Select(creature => creature.PosesWith).OfType<string>()];
        return first;
    }

    /// <summary>The simulation knows all creatures, and only the arena that it is in.</summary>
    public bool Show(Recipe recipe, string name) => recipe switch
    {
        { Folder: "arenas" } => Arenas.Contains(name),
        { Half: ContentHalf.Physics } => true,
        { Folder: "creatures" } => Creatures.Contains(name),
        { Folder: "weapons" } => _weapons.Contains(name),
        { Folder: "armor" or "details" } => Modules.Contains(name),
        { Name: "sky" } => false,
        _ => true,
    };
}
