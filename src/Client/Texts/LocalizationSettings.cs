using System.Globalization;
using Engine;

namespace Client.Texts;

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

/// <summary>Which languages there are, and which stand in for others.</summary>
public sealed class LocalizationSettings : Asset
{
    public const string FileName = "localizationsettings.asset";

    [Authored]
    private EnabledLanguage[] _languages = [];

    [Authored]
    private LanguageCasting[] _languageCastings = [];

    /// <summary>Shows number signs for every text, so that those that are not in the tables stand out.</summary>
    public bool IsDebugMode;

    public IReadOnlyList<EnabledLanguage> Languages => _languages;

    public string CastLanguage(string language) =>
        Array.Find(_languageCastings, casting => casting.CastFrom.Contains(language, StringComparer.Ordinal))?.CastTo ?? language;

    /// <summary>The system's own for a language that is not enabled.</summary>
    public CultureInfo GetCultureInfo(string language) =>
        Array.Find(_languages, enabled => enabled.Id == language)?.CreateCulture() ?? CultureInfo.InstalledUICulture;
}
