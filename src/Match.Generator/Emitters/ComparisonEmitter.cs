/*
 * Generates the comparison members of each row class. The == operator, with != and Equals built on
 * it, covers the travelling fields and sends floats, vectors, quaternions and arrays through
 * RowComparison. DifferForPack covers live fields only and compares with !=, except for arrays.
 * The generated coders call DifferForPack to decide whether a row needs an update.
 */
using MatchGenerator.Model;

namespace MatchGenerator.Emitters;

/// <summary>Rows compared: nearly, over all that travels, and exactly, over what an update carries.</summary>
internal sealed class ComparisonEmitter : Emitter
{
    public override string Product => "Comparison";

    public override void Emit(TableSet set, CodeWriter code)
    {
        foreach (var row in set.Rows)
        {
            var name = row.Name;
            using var type = code.Block($"partial class {name}");
            code.Line($"public static bool operator ==({name}? a, {name}? b) =>");
            code.Line($"    ReferenceEquals(a, b) || (a is not null && b is not null{AllOf(row.Travelling, NearlyEqual)});");
            code.Line();
            code.Line($"public static bool operator !=({name}? a, {name}? b) => !(a == b);");
            code.Line();
            code.Line($"public override bool Equals(object? obj) => obj is {name} other && this == other;");
            code.Line();
            code.Line("public override int GetHashCode() => RuntimeHelpers.GetHashCode(this);");
            code.Line();
            code.Line("/// <summary>Whether a delta carries the row as changed.</summary>");
            code.Line(row.Live.Count > 0
                ? $"public static bool DifferForPack({name} a, {name} b) => {string.Join(" || ", row.Live.Select(Differs))};"
                : $"public static bool DifferForPack({name} a, {name} b) => false;");
        }
    }

    /// <summary>
    /// Each test brings its own leading " &amp;&amp; ", so a row without travelling fields adds
    /// nothing and any two non-null rows of it are equal.
    /// </summary>
    private static string AllOf(IEnumerable<Field> fields, System.Func<Field, string> test) =>
        string.Concat(fields.Select(field => $" && {test(field)}"));

    private static string NearlyEqual(Field field) => field.Kind switch
    {
        FieldKind.Float or FieldKind.Vector2 or FieldKind.Vector3 or FieldKind.Quaternion or FieldKind.UIntArray =>
            $"RowComparison.Equal(a.{field.Name}, b.{field.Name})",
        _ => $"a.{field.Name} == b.{field.Name}",
    };

    /// <summary>
    /// Arrays need the helper because != would compare references, and equal contents in separate
    /// arrays would count as changed.
    /// </summary>
    private static string Differs(Field field) => field.Kind == FieldKind.UIntArray
        ? $"!RowComparison.Equal(a.{field.Name}, b.{field.Name})"
        : $"a.{field.Name} != b.{field.Name}";
}
