/*
 * Generates the copying code of a set: Copy takes over NextId and the entities, then calls one
 * Copy method for each table, which can also be called alone. Each of these aligns the ids first
 * and then copies rows by index. List tables get one more overload, static, that copies a single
 * list into another.
 */
using MatchGenerator.Model;

namespace MatchGenerator.Emitters;

/// <summary>Copies of whole sets, single tables and lists.</summary>
internal sealed class CopyEmitter : Emitter
{
    public override string Product => "Copy";

    public override void Emit(TableSet set, CodeWriter code)
    {
        using var type = code.Block($"partial class {set.Name}");
        code.Line("/// <summary>Makes this set equal to the other, with rows, lists and handles of its own.</summary>");
        using (code.Block($"public void Copy({set.Name} other)"))
        {
            using (code.Block("if (other == this)"))
            {
                code.Line("return;");
            }

            code.Line("NextId = other.NextId;");
            code.Line("CopyEntities(other);");
            foreach (var table in set.Tables) code.Line($"Copy{table.Name}(other);");
        }

        foreach (var table in set.Tables)
        {
            code.Line();
            using (code.Block($"public void Copy{table.Name}({set.Name} other)"))
            {
                code.Line($"{table.Name}.CopyIds(other.{table.Name});");
                if (table.Row.Fields.Count > 0)
                {
                    // Values is read after CopyIds, because the loop pairs rows by index alone: by
                    // then both tables must hold the same ids in the same order.
                    code.Line($"var to = {table.Name}.Values;");
                    code.Line($"var from = other.{table.Name}.Values;");
                    using var loop = code.Block("for (var i = 0; i < to.Length; i++)");
                    code.Line(table.IsList ? $"Copy{table.Name}(to[i], from[i]);" : "to[i].CopyFrom(from[i]);");
                }
            }

            if (table.IsList) EmitList(table, code);
        }
    }

    private static void EmitList(Table table, CodeWriter code)
    {
        code.Line();
        using (code.Block($"public static void Copy{table.Name}({table.ValueType} toList, {table.ValueType} fromList)"))
        {
            // The resize comes before Items is read, so that both lists have the same length when
            // the loop pairs them by index.
            code.Line("toList.ResizeToFitAndCopyIds(fromList);");
            code.Line("var to = toList.Items;");
            code.Line("var from = fromList.Items;");
            using var loop = code.Block("for (var i = 0; i < to.Length; i++)");
            code.Line("to[i].CopyFrom(from[i]);");
        }
    }
}
