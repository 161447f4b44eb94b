/*
 * Turns an optional catalog setting into the list of character ranges that PlayerNameValidator
 * takes. Parse cuts the text at commas and hands each item to ParseRange, which uses IntToChar to
 * get from numbers to characters. A missing setting gives DefaultRanges, while the first item that
 * can't be read fails the whole setting.
 */
using System.Globalization;

namespace Tharn.Meta;

/// <summary>Which characters names may be made of: Latin, Cyrillic and digits, if the catalog doesn't say otherwise.</summary>
public static class PlayerNameValidCharsSettings
{
    public const string Delimiter = ",";

    private const string Property = "player_name_valid_chars";

    /// <summary>
    /// Order doesn't matter, because the validator asks whether any range contains the character.
    /// Both ends count, so ('-', '.') is just those two neighbours. The space, the underscore and
    /// the long dash are allowed too.
    /// </summary>
    public static readonly IReadOnlyList<PlayerNameValidator.Range> DefaultRanges =
    [
        new(' '), new('-', '.'), new('0', '9'), new('A', 'Z'), new('_'), new('a', 'z'), new('\u00A1'), new('\u00AA'), new('\u00BA'),
        new('\u00BF', '\u00C4'), new('\u00C6', '\u00CB'), new('\u00CD', '\u00CF'), new('\u00D1', '\u00D6'), new('\u00D9', '\u00DC'),
        new('\u00DF', '\u00E4'), new('\u00E6', '\u00EB'), new('\u00ED', '\u00EF'), new('\u00F1', '\u00F6'), new('\u00F9', '\u00FC'),
        new('\u00FF'), new('\u0152', '\u0153'), new('\u0178'), new('\u0401'), new('\u0404'), new('\u0406', '\u0407'), new('\u040E'),
        new('\u0410', '\u044F'), new('\u0451'), new('\u0454'), new('\u0456', '\u0457'), new('\u045E'), new('\u0490', '\u0491'),
        new('\u2014'),
    ];

    /// <summary>The setting lists decimal codes and spans of them: "65-90,97".</summary>
    public static Validated<IReadOnlyList<PlayerNameValidator.Range>> Parse(ICatalogData catalog)
    {
        var setting = Validate.ShouldHasOptStringAttr(catalog.Settings, Property, Settings.ErrorLocation);
        if (setting.IsFail) return Validated<IReadOnlyList<PlayerNameValidator.Range>>.Fail(setting.Errors);

        if (!setting.Value.TryGetValue(out var text)) return Validated<IReadOnlyList<PlayerNameValidator.Range>>.Success(DefaultRanges);

        var ranges = new List<PlayerNameValidator.Range>();
        // Empty items are dropped, so a trailing comma is no error.
        foreach (var item in text.Split(Delimiter, StringSplitOptions.RemoveEmptyEntries))
        {
            var range = ParseRange(item);
            if (range.IsFail) return Validated<IReadOnlyList<PlayerNameValidator.Range>>.Fail(range.Errors);

            ranges.Add(range.Value);
        }

        return Validated<IReadOnlyList<PlayerNameValidator.Range>>.Success(ranges);
    }

    /// <summary>
    /// The check comes before the cast because an unchecked cast would wrap: 65601 would quietly
    /// become 65, the letter A.
    /// </summary>
    public static Validated<char> IntToChar(int value) => value is >= char.MinValue and <= char.MaxValue
        ? Validated<char>.Success((char)value)
        : Fail<char>($"Value {value} can't be converted to char");

    private static Validated<PlayerNameValidator.Range> ParseRange(string item)
    {
        var codes = new List<int>();
        foreach (var part in item.Split('-'))
        {
            // A third part is refused before it is added, so "1-2-3" fails. So does "-5", whose
            // first part is empty.
            if (codes.Count == 2 || !int.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out var code))
                return Fail<PlayerNameValidator.Range>($"Unexpected range expression: '{item}'");

            codes.Add(code);
        }

        // For a single code, first and last are the same element, so only a real span such as
        // "90-65" can fail here. Such a range would contain no character.
        if (codes[^1] < codes[0]) return Fail<PlayerNameValidator.Range>($"The range '{item}' ends before it starts.");

        return Protected.Result(protector =>
            new PlayerNameValidator.Range(protector.Strip(IntToChar(codes[0])), protector.Strip(IntToChar(codes[^1]))));
    }

    private static Validated<T> Fail<T>(string message) => Validated<T>.Fail(Property, message, Settings.ErrorLocation);
}
