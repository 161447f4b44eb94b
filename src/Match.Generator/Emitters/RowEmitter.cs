/*
 * Generates Reset and CopyFrom for each row class, both over all fields whether they travel or
 * not. The coders use the same ResetValue for fields that do not travel.
 */
using MatchGenerator.Model;

namespace MatchGenerator.Emitters;

/// <summary>Rows: back to their first values, and copied field by field.</summary>
internal sealed class RowEmitter : Emitter
{
    public override string Product => "Rows";

    public override void Emit(TableSet set, CodeWriter code)
    {
        foreach (var row in set.Rows)
        {
            using var type = code.Block($"partial class {row.Name} : IRow<{row.Name}>");
            using (code.Block("public void Reset()"))
            {
                foreach (var field in row.Fields) code.Line($"{field.Name} = {field.ResetValue};");
            }

            using (code.Block($"public void CopyFrom({row.Name} other)"))
            {
                foreach (var field in row.Fields)
                {
                    // Plain assignment would leave both rows sharing one array, so that a change
                    // through one showed in the other.
                    code.Line(field.Kind == FieldKind.UIntArray
                        ? $"ArrayExt.Copy(other.{field.Name}, ref {field.Name});"
                        : $"{field.Name} = other.{field.Name};");
                }
            }
        }
    }
}
