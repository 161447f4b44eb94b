using MatchGenerator.Model;

namespace MatchGenerator.Emitters;

/// <summary>Copies of whole sets, single tables, lists and items, and of one entity's row from set to set.</summary>
internal sealed class CopyEmitter : Emitter
{
    public override string Product => "Copy";

    public override void Emit(TableSet set, CodeWriter code)
    {
        EmitSet(set, code);
        foreach (var row in set.Rows)
        {
            EmitRow(set, row, code);
        }
    }

    private static void EmitSet(TableSet set, CodeWriter code)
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
            foreach (var table in set.Tables)
            {
                code.Line($"Copy{table.Name}(other);");
            }
        }

        foreach (var table in set.Tables)
        {
            code.Line();
            using (code.Block($"public void Copy{table.Name}({set.Name} other)"))
            {
                code.Line($"{table.Name}.CopyIds(other.{table.Name});");
                if (table.Row.Fields.Count > 0)
                {
                    code.Line($"var to = {table.Name}.Values;");
                    code.Line($"var from = other.{table.Name}.Values;");
                    using var loop = code.Block("for (var i = 0; i < to.Length; i++)");
                    code.Line(table.IsList ? $"Copy{table.Name}(to[i], from[i]);" : "to[i].CopyFrom(from[i]);");
                }
            }

            if (table.IsList)
            {
                EmitList(table, code);
            }
        }
    }

    private static void EmitList(Table table, CodeWriter code)
    {
        code.Line();
        using (code.Block($"public static void Copy{table.Name}({table.ValueType} toList, {table.ValueType} fromList)"))
        {
            code.Line("toList.ResizeToFitAndCopyIds(fromList);");
            code.Line("var to = toList.Items;");
            code.Line("var from = fromList.Items;");
            using var loop = code.Block("for (var i = 0; i < to.Length; i++)");
            code.Line("to[i].CopyFrom(from[i]);");
        }

        code.Line();
        code.Line($"public static void Copy{table.Name}Item({table.Row.Name} to, {table.Row.Name} from) => to.CopyFrom(from);");
    }

    private static void EmitRow(TableSet set, Row row, CodeWriter code)
    {
        using var type = code.Block($"partial class {row.Name}");
        foreach (var table in set.TablesOf(row))
        {
            if (table.IsList)
            {
                continue;
            }

            code.Line("/// <summary>Gives the entity the same row in one set as in the other, or none; nothing when a set lacks the entity.</summary>");
            using (code.Block($"public static void Copy{table.Name}({set.Name} from, {set.Name} to, uint id)"))
            {
                using (code.Block("if (from[id] is null || to[id] is null)"))
                {
                    code.Line("return;");
                }

                using (code.Block($"if (from.{table.Name}[id] is {{ }} row)"))
                {
                    code.Line(row.Fields.Count > 0 ? $"to.{table.Name}.Insert(id).CopyFrom(row);" : $"to.{table.Name}.Insert(id);");
                }

                if (row.Fields.Count > 0)
                {
                    using var otherwise = code.Block("else");
                    code.Line($"to.{table.Name}.Delete(id);");
                }
            }

            code.Line();
            code.Line("/// <summary>Copies the entity's row when both sets have it.</summary>");
            using (code.Block($"public static void Copy{table.Name}Passive({set.Name} from, {set.Name} to, uint id)"))
            {
                if (row.Fields.Count > 0)
                {
                    using var both = code.Block($"if (from.{table.Name}[id] is {{ }} source && to.{table.Name}[id] is {{ }} target)");
                    code.Line("target.CopyFrom(source);");
                }
            }
        }
    }
}
