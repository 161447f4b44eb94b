using System.Text;
using System.Text.RegularExpressions;
using Client.Texts;
using Engine;

namespace Tharnfall.Audit;

/// <summary>Finds mistakes of the table of texts, such as those that two people make who add lines at the same time.</summary>
internal static partial class TextAudit
{
    [GeneratedRegex(@"\{\d[^}]*\}")]
    private static partial Regex Place { get; }

    /// <summary>What makes the whole table unreadable: otherwise each of its keys would be missed.</summary>
    public static ContentProblem? FindDamage(string text)
    {
        var lines = text.Split('\n').ToList();
        // What a spreadsheet saves in an encoding of its own.
        return At(lines.FindIndex(line => line.Contains('\uFFFD')), "is not in UTF-8: save the file so")
            ?? At(lines[0].Contains(',') ? -1 : 0, "has no commas between its columns: save the file so")
            ?? At(text.Count(letter => letter == '"') % 2 == 0 ? -1 : lines.FindIndex(line => line.Count(letter => letter == '"') % 2 != 0),
                "has a quote without a second one");

        static ContentProblem? At(int line, string message) => line < 0 ? null : new(TextTable.FileName, line + 1, "", "", message);
    }

    /// <param name="text">The table as it is authored.</param>
    /// <param name="languages">All texts by language and key.</param>
    public static IEnumerable<ContentProblem> Run(string text, TextTable table, Dictionary<string, Dictionary<string, string>> languages)
    {
        var rows = CsvConverter.ParseText(text);
        var keys = languages.Values.SelectMany(texts => texts.Keys).ToHashSet();
        return
        [
            .. from row in rows
               where row.Count != rows[0].Count
               select Problem(row[0], $"has {row.Count} columns in place of {rows[0].Count}: a text with a comma needs quotes around it"),
            .. from name in rows.Select(row => row[0]).Concat(FindConstants(rows)).CountBy(name => name)
               where name.Value > 1
               select Problem(name.Key, $"stands {name.Value} times"),
            .. from language in languages
               from key in keys.Except(language.Value.Keys)
               select Problem(key, $"has no text in {language.Key}"),
            .. from language in languages
               from entry in languages.GetValueOrDefault(Localization.DefaultLanguage, [])
               where FindPlaces(language.Value.GetValueOrDefault(entry.Key, entry.Value)) != FindPlaces(entry.Value)
               select Problem(entry.Key, $"has other places for values in {language.Key} than in {Localization.DefaultLanguage}"),
            .. CheckReferences(table, languages),
        ];
    }

    /// <summary>Texts may take in others by their keys.</summary>
    private static IEnumerable<ContentProblem> CheckReferences(TextTable table, Dictionary<string, Dictionary<string, string>> languages)
    {
        var (validator, report) = (new LocalizationValidator(new LocalizationProcessor(), table), new StringBuilder());
        foreach (var (language, texts) in languages)
        {
            validator.CheckReferences(texts, report.Clear());
            foreach (var problem in report.ToString().Split(Environment.NewLine, StringSplitOptions.RemoveEmptyEntries))
                yield return Problem(language, problem);
        }
    }

    private static string FindPlaces(string text) => string.Join(' ', Place.Matches(text).Select(match => match.Value).Order());

    private static IEnumerable<string> FindConstants(List<List<string>> rows) =>
        from row in rows
        where row.Count == rows[0].Count
        from name in row[1].Split([' ', '"'], StringSplitOptions.RemoveEmptyEntries)
        select name;

    private static ContentProblem Problem(string key, string message) => new(TextTable.FileName, 0, key, "", message);
}
