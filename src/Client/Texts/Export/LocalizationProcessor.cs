using System.Text;
using System.Text.RegularExpressions;

namespace Client.Texts;

/// <summary>
/// Turns an export of the translation service into texts by key. A text may take in another one by its key: "Buy @{item.chest}". What is
/// wrong becomes a line of the report.
/// </summary>
public sealed partial class LocalizationProcessor
{
    /// <summary>Throws for a line without a comma.</summary>
    public Dictionary<string, string> ParseText(string text, StringBuilder report)
    {
        ArgumentException.ThrowIfNullOrEmpty(text);
        text = text.ReplaceLineEndings("\n");
        var texts = new Dictionary<string, string>(StringComparer.Ordinal);
        var number = 0;
        foreach (var line in CsvConverter.Split(text.EndsWith('\n') ? text[..^1] : text, '\n'))
        {
            number++;
            if (line.Length == 0)
            {
                report.AppendLine($"Empty string in line {number}");
                continue;
            }

            if (CsvConverter.Split(line, ',') is not [var key, var value, ..])
                throw new InvalidDataException($"Line {number} has no text: {line}");
            if (!texts.TryAdd(key, Unquote(value))) report.AppendLine("Duplicated key in " + key);
        }

        return texts;
    }

    /// <summary>Puts the texts in that others refer to, in the order of the table: one level deep.</summary>
    public void FillInnerKeys(Dictionary<string, string> languageData, StringBuilder report)
    {
        foreach (var key in languageData.Keys.ToList())
        {
            var text = languageData[key];
            foreach (Match reference in InnerKeys.Matches(text))
            {
                var inner = reference.Groups[1].Value;
                if (languageData.TryGetValue(inner, out var value)) text = text.Replace(reference.Value, value, StringComparison.Ordinal);
                else report.AppendLine($"No value for inner key {inner} in value of key {key} available");
            }

            languageData[key] = text;
        }
    }

    /// <summary>Takes out what could not be filled in.</summary>
    public void ClearInnerKeys(Dictionary<string, string> languageData, StringBuilder report)
    {
        foreach (var key in languageData.Keys.ToList())
        {
            var text = languageData[key];
            foreach (Match reference in InnerKeys.Matches(text))
            {
                report.AppendLine($"Only single level deep inner keys are allowed. {reference.Value} in value of key {key} will be stripped!");
                text = text.Replace(reference.Value, "", StringComparison.Ordinal);
            }

            languageData[key] = text;
        }
    }

    [GeneratedRegex("@{(.*?)}")]
    private static partial Regex InnerKeys { get; }

    /// <summary>Of several quotes in a row the first one goes.</summary>
    private static string Unquote(string value) =>
        string.Concat(value.Where((letter, index) => letter != '"' || (index > 0 && value[index - 1] == '"')));
}
