using System.Globalization;
using Session.Preferences;
using Tharn.Common.Logger;

namespace Client.Texts;

/// <summary>The texts of the language that the player reads.</summary>
public interface ILocalization
{
    IReadOnlyList<EnabledLanguage> Languages { get; }

    string CurrentLanguage { get; }

    /// <summary>How the current language writes numbers and dates.</summary>
    CultureInfo CurrentCultureInfo { get; }

    /// <summary>The text as authored, without parameters.</summary>
    string Localize(string? key);

    void SetLanguage(string language);
}

/// <summary>Knows the current language and its texts.</summary>
public sealed class Localization : ILocalization
{
    public const string DefaultLanguage = "English";

    private readonly LocalizationSettings _localizationSettings;
    private readonly TextTable _texts;
    private readonly ICommonData _commonData;
    private Dictionary<string, string> _data = [];

    /// <param name="systemLanguage">The device's, by its English name; for the first start.</param>
    public Localization(LocalizationSettings localizationSettings, TextTable texts, ICommonData commonData, string systemLanguage)
    {
        (_localizationSettings, _texts, _commonData) = (localizationSettings, texts, commonData);
        var chosen = string.IsNullOrEmpty(commonData.CurrentLanguage) ? systemLanguage : commonData.CurrentLanguage;
        CurrentLanguage = localizationSettings.CastLanguage(chosen);
        Log.Info("Current language: " + CurrentLanguage);
        SetLanguage(CurrentLanguage);
    }

    public IReadOnlyList<EnabledLanguage> Languages => _localizationSettings.Languages;

    public string CurrentLanguage { get; private set; }

    public CultureInfo CurrentCultureInfo { get; private set; } = CultureInfo.InvariantCulture;

    /// <summary>All texts of a language, whatever the player reads. Null for one that there is not.</summary>
    /// <param name="culture">Such as "de-DE".</param>
    public IReadOnlyDictionary<string, string>? FindTexts(string culture) =>
        Languages.FirstOrDefault(language => language.CultureInfo == culture) is { } found ? _texts.Find(found.Id)?.GetData() : null;

    public bool IsDebugMode => _localizationSettings.IsDebugMode;

    public void SetDebugMode(bool isOn) => _localizationSettings.IsDebugMode = isOn;

    public string Localize(string? key)
    {
        if (_localizationSettings.IsDebugMode) return "################";
        return key is not null && _data.TryGetValue(key, out var text) ? text : "KEY NOT FOUND: " + key;
    }

    public void SetLanguage(string language)
    {
        if (_texts.Find(language) is null)
        {
            Log.Error($"Localization file {language} doesn't exist");
            language = DefaultLanguage;
        }

        _data = _texts.Find(language)?.GetData() ?? _data;
        _commonData.CurrentLanguage = language;
        CurrentLanguage = _localizationSettings.CastLanguage(language);
        CurrentCultureInfo = _localizationSettings.GetCultureInfo(CurrentLanguage);
    }
}
