using Engine;

namespace Client.Texts;

/// <summary>Turns comma-separated text into rows of cells and back. Quotes protect commas and line breaks, and stay in the cells.</summary>
public static class CsvConverter
{
    public static List<List<string>> ParseText(string text)
    {
        var rows = new List<List<string>>();
        if (text.Length == 0) return rows;
        var lines = Split(text.EndsWith('\n') ? text[..^1] : text, '\n');
        for (var index = 0; index < lines.Count; index++)
        {
            if (lines[index].Length == 0) EngineLog.Error($"Empty string in line {index}");
            else rows.Add(Split(lines[index], ',').ConvertAll(static cell => cell.Trim()));
        }

        return rows;
    }

    public static string CreateCsvString(IEnumerable<IEnumerable<string>> rows) =>
        string.Concat(rows.Select(static row => string.Join(',', row) + Environment.NewLine));

    /// <summary>What a cell says: without the quotes around it, and with one quote for two.</summary>
    public static string Unquote(string cell) =>
        cell is ['"', .. var inner, '"'] ? inner.Replace("\"\"", "\"", StringComparison.Ordinal) : cell;

    /// <summary>A separator counts where an even number of quotes follows it.</summary>
    internal static List<string> Split(string text, char separator)
    {
        var (pieces, start, quotesLeft) = (new List<string>(), 0, text.AsSpan().Count('"'));
        for (var index = 0; index < text.Length; index++)
        {
            if (text[index] == '"') quotesLeft--;
            if (text[index] != separator || quotesLeft % 2 != 0) continue;
            pieces.Add(text[start..index]);
            start = index + 1;
        }

        pieces.Add(text[start..]);
        return pieces;
    }
}
