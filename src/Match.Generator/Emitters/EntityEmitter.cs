/*
 * Generates the Entity class, whose members for each table pass the handle's Id to that table in
 * TableSet: a lookup, an Add and a Del. A plain table whose row names add fields also gets an Add
 * that takes their values, calls the first Add and assigns them.
 */
using MatchGenerator.Model;

namespace MatchGenerator.Emitters;

/// <summary>The entity handle: read, add and delete what it has in each table.</summary>
internal sealed class EntityEmitter : Emitter
{
    public override string Product => "Entity";

    public override void Emit(TableSet set, CodeWriter code)
    {
        using var type = code.Block($"public sealed partial class Entity : EntityHandle<{set.Name}>");
        foreach (var table in set.Tables)
        {
            code.Line($"public {table.ValueType}? {table.Name} => TableSet.{table.Name}[Id];");
            code.Line($"public {table.ValueType} Add{table.Name}() => TableSet.{table.Name}.Insert(Id);");
            code.Line($"public void Del{table.Name}() => TableSet.{table.Name}.Delete(Id);");
            // Without add fields the second Add would have the same signature as the first, and a
            // list has no row fields to assign.
            if (!table.IsList && table.Row.AddFields.Count > 0) EmitAddWithValues(table, code);
        }
    }

    private static void EmitAddWithValues(Table table, CodeWriter code)
    {
        var parameters = table.Row.AddFields.Select(field => $"{field.Type}{(field.IsNullable ? "?" : "")} {Camel(field.Name)}");
        using var method = code.Block($"public {table.Row.Name} Add{table.Name}({string.Join(", ", parameters)})");
        code.Line($"var row = Add{table.Name}();");
        foreach (var field in table.Row.AddFields) code.Line($"row.{field.Name} = {Camel(field.Name)};");

        code.Line("return row;");
    }

    private static string Camel(string name) => char.ToLowerInvariant(name[0]) + name.Substring(1);
}
