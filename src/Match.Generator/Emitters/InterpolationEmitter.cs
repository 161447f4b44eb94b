/*
 * Generates Interpolate for a set. The public methods choose which set is the basis, the source of
 * entities and rows, and pass both to a private overload with a flag that tells whether the basis
 * is the first. That overload copies the entities and then handles each table in one of three
 * ways: Fill for lists, Blend for rows with blended fields, and the Copy methods from CopyEmitter
 * for the rest. Blend starts with a copy of the basis too, and then mixes in the other set.
 */
using MatchGenerator.Model;

namespace MatchGenerator.Emitters;

/// <summary>A set between two others: one of them gives entities and rows, and the marked fields are blended with the other.</summary>
internal sealed class InterpolationEmitter : Emitter
{
    public override string Product => "Interpolation";

    public override void Emit(TableSet set, CodeWriter code)
    {
        var name = set.Name;
        using (code.Block($"partial class {name}"))
        {
            code.Line("/// <summary>");
            code.Line("/// Fills this set with what lies between the first (0) and the second (1), or beyond. This set may be the one that the");
            code.Line("/// rows come from, never the other.");
            code.Line("/// </summary>");
            using (code.Block($"public void Interpolate({name} first, {name} second, float normalizedTime)"))
            {
                // Below 1, negative times included, the first set is the basis; from 1 on it is
                // the second, so a time of 1.25 goes beyond the second set over that set's own
                // rows.
                using (code.Block("if (normalizedTime < 1f)"))
                {
                    code.Line("InterpolateBase1(first, second, normalizedTime);");
                }

                using (code.Block("else"))
                {
                    code.Line("InterpolateBase2(first, second, normalizedTime);");
                }
            }

            code.Line();
            code.Line("/// <summary>Interpolates over the entities and rows of the first set.</summary>");
            code.Line($"public void InterpolateBase1({name} first, {name} second, float normalizedTime) =>");
            code.Line("    Interpolate(first, second, true, normalizedTime);");
            code.Line();
            code.Line("/// <summary>Interpolates over the entities and rows of the second set.</summary>");
            code.Line($"public void InterpolateBase2({name} first, {name} second, float normalizedTime) =>");
            // The sets change places here, and the false flag lets Blend restore their order.
            code.Line("    Interpolate(second, first, false, normalizedTime);");
            code.Line();
            using (code.Block($"private void Interpolate({name} basis, {name} other, bool basisIsFirst, float time)"))
            {
                code.Line("CopyEntities(basis);");
                foreach (var table in set.Tables)
                {
                    // Lists are tested first, so their items are copied unblended even when the
                    // row has blended fields.
                    code.Line(
                        table.IsList ? $"Fill{table.Name}(basis);" :
                        Blended(table.Row).Any() ? $"Blend{table.Name}(basis, other, basisIsFirst, time);" :
                        $"Copy{table.Name}(basis);");
                }
            }

            foreach (var table in set.Tables) EmitTable(set, table, code);
        }

        foreach (var row in set.Rows.Where(row => Blended(row).Any()))
        {
            using var type = code.Block($"partial class {row.Name}");
            using var method = code.Block($"internal void Blend({row.Name} from, {row.Name} to, float time)");
            foreach (var field in Blended(row))
            {
                var way = field.Blending == Blending.Linear ? "Linear" : "Spherical";
                // Each field is read from both rows before it is assigned and touches no other
                // field, so the target may be the same object as from or to, as happens when a set
                // is its own basis.
                code.Line($"{field.Name} = Blends.{way}(from.{field.Name}, to.{field.Name}, time);");
            }
        }
    }

    private static IEnumerable<Field> Blended(Row row) => row.Fields.Where(field => field.Blending != Blending.None);

    private static void EmitTable(TableSet set, Table table, CodeWriter code)
    {
        if (table.IsList)
        {
            code.Line();
            code.Line("// The lists keep identities of their own: nothing is sent from an interpolated set.");
            using var method = code.Block($"private void Fill{table.Name}({set.Name} basis)");
            code.Line($"{table.Name}.CopyIds(basis.{table.Name});");
            using var lists = code.Block($"for (var i = 0; i < {table.Name}.Count; i++)");
            code.Line($"var list = {table.Name}.ListAt(i);");
            code.Line($"var from = basis.{table.Name}.ListAt(i).Items;");
            code.Line("list.ResizeToFit(from.Length);");
            code.Line("var to = list.Items;");
            using var items = code.Block("for (var j = 0; j < to.Length; j++)");
            code.Line("to[j].CopyFrom(from[j]);");
        }
        else if (Blended(table.Row).Any())
        {
            code.Line();
            using var method =
                code.Block($"private void Blend{table.Name}({set.Name} basis, {set.Name} other, bool basisIsFirst, float time)");
            code.Line($"Copy{table.Name}(basis);");
            code.Line($"var to = {table.Name}.Values;");
            code.Line($"var from = basis.{table.Name}.Values;");
            using var rows = code.Block("for (var i = 0; i < to.Length; i++)");
            // Rows are matched by id, since the other set may hold them at other positions. A row
            // without a counterpart keeps the values that were just copied.
            using var both = code.Block($"if (other.{table.Name}[{table.Name}.IdAt(i)] is {{ }} counterpart)");
            // Blend wants the first set's row in front whatever the basis: with basisIsFirst
            // false, from[i] belongs to the second set and is passed as the second argument.
            code.Line("to[i].Blend(basisIsFirst ? from[i] : counterpart, basisIsFirst ? counterpart : from[i], time);");
        }
    }
}
