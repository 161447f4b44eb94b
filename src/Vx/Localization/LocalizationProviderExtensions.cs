namespace VX.Common.Localization;

/// <summary>
/// Texts in capitals where a place wants them so. Called by class: the provider's own methods take such arguments otherwise.
/// </summary>
public static class LocalizationProviderExtensions
{
    public static string GetFormattedLocalization(LocalizationProvider provider, string key, bool upperCase, params object?[] args) =>
        provider.GetFormattedLocalization(key, args).ToUpperCase(upperCase);

    public static string GetLocalization(LocalizationProvider provider, string key, bool upperCase) =>
        provider.GetLocalization(key).ToUpperCase(upperCase);

    public static string ToUpperCase(this string text, bool upperCase) => upperCase ? text.ToUpperInvariant() : text;
}
