using VX.Common.Responses;

namespace VX.Common.Localization;

/// <summary>Where the texts of a language come from.</summary>
public interface ILanguageProvider
{
    /// <summary>Answers exactly once, on any thread, maybe before it returns.</summary>
    void LoadLocalization(string languageKey, Action<ObjectResponse<ILocalizationSource>> onResponse);

    ISet<string> GetSupportedLanguages();

    bool IsSupportedLanguage(string languageKey);
}
