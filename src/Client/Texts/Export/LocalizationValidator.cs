using System.Text;

namespace Client.Texts;

/// <summary>Holds every language against the English one and reports what is missing or refers to nothing.</summary>
public sealed class LocalizationValidator(LocalizationProcessor localizationProcessor, TextTable table)
{
    private const string ReferenceFileName = Localization.DefaultLanguage;

    /// <summary>Replaces what the report held.</summary>
    public void Validate(StringBuilder report)
    {
        report.Clear();
        var reference = Read(ReferenceFileName, report);
        CheckReferences(reference, report);
        foreach (var language in table.Languages.Where(static language => language != ReferenceFileName))
        {
            var texts = Read(language, report);
            foreach (var key in reference.Keys)
            {
                if (!texts.TryGetValue(key, out var text)) report.AppendLine("Missing key: " + key);
                else if (string.IsNullOrEmpty(text)) report.AppendLine("Empty value with key " + key);
            }

            CheckReferences(texts, report);
        }
    }

    /// <summary>Texts that take in others: those that are not there are told, and taken out.</summary>
    public void CheckReferences(Dictionary<string, string> texts, StringBuilder report)
    {
        localizationProcessor.FillInnerKeys(texts, report);
        localizationProcessor.ClearInnerKeys(texts, report);
    }

    private Dictionary<string, string> Read(string language, StringBuilder report)
    {
        report.AppendLine($"********{language}********");
        return table.Find(language)?.GetData() ?? throw new InvalidDataException($"There is no language {language}");
    }
}
