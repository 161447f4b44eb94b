/*
 * Generates FindOversized, which adds the names of numeric fields whose value does not fit their
 * bits. The set's method visits each sent table with such a field and calls the row's method for
 * each row or list item. HasWidth decides both which tables are visited and which rows get the
 * method, so calls and methods stay in step.
 */
using MatchGenerator.Model;

namespace MatchGenerator.Emitters;

/// <summary>Names the numbers that are beyond the width in which they travel.</summary>
internal sealed class WidthEmitter : Emitter
{
    public override string Product => "Widths";

    public override void Emit(TableSet set, CodeWriter code)
    {
        var sent = set.Tables.Where(table => table.IsSent && table.Row.Travelling.Any(HasWidth)).ToList();
        using (code.Block($"partial class {set.Name}"))
        {
            code.Line("/// <summary>Adds the name of each number that a client would read as another one, since it has too few bits.</summary>");
            using var method = code.Block("public void FindOversized(global::System.Collections.Generic.ICollection<string> found)");
            foreach (var table in sent)
            {
                code.Line($"foreach (var value in {table.Name}.Values)");
                code.Line(table.IsList ? "    foreach (var item in value) item.FindOversized(found);" : "    value.FindOversized(found);");
            }
        }

        // Tables can share a row, and Distinct keeps its method from being emitted twice.
        foreach (var row in sent.Select(table => table.Row).Distinct())
        {
            using var type = code.Block($"partial class {row.Name}");
            using var method = code.Block("public void FindOversized(global::System.Collections.Generic.ICollection<string> found)");
            foreach (var field in row.Travelling.Where(HasWidth))
                code.Line($"if (!{Fits(field)}) found.Add(\"{row.Name}.{field.Name}\");");
        }
    }

    /// <summary>
    /// The "or" joins patterns, so Bits &gt; 0 is required of all four kinds.
    /// </summary>
    private static bool HasWidth(Field field) =>
        field.Bits > 0 && field.Kind is FieldKind.Int or FieldKind.UInt or FieldKind.Float or FieldKind.UIntArray;

    /// <summary>
    /// The cast to long comes before the bias is added, so the sum cannot wrap. With bias 10 and 4
    /// bits, -3 becomes 7 and fits, while 8 becomes 18, above the limit of 15.
    /// </summary>
    private static string Fits(Field field) => field.Kind switch
    {
        FieldKind.Float => $"Quantiser.Fits({field.Name}, {QuantisationEmitter.Literal(field.Offset)}, {field.Scale}, {field.Bits})",
        FieldKind.UIntArray => $"Quantiser.Fits({field.Name}, {field.Bits})",
        _ => $"Quantiser.Fits((long){field.Name} + {field.Bias}, {field.Bits})",
    };
}
