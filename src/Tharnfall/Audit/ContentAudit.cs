using Client.Sound;
using Client.Texts;
using Engine;

namespace Tharnfall.Audit;

/// <summary>Finds all mistakes of the game's content: those within a file, and the names that one file gives and another lacks.</summary>
public static class ContentAudit
{
    public static IReadOnlyList<ContentProblem> Run(ContentLibrary library)
    {
        var problems = library.Check();
        try
        {
            return [.. problems, .. CheckMentions(library), .. PartAudit.Run(library), .. BindingAudit.Run(library),
                .. CodeAudit.Run(library), .. RecordAudit.Run(library), .. MapAudit.Run(library)];
        }
        catch (ContentException unreadable)
        {
            // What refers to a broken database can be looked at only once that is mended.
            return [.. problems.Union(unreadable.Problems)];
        }
    }

    private static List<ContentProblem> CheckMentions(ContentLibrary library)
    {
        var text = library.Load<TextAsset>(TextTable.FileName).Text;
        if (TextAudit.FindDamage(text) is { } damage) return [damage];
        var table = new TextTable(text);
        var languages = library.Load<LocalizationSettings>(LocalizationSettings.FileName).Languages
            .ToDictionary(language => language.Id, language => table.Find(language.Id)?.GetData() ?? []);
        var known = new Dictionary<Named, HashSet<string>>
        {
            [Named.Text] = [.. languages.Values.SelectMany(texts => texts.Keys)],
            [Named.Sound] = [.. library.Load<AudioDb>(AudioDb.FileName).Events.Select(sound => sound.Path)],
            [Named.Scene] = new(
                from key in library.Keys where Path.GetExtension(key) == ContentLibrary.SceneEnding select Path.ChangeExtension(key, null),
                StringComparer.OrdinalIgnoreCase),
        };

        var unknown =
            from mention in library.FindMentions()
            where !known[mention.Kind].Contains(mention.Name)
            select mention.Place with { Message = Lack(mention) + Spelling.Suggest(mention.Name, known[mention.Kind]) };
        return [.. unknown, .. TextAudit.Run(text, table, languages)];
    }

    private static string Lack(Mention mention) => mention.Kind switch
    {
        Named.Text => $"{TextTable.FileName} has no key \"{mention.Name}\"",
        Named.Sound => $"{AudioDb.FileName} has no event \"{mention.Name}\"",
        _ => $"there is no scene \"{mention.Name}\"",
    };
}
