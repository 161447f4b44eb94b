/*
 * Generates Repack methods that pass quantised fields through Quantiser.Repack with the offset and
 * scale that the coders also use. The set's Repack calls one method for each repacked table, which
 * calls Repack on each row or list item. Literal is shared with the other emitters that write
 * offsets into code.
 */
using System.Globalization;
using MatchGenerator.Model;

namespace MatchGenerator.Emitters;

/// <summary>Rounds what travels in reduced precision to the value that a client decodes.</summary>
internal sealed class QuantisationEmitter : Emitter
{
    public override string Product => "Quantisation";

    /// <summary>
    /// The invariant culture keeps a decimal point in the generated code on any machine: 0.5 gives
    /// "0.5f", never "0,5f".
    /// </summary>
    public static string Literal(float value) => value.ToString("R", CultureInfo.InvariantCulture) + "f";

    public override void Emit(TableSet set, CodeWriter code)
    {
        // Rows get a Repack method only if they have a quantised field, so IsRepacked must be true
        // only for tables with such rows, or the generated calls would not compile.
        var repacked = set.Tables.Where(table => table.IsRepacked).ToList();
        using (code.Block($"partial class {set.Name}"))
        {
            code.Line("/// <summary>Rounds every sent table to what a client decodes, so that both ends go on from the same values.</summary>");
            using (code.Block("public void Repack()"))
            {
                foreach (var table in repacked) code.Line($"Repack{table.Name}();");
            }

            foreach (var table in repacked)
            {
                code.Line();
                using var method = code.Block($"public void Repack{table.Name}()");
                using var values = code.Block($"foreach (var value in {table.Name}.Values)");
                if (table.IsList)
                {
                    using var items = code.Block("foreach (var item in value)");
                    code.Line("item.Repack();");
                }
                else
                {
                    code.Line("value.Repack();");
                }
            }
        }

        foreach (var row in set.Rows.Where(row => row.Quantised.Count > 0))
        {
            using var type = code.Block($"partial class {row.Name}");
            using var method = code.Block("public void Repack()");
            foreach (var field in row.Quantised)
                code.Line($"{field.Name} = Quantiser.Repack({field.Name}, {Literal(field.Offset)}, {field.Scale}f);");
        }
    }
}
