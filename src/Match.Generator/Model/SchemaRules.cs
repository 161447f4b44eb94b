/*
 * Finds mistakes in the declared tables and their row classes and returns all it finds as error
 * diagnostics, without stopping at the first. The public Check walks the tables, then each
 * distinct row class, and hands the travelling fields to the private Check. Rules on how a field
 * is marked apply to every row, while rules on width and sendability apply only to rows that at
 * least one sent table uses.
 */
using Microsoft.CodeAnalysis;

namespace MatchGenerator.Model;

/// <summary>What a schema must not say. Each rule would otherwise show only as a match that two machines see differently.</summary>
internal static class SchemaRules
{
    private static readonly DiagnosticDescriptor _noWidth = Rule(1, "A sent {0} needs a width");
    /// <summary>
    /// Diagnostic.Create fills {0} and {1} in the order of its arguments: the bits first, then the
    /// type.
    /// </summary>
    private static readonly DiagnosticDescriptor _narrowEnum = Rule(2, "{0} bits do not hold every value of {1}");
    private static readonly DiagnosticDescriptor _scaleWithoutFloat = Rule(3, "Only a float or a vector has a Scale");
    private static readonly DiagnosticDescriptor _widthWithoutScale = Rule(4, "A float with a width needs a Scale");
    private static readonly DiagnosticDescriptor _wrongReference = Rule(5, "Only a uint refers to an entity");
    private static readonly DiagnosticDescriptor _noCapacity = Rule(6, "A list table needs a Capacity");
    private static readonly DiagnosticDescriptor _changeBitsBesideOnce = Rule(7, "A row with ChangeBits has no Once fields");
    private static readonly DiagnosticDescriptor _unsendable = Rule(8, "A {0} cannot be sent");

    public static IReadOnlyList<Diagnostic> Check(IReadOnlyList<Table> tables)
    {
        var found = new List<Diagnostic>();
        foreach (var table in tables.Where(table => table.IsList && table.Capacity <= 0))
            found.Add(Diagnostic.Create(_noCapacity, table.Location));

        // A row class that several tables share forms one group, so a mistake in it is reported
        // once and not once for each table.
        foreach (var rows in tables.GroupBy(table => table.Row))
        {
            if (rows.Key.HasChangeBits && rows.Key.Travelling.Count != rows.Key.Live.Count)
                found.Add(Diagnostic.Create(_changeBitsBesideOnce, rows.Key.Location));

            var isSent = rows.Any(table => table.IsSent);
            found.AddRange(rows.Key.Travelling.SelectMany(field => Check(field, isSent)));
        }

        return found;
    }

    private static IEnumerable<Diagnostic> Check(Field field, bool isSent)
    {
        var isFloat = field.Kind is FieldKind.Float or FieldKind.Vector2 or FieldKind.Vector3 or FieldKind.Quaternion;
        var isNumber = field.Kind is FieldKind.Int or FieldKind.UInt or FieldKind.Enum or FieldKind.UIntArray;
        if (field.IsReference && field.Kind != FieldKind.UInt) yield return Diagnostic.Create(_wrongReference, field.Location);

        if (field.IsQuantised && !isFloat) yield return Diagnostic.Create(_scaleWithoutFloat, field.Location);

        if (isFloat && field.Bits > 0 && !field.IsQuantised) yield return Diagnostic.Create(_widthWithoutScale, field.Location);

        if (!isSent) yield break;

        if (field.Kind == FieldKind.Object) yield return Diagnostic.Create(_unsendable, field.Location, field.Type);

        // A plain float passes without a width, and so does a reference, which is as wide as the
        // message's entity positions. The enum test shifts the largest member: with 2 bits, 3 >> 2
        // is 0 and fits, while 4 >> 2 is 1 and is reported.
        if (!field.IsReference && field.Bits == 0 && (isNumber || field.IsQuantised))
            yield return Diagnostic.Create(_noWidth, field.Location, field.IsQuantised ? "quantised float" : field.Type);
        else if (field.Kind == FieldKind.Enum && field.LargestMember >> field.Bits != 0)
            yield return Diagnostic.Create(_narrowEnum, field.Location, field.Bits, field.Type);
    }

    /// <summary>
    /// The number becomes a three-digit id, 1 giving MATCH001, and must differ for each rule
    /// because the id tells them apart.
    /// </summary>
    private static DiagnosticDescriptor Rule(int number, string message) =>
        new($"MATCH{number:000}", "The match schema is wrong", message, "Schema", DiagnosticSeverity.Error, true);
}
