using System.Globalization;
using Client.Texts;

namespace Client.Battle.Hud;

/// <summary>Whole numbers as texts, each written once, so that running numbers cost nothing.</summary>
internal static class Numerals
{
    private static readonly string?[] Texts = new string?[20000];

    public static string Of(int number) => number >= 0 && number < Texts.Length
        ? Texts[number] ??= number.ToString(CultureInfo.InvariantCulture) : number.ToString(CultureInfo.InvariantCulture);
}

/// <summary>The texts of a key with one number in it.</summary>
internal sealed class NumberedText(string key)
{
    private readonly Dictionary<int, string> _texts = [];
    private string _language = "";

    public string Of(int number)
    {
        if (_language != LocalizationWrapper.CurrentLanguage)
        {
            _language = LocalizationWrapper.CurrentLanguage;
            _texts.Clear();
        }

        if (!_texts.TryGetValue(number, out var text)) _texts[number] = text = LocalizationWrapper.Localize(key, number);
        return text;
    }
}
