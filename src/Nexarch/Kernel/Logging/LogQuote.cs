using System.Globalization;

namespace Nexarch.Common.Logging;

/// <summary>Puts texts that strangers sent into a log message.</summary>
public static class LogQuote
{
    private const int MaxLength = 200;

    /// <summary>One short line: a stranger's text must neither look like other lines of the log nor fill the disk.</summary>
    public static string Of(string text) =>
        string.Concat(text.Take(MaxLength).Select(character => IsVisible(char.GetUnicodeCategory(character)) ? character : '\uFFFD'))
        + (text.Length > MaxLength ? "..." : "");

    /// <summary>Others break the line, change a terminal's colours, or turn the direction of what follows.</summary>
    public static bool IsVisible(UnicodeCategory category) => category
        is not (UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator);
}
