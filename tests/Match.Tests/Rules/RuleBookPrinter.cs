using System.Collections;
using System.Globalization;
using System.Text;
using Common.ECS;
using Tharn.Common.RuleBook;
using Tharn.Tests.Common;

namespace Tharn.Tests.RuleBooks;

/// <summary>Writes a rule book entity by entity. Fields that have the value of a new row are left out.</summary>
internal static class RuleBookPrinter
{
    public static string Print(TableSet ruleBook)
    {
        var tables = SchemaReflection.TablesOf(typeof(TableSet));
        var text = new StringBuilder();
        foreach (var id in ruleBook.EntityIds)
        {
            text.Append(id).Append('\n');
            foreach (var table in tables)
            {
                foreach (var row in RowsOf(table.In(ruleBook), id)) text.Append("  ").Append(table.Name).Append(Print(row)).Append('\n');
            }
        }

        return text.ToString();
    }

    /// <summary>The entity's row, or the items of its list.</summary>
    public static IEnumerable<object> RowsOf(ITable table, uint id)
    {
        var position = table.Ids.BinarySearch(id);
        if (position < 0) return [];
        if (table.GetType().GetMethod("CmpAt") is { } rowAt) return [rowAt.Invoke(table, [position])!];
        var list = table.GetType().GetMethod("ListAt")!.Invoke(table, [position])!;
        var count = (int)list.GetType().GetProperty("Count")!.GetValue(list)!;
        return Enumerable.Range(0, count).Select(index => list.GetType().GetMethod("CmpAt")!.Invoke(list, [index])!);
    }

    private static string Print(object row)
    {
        var fresh = Activator.CreateInstance(row.GetType())!;
        return string.Concat(row.GetType().GetFields()
            .Select(field => (field.Name, Value: PrintValue(field.GetValue(row)), Fresh: PrintValue(field.GetValue(fresh))))
            .Where(field => field.Value != field.Fresh)
            .Select(field => $" {field.Name}={field.Value}"));
    }

    private static string PrintValue(object? value) => value switch
    {
        null => "",
        float number => number.ToString("0.###", CultureInfo.InvariantCulture),
        string text => text,
        IEnumerable items => string.Join(',', items.Cast<object>().Select(PrintValue)),
        _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
    };
}
