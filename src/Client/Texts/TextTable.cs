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
        var rows = CsvConverter.ParseText(table);
        for (var column = FirstLanguage; rows.Count > 0 && column < rows[0].Count; column++)
        {
            var texts = _languages[rows[0][column]] = new Dictionary<string, string>(StringComparer.Ordinal);
            foreach (var cells in rows.Skip(1))
            {
                if (column < cells.Count && cells[column].Length > 0) texts[cells[0]] = CsvConverter.Unquote(cells[column]);
            }
        }
    }

    public IEnumerable<string> Languages => _languages.Keys;

    /// <summary>From key to text; null where the table has no such language.</summary>
    public IReadOnlyDictionary<string, string>? Find(string language) => _languages.GetValueOrDefault(language);
}
