using System.Text;

namespace Client.Texts;

/// <summary>
/// All texts of the client: a table with a key in each line and a column for each language. The second column names the constants
/// of <see cref="LocalizationKeys"/>. A text may take in another one by its key: "Buy @{item.chest}".
/// </summary>
public sealed class TextTable
{
    public const string FileName = "texts.csv";

    private const int FirstLanguage = 2;

    private readonly Dictionary<string, ParsedLocalization> _languages = new(StringComparer.Ordinal);

    /// <param name="table">Comma-separated, with quotes around cells that hold commas or quotes. Two commas have no text between
    /// them.</param>
    public TextTable(string table)
    {
        var (rows, takesInOthers) = (CsvConverter.ParseText(table), table.Contains("@{", StringComparison.Ordinal));
        for (var column = FirstLanguage; rows.Count > 0 && column < rows[0].Count; column++)
        {
            var texts = _languages[CsvConverter.Unquote(rows[0][column])] = new ParsedLocalization();
            texts.FillData(
                from cells in rows.Skip(1)
                where column < cells.Count && cells[column].Length > 0
                select KeyValuePair.Create(CsvConverter.Unquote(cells[0]), CsvConverter.Unquote(cells[column])));
            if (!takesInOthers) continue;
            var filled = texts.GetData();
            new LocalizationProcessor().FillInnerKeys(filled, new StringBuilder());
            texts.FillData(filled);
        }
    }

    public IEnumerable<string> Languages => _languages.Keys;

    /// <summary>Null where the table has no such language.</summary>
    public ParsedLocalization? Find(string language) => _languages.GetValueOrDefault(language);
}
