/*
 * Runs small CSV texts through CsvConverter and compares the rows, the round trip through
 * CreateCsvString and the error logged on the way.
 */
using Client.Texts;
using Engine;

namespace Client.Tests.Texts;

public sealed class CsvConverterTests
{
    [Theory]
    [InlineData("", "", null)]
    [InlineData("a,b\n1,2\n", "a|b/1|2", null)]
    [InlineData("a , ,b\r\nc\r\n", "a||b/c", null)]
    [InlineData("a,\"b,\n\"\"c\"\"\",d\ne", "a|\"b,\n\"\"c\"\"\"|d/e", null)]
    [InlineData("a\n\nb", "a/b", "Empty string in line 1")]
    public void TextBecomesRowsAndComesBackTheSame(string text, string cells, string? error)
    {
        using var log = EngineLog.Record();
        var rows = CsvConverter.ParseText(text);

        Assert.Equal(cells, string.Join('/', rows.Select(row => string.Join('|', row))));
        Assert.Equal(rows, CsvConverter.ParseText(CsvConverter.CreateCsvString(rows)));
        // SingleOrDefault throws on two entries, so parsing the rewritten rows must not log again.
        Assert.Equal(error, log.Errors.SingleOrDefault());
    }
}
