/*
 * Generates the wire code of a table set: a nested Packer with one section for each table, and for
 * each distinct row of a sent table a coder struct that compares, writes and reads it. Emit runs
 * EmitPacker and then EmitCoder, which builds its statements from the Write and Read helpers. The
 * generated statements send no field names or tags, so both sides must agree in order, widths,
 * bias and flag bits; change Write and Read together.
 */
using MatchGenerator.Model;

namespace MatchGenerator.Emitters;

/// <summary>The packer of the set, which lists the replicated tables, and a coder for each row that they hold.</summary>
internal sealed class CodecEmitter : Emitter
{
    public override string Product => "Codec";

    public override void Emit(TableSet set, CodeWriter code)
    {
        EmitPacker(set, code);
        // Distinct works by reference, since a row type shared by several tables is one Row
        // object; without it the same coder struct would be declared twice.
        foreach (var row in set.Tables.Where(table => table.IsSent).Select(table => table.Row).Distinct()) EmitCoder(row, code);
    }

    private static void EmitPacker(TableSet set, CodeWriter code)
    {
        using var type = code.Block($"partial class {set.Name}");
        code.Line("/// <summary>Writes this kind of set for a client and reads it back.</summary>");
        using var packer = code.Block($"public sealed class Packer() : StatePacker<{set.Name}, Entity>(_sections)");
        code.Line($"private static readonly TableSection<{set.Name}>?[] _sections =");
        code.Line("[");
        foreach (var table in set.Tables)
        {
            var personalizer = table.Personalizer is null ? "null" : $"new {table.Personalizer}()";
            var types = $"<{set.Name}, {table.Row.Name}, {table.Row.Name}Coder>";
            // An unsent table still takes a null entry, so that the position of each section
            // equals the position of its table in the set.
            code.Line(
                !table.IsSent ? $"    null, // {table.Name}" :
                table.IsList ? $"    new ListSection{types}(\"{table.Name}\", {personalizer}, {table.Capacity})," :
                $"    new TableSection{types}(\"{table.Name}\", {personalizer}),");
        }

        code.Line("];");
    }

    private static void EmitCoder(Row row, CodeWriter code)
    {
        var name = row.Name;
        using var type = code.Block($"internal readonly struct {name}Coder : IRowCoder<{name}>");
        code.Line($"public bool HasUpdates => {(row.Live.Count > 0 ? "true" : "false")};");
        // A change in a field that travels in whole rows only forces Replace, because an update
        // cannot carry it; otherwise a changed live field gives Update. With no such field the
        // condition becomes "false ? RowChange.Replace".
        var once = row.Travelling.Where(field => !field.IsLive).Select(Differs);
        code.Line($"public RowChange Compare({name} was, {name} now) =>");
        code.Line($"    {string.Join(" || ", once.DefaultIfEmpty("false"))} ? RowChange.Replace");
        code.Line($"    : {name}.DifferForPack(was, now) ? RowChange.Update : RowChange.None;");
        using (code.Block($"public void Write(ref RowWriter writer, {name} row)"))
        {
            foreach (var field in row.Travelling) code.Line(Write(field, "row"));
        }

        using (code.Block($"public void WriteUpdate(ref RowWriter writer, {name} was, {name} now)"))
        {
            foreach (var field in row.Live)
                code.Line(HasChangeBit(row, field) ? $"if (writer.Bool({Differs(field)})) {Write(field, "now")}" : Write(field, "now"));
        }

        using (code.Block($"public void Read(ref RowReader reader, {name} row)"))
        {
            // Fields has the travelling fields in the same order as Travelling, so the reads line
            // up with Write. The other fields get their reset value, which overwrites whatever the
            // row held.
            foreach (var field in row.Fields) code.Line(field.Travels ? Read(field) : $"row.{field.Name} = {field.ResetValue};");
        }

        using (code.Block($"public void ReadUpdate(ref RowReader reader, {name} was, {name} row)"))
        {
            // For a live int X of 8 bits in a row with change bits this gives "if (reader.Bool())
            // row.X = (int)reader.Number(8); else row.X = was.X;", so Read has to return exactly
            // one statement. Fields that are sent once keep the old row's value.
            foreach (var field in row.Fields)
            {
                var keep = $"row.{field.Name} = was.{field.Name};";
                code.Line(
                    !field.Travels ? $"row.{field.Name} = {field.ResetValue};" :
                    !field.IsLive ? keep :
                    HasChangeBit(row, field) ? $"if (reader.Bool()) {Read(field)} else {keep}" :
                    Read(field));
            }
        }

        code.Line($"public void Copy({name} to, {name} from) => to.CopyFrom(from);");
    }

    /// <summary>
    /// A Bool has no change bit, since the flag would cost as much as the value: both go through
    /// writer.Bool.
    /// </summary>
    private static bool HasChangeBit(Row row, Field field) => row.HasChangeBits && field.Kind != FieldKind.Bool;

    private static string Differs(Field field) => $"was.{field.Name} != now.{field.Name}";

    private static string Write(Field field, string row)
    {
        var value = $"{row}.{field.Name}";
        var write = field.Kind switch
        {
            FieldKind.Bool => $"writer.Bool({value});",
            FieldKind.String => $"writer.Text({value});",
            FieldKind.UIntArray => $"writer.Numbers({value}, {field.Bits});",
            FieldKind.Float or FieldKind.Vector2 or FieldKind.Vector3 => field.IsQuantised
                ? $"writer.Steps({value}, {Steps(field)});"
                : $"writer.Float({value});",
            _ => field.IsReference
                ? $"writer.Entity({value});"
                : $"writer.Number((uint){Biased(value, field.Bias)}, {Width(field, "writer")});",
        };
        // An optional number has a flag in front and is left out when it is 0, which Read turns
        // back into 0.
        return field.IsOptional ? $"if (writer.Bool({value} != 0)) {write}" : write;
    }

    private static string Read(Field field)
    {
        var target = $"row.{field.Name}";
        // The array is passed by reference, so this is a whole statement and not a value to
        // assign.
        if (field.Kind == FieldKind.UIntArray) return $"reader.Numbers(ref {target}, {field.Bits});";

        var value = field.Kind switch
        {
            FieldKind.Bool => "reader.Bool()",
            FieldKind.String => "reader.Text()",
            FieldKind.Float => field.IsQuantised ? $"reader.Steps({Steps(field)})" : "reader.Float()",
            FieldKind.Vector2 => field.IsQuantised ? $"reader.Steps2({Steps(field)})" : "reader.Float2()",
            FieldKind.Vector3 => field.IsQuantised ? $"reader.Steps3({Steps(field)})" : "reader.Float3()",
            _ => field.IsReference
                ? "reader.Entity()"
                : $"({field.Type}){Biased($"reader.Number({Width(field, "reader")})", -field.Bias)}",
        };
        return field.IsOptional ? $"{target} = reader.Bool() ? {value} : 0;" : $"{target} = {value};";
    }

    private static string Steps(Field field) => $"{QuantisationEmitter.Literal(field.Offset)}, {field.Scale}, {field.Bits}";

    /// <summary>
    /// With 8 bits and 16 in snapshots the writer gets "writer.IsSnapshot ? 16 : 8"; equal widths
    /// give the plain number.
    /// </summary>
    private static string Width(Field field, string coder) =>
        field.SnapshotBits == field.Bits ? $"{field.Bits}" : $"{coder}.IsSnapshot ? {field.SnapshotBits} : {field.Bits}";

    /// <summary>
    /// The parentheses make the cast in front apply to the whole sum. A bias of 3 gives "(row.X +
    /// 3)" in Write; Read passes -3 and so subtracts 3 again.
    /// </summary>
    private static string Biased(string value, int bias) =>
        bias == 0 ? value : bias > 0 ? $"({value} + {bias})" : $"({value} - {-bias})";
}
