using System.Globalization;
using Engine;

namespace Client.Texts;

/// <summary>A language that players can choose.</summary>
public sealed class EnabledLanguage
{
    [Authored]
    private string _id = "";

    [Authored]
    private string _name = "";

    [Authored]
    private string _cultureInfo = "";

    // The program brings no tables of cultures and asks the system for none, so a language says itself how it writes.
    [Authored]
    private string _decimalSeparator = ".";

    [Authored]
    private string _groupSeparator = ",";

    [Authored]
    private string _datePattern = "M/d/yyyy";

    /// <summary>The column of the texts, and the name by which systems know the language: "English".</summary>
    public string Id => _id;

    /// <summary>In the language itself.</summary>
    public string Name => _name;

    /// <summary>The name of its culture, such as "en-US".</summary>
    public string CultureInfo => _cultureInfo;

    internal CultureInfo CreateCulture() => new NamedCulture(_cultureInfo)
    {
        NumberFormat = new NumberFormatInfo { NumberDecimalSeparator = _decimalSeparator, NumberGroupSeparator = _groupSeparator },
        DateTimeFormat = new DateTimeFormatInfo { ShortDatePattern = _datePattern },
    };

    private sealed class NamedCulture(string name) : CultureInfo("")
    {
        public override string Name => name;
    }
}
