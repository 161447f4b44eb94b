using System.Globalization;
using Engine;
using Tharn.Common.Logger;

namespace Client.Texts;

/// <summary>Gives any view its texts. Before a client sets a localization, keys show as they are.</summary>
public static class LocalizationWrapper
{
    [ThreadStatic]
    private static ILocalization? _localization;

    [ThreadStatic]
    private static List<LocalizedText>? _shown;

    public static ILocalization? Localization
    {
        get => _localization;
        set
        {
            _localization = value;
            LanguageChanged();
        }
    }

    public static IReadOnlyList<EnabledLanguage> Languages => _localization?.Languages ?? [];

    public static string CurrentLanguage => _localization?.CurrentLanguage ?? "";

    internal static List<LocalizedText> Shown => _shown ??= [];

    /// <summary>
    /// The text of a key with its places filled, as in "{0} of {1:00}". A parameter that begins with "@" is a key itself and
    /// stands for its text.
    /// </summary>
    public static string Localize(string? key, params ReadOnlySpan<object?> parameters)
    {
        var format = _localization is null ? key ?? "" : _localization.Localize(key);
        if (parameters.IsEmpty) return format;
        try
        {
            var values = new object?[parameters.Length];
            for (var index = 0; index < values.Length; index++)
            {
                var value = parameters[index] ?? throw new ArgumentNullException(nameof(parameters), $"Text \"{key}\" got nothing for {{{index}}}.");
                values[index] = value is string text && text.StartsWith('@') ? Localize(text[1..]) : value;
            }

            return string.Format(CultureInfo.InvariantCulture, format, values);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            return format;
        }
    }

    public static void SetLanguage(string language)
    {
        _localization?.SetLanguage(language);
        LanguageChanged();
    }

    /// <summary>Writes every text anew, those of hidden screens too.</summary>
    public static void LanguageChanged()
    {
        foreach (var text in Shown) text.Localize();
    }

    /// <summary>Shows the text of a key, now and after a change of the language.</summary>
    public static void Localize(this Text? text, string? key, params object?[] parameters)
    {
        if (text.IsAlive()) text.Localized().SetKey(key, parameters);
    }

    /// <summary>What keeps the text in step with a key. The first call makes it, so widgets of the fight ask when they are made.</summary>
    public static LocalizedText Localized(this Text text) => text.GetComponent<LocalizedText>() ?? text.AddComponent<LocalizedText>();
}
