using System.Diagnostics.CodeAnalysis;

namespace VX.Common.Localization;

/// <summary>The texts of one language by their keys.</summary>
public interface ILocalizationSource
{
    /// <summary>Throws for a missing key.</summary>
    string GetLocalization(string key);

    bool ContainsKey(string key);

    bool TryGetLocalization(string key, [MaybeNullWhen(false)] out string localization);

    IEnumerable<string> GetKeys();
}

/// <summary>Texts in memory.</summary>
public sealed class LocalizationTable : Dictionary<string, string>, ILocalizationSource
{
    public string GetLocalization(string key) => this[key];

    public bool TryGetLocalization(string key, [MaybeNullWhen(false)] out string localization) => TryGetValue(key, out localization);

    public IEnumerable<string> GetKeys() => Keys;
}
