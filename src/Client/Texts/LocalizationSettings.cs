using Engine;

namespace Client.Texts;

/// <summary>A language that players can choose.</summary>
public sealed class EnabledLanguage
{
    [Authored]
    private string _id = "";

    [Authored]
    private string _name = "";

    /// <summary>The column of the texts, and the name by which systems know the language: "English".</summary>
    public string Id => _id;

    /// <summary>In the language itself.</summary>
    public string Name => _name;
}

/// <summary>Lets speakers of some languages read another one.</summary>
public sealed class LanguageCasting
{
    [Authored]
    private string[] _castFrom = [];

    [Authored]
    private string _castTo = "";

    public string[] CastFrom => _castFrom;

    public string CastTo => _castTo;
}

public sealed class LocalizationSettings : Asset
{
    [Authored]
    private EnabledLanguage[] _languages = [];

    [Authored]
    private LanguageCasting[] _languageCastings = [];

    /// <summary>Shows number signs for every text, so that those that are not in the tables stand out.</summary>
    public bool IsDebugMode;

    public IReadOnlyList<EnabledLanguage> Languages => _languages;

    public string CastLanguage(string language) =>
        Array.Find(_languageCastings, casting => casting.CastFrom.Contains(language, StringComparer.Ordinal))?.CastTo ?? language;
}
