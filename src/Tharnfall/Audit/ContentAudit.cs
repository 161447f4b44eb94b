using System.Text;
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
        var table = new TextTable(library.Load<TextAsset>(TextTable.FileName).Text);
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
        var untranslated =
            from language in languages
            from key in known[Named.Text].Except(language.Value.Keys)
            select new ContentProblem(TextTable.FileName, 0, key, "", $"has no text in {language.Key}");
        // What a spreadsheet saves in an encoding of its own.
        var unreadable =
            from language in languages
            from text in language.Value
            where text.Value.Contains('\uFFFD')
            select new ContentProblem(TextTable.FileName, 0, text.Key, "", $"is not in UTF-8 in {language.Key}: save the file so");
        return [.. unknown, .. untranslated, .. unreadable.Take(1), .. CheckReferences(table, languages)];
    }

    /// <summary>Texts may take in others by their keys.</summary>
    private static IEnumerable<ContentProblem> CheckReferences(TextTable table, Dictionary<string, Dictionary<string, string>> languages)
    {
        var (validator, report) = (new LocalizationValidator(new LocalizationProcessor(), table), new StringBuilder());
        foreach (var (language, texts) in languages)
        {
            validator.CheckReferences(texts, report.Clear());
            foreach (var problem in report.ToString().Split(Environment.NewLine, StringSplitOptions.RemoveEmptyEntries))
                yield return new ContentProblem(TextTable.FileName, 0, language, "", problem);
        }
    }

    private static string Lack(Mention mention) => mention.Kind switch
    {
        Named.Text => $"{TextTable.FileName} has no key \"{mention.Name}\"",
        Named.Sound => $"{AudioDb.FileName} has no event \"{mention.Name}\"",
        _ => $"there is no scene \"{mention.Name}\"",
    };
}
