/*
 * Reads a comma-separated table embedded in this assembly and gives each row as a function from a
 * column's name to its text, which Int and Number parse the same way on every machine.
 */
using System.Globalization;

namespace Tharn.Meta.Bench;

/// <summary>Rows with named columns, as they lie beside this code.</summary>
internal static class Table
{
    public static IReadOnlyList<Func<string, string>> Read(string name)
    {
        using var reader = new StreamReader(typeof(Table).Assembly.GetManifestResourceStream(name)!);
        var lines = reader.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
        // The first line names the columns. An unknown name throws only when a row is asked for
        // it.
        var columns = lines[0].Split(',').Index().ToDictionary(column => column.Item, column => column.Index);
        return
        [
            .. lines.Skip(1).Select(line => line.Split(',')).Select(cells => (Func<string, string>)(column => cells[columns[column]])),
        ];
    }

    public static int Int(this Func<string, string> row, string column) => int.Parse(row(column), CultureInfo.InvariantCulture);

    public static double Number(this Func<string, string> row, string column) => double.Parse(row(column), CultureInfo.InvariantCulture);
}
