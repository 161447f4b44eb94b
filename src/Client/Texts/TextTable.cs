using System.Text;

namespace Client.Texts;

/// <summary>
/// All texts of the client: a table with a key in each line and a column for each language. The second column names the constants
/// of <see cref="LocalizationKeys"/>.
/// </summary>
public sealed class TextTable
{
    private const int FirstLanguage = 2;

    private readonly Dictionary<string, Dictionary<string, string>> _languages = new(StringComparer.Ordinal);

    /// <param name="table">Comma-separated, with quotes around cells that hold commas or quotes. Two commas have no text between them.</param>
    public TextTable(string table)
    {
        var names = new List<string>();
        foreach (var cells in Read(table))
        {
            if (names.Count == 0)
            {
                names = cells;
                foreach (var name in names.Skip(FirstLanguage)) _languages[name] = new Dictionary<string, string>(StringComparer.Ordinal);
                continue;
            }

            for (var column = FirstLanguage; column < Math.Min(cells.Count, names.Count); column++)
            {
                if (cells[column].Length > 0) _languages[names[column]][cells[0]] = cells[column];
            }
        }
    }

    public IEnumerable<string> Languages => _languages.Keys;

    /// <summary>From key to text; null where the table has no such language.</summary>
    public IReadOnlyDictionary<string, string>? Find(string language) => _languages.GetValueOrDefault(language);

    private static IEnumerable<List<string>> Read(string table)
    {
        var (cells, cell, isQuoted) = (new List<string>(), new StringBuilder(), false);
        for (var index = 0; index <= table.Length; index++)
        {
            var letter = index < table.Length ? table[index] : '\n';
            if (letter == '"')
            {
                // Two quotes inside a quoted cell are one of its letters.
                if (isQuoted && index + 1 < table.Length && table[index + 1] == '"') cell.Append(table[index++]);
                else isQuoted = !isQuoted;
            }
            else if ((isQuoted && index < table.Length) || letter is not (',' or '\n' or '\r'))
            {
                cell.Append(letter);
            }
            else if (letter != '\r')
            {
                cells.Add(cell.ToString());
                cell.Clear();
                if (letter == ',') continue;
                if (cells.Count > 1) yield return cells;
                cells = [];
            }
        }
    }
}
