using System.Globalization;
using Tharn.Common.Logger;

namespace Client.Texts;

/// <summary>Gives any view its texts. Before a client sets a localization, keys show as they are.</summary>
public static class LocalizationWrapper
{
    [ThreadStatic]
    private static ILocalization? _localization;

    [ThreadStatic]
    private static List<LocalizedText>? _shown;

    /// <summary>One array for each count of parameters.</summary>
    [ThreadStatic]
    private static Dictionary<int, object?[]>? _buffer;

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

    public static CultureInfo CurrentCultureInfo => _localization?.CurrentCultureInfo ?? CultureInfo.InvariantCulture;

    internal static List<LocalizedText> Shown => _shown ??= [];

    /// <summary>The text of a key as it is authored.</summary>
    public static string FindPattern(string? key) => _localization is null ? key ?? "" : _localization.Localize(key);

    /// <summary>
    /// The text of a key with its places filled, as in "{0} of {1:00}". A parameter that begins with "@" is a key itself and
    /// stands for its text. A text that has places for more or for fewer of them is logged as an error: players would read
    /// "{0}", or miss what they should be told.
    /// </summary>
    public static string Localize(string? key, params ReadOnlySpan<object?> parameters)
    {
        var format = FindPattern(key);
        if (_localization is Localization { IsDebugMode: false } && NumberPattern.CountPlaces(format) is var places
            && places != parameters.Length)
        {
            Log.Error($"Text \"{key}\" has places for {places} values and gets {parameters.Length}: {format}");
        }

        if (parameters.IsEmpty) return format;
        try
        {
            _buffer ??= [];
            if (!_buffer.TryGetValue(parameters.Length, out var values))
                _buffer[parameters.Length] = values = new object?[parameters.Length];
            for (var index = 0; index < values.Length; index++)
            {
                var value = parameters[index]
                    ?? throw new ArgumentNullException(nameof(parameters), $"Text \"{key}\" got nothing for {{{index}}}.");
                // Numbers, dates and what players typed never name a key, and are not written out twice to learn that.
                values[index] = value is not (IFormattable or Typed) && value.ToString() is ['@', .. var inner] ? Localize(inner) : value;
            }

            return string.Format(CurrentCultureInfo, format, values);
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
}
