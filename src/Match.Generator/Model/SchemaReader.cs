/*
 * Turns the symbol of a table set into the model that the emitters work from. Read makes a new
 * reader for one set; ReadSet walks its table fields, ReadRow builds or reuses the row, and
 * ReadField takes apart the attributes, type and initialiser of each field. Along the way Note
 * appends values to a text fingerprint, which ends up in the TableSet with the tables and the
 * diagnostics of SchemaRules. The row cache and the fingerprint are instance state, so a reader
 * serves a single set.
 */
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace MatchGenerator.Model;

/// <summary>Reads a table set and its rows from the attributes of the schema.</summary>
internal sealed class SchemaReader
{
    private const string AttributeNamespace = "Common.Schema";

    /// <summary>
    /// Holds one Row object for each row type. Emitters rely on this, since they compare and
    /// deduplicate rows by reference.
    /// </summary>
    private readonly Dictionary<INamedTypeSymbol, Row> _rows = new(SymbolEqualityComparer.Default);
    private readonly StringBuilder _fingerprint = new();
    private readonly CancellationToken _cancel;

    private SchemaReader(CancellationToken cancel) => _cancel = cancel;

    public static TableSet Read(INamedTypeSymbol set, CancellationToken cancel) => new SchemaReader(cancel).ReadSet(set);

    /// <summary>
    /// GetMembers leaves out inherited fields; the filter drops static ones and the backing fields
    /// of automatic properties.
    /// </summary>
    private static IEnumerable<IFieldSymbol> FieldsOf(INamedTypeSymbol type) =>
        type.GetMembers().OfType<IFieldSymbol>().Where(field => !field.IsStatic && !field.IsImplicitlyDeclared);

    private static AttributeData? Find(ISymbol symbol, string attribute) =>
        symbol.GetAttributes().FirstOrDefault(data =>
            data.AttributeClass?.Name == attribute && data.AttributeClass.ContainingNamespace.ToDisplayString() == AttributeNamespace);

    /// <summary>
    /// The cast unboxes, so T must be exactly the type of the attribute's property: a boxed int
    /// cannot be read as a float.
    /// </summary>
    private static T Named<T>(AttributeData data, string name, T otherwise) =>
        data.NamedArguments.Where(argument => argument.Key == name).Select(argument => (T)argument.Value.Value!)
            .DefaultIfEmpty(otherwise).First();

    private static int FirstInt(AttributeData data) => (int)data.ConstructorArguments[0].Value!;

    /// <summary>
    /// Vectors and quaternions are told by simple name alone, whatever their namespace; a type that
    /// matches no case becomes Object.
    /// </summary>
    private static FieldKind KindOf(ITypeSymbol type) => type switch
    {
        { SpecialType: SpecialType.System_Boolean } => FieldKind.Bool,
        { SpecialType: SpecialType.System_Int32 } => FieldKind.Int,
        { SpecialType: SpecialType.System_UInt32 } => FieldKind.UInt,
        { SpecialType: SpecialType.System_Single } => FieldKind.Float,
        { SpecialType: SpecialType.System_String } => FieldKind.String,
        { TypeKind: TypeKind.Enum } => FieldKind.Enum,
        IArrayTypeSymbol { ElementType.SpecialType: SpecialType.System_UInt32 } => FieldKind.UIntArray,
        { Name: "Vector2" } => FieldKind.Vector2,
        { Name: "Vector3" } => FieldKind.Vector3,
        { Name: "Quaternion" } => FieldKind.Quaternion,
        _ => FieldKind.Object,
    };

    private TableSet ReadSet(INamedTypeSymbol set)
    {
        var tables = new List<Table>();
        foreach (var field in FieldsOf(set))
        {
            _cancel.ThrowIfCancellationRequested();
            if (field.Type is not INamedTypeSymbol { Name: "Table" or "MultiTable" } type
                || type.TypeArguments[0] is not INamedTypeSymbol row)
            {
                continue;
            }

            var sent = Find(field, "Sent");
            var capacity = Find(field, "Capacity");
            // This is null both for an unsent table and for a Sent attribute with a null argument;
            // "sent" itself tells the two apart.
            var personalizer = sent?.ConstructorArguments[0].Value as INamedTypeSymbol;
            var table = new Table(
                field.Name,
                ReadRow(row),
                type.Name == "MultiTable",
                capacity is null ? 0 : FirstInt(capacity),
                sent is not null,
                personalizer?.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat))
            {
                Location = field.Locations.FirstOrDefault(),
                Crowding = Find(field, "Crowded") is { } crowded ? FirstInt(crowded) : 1,
            };
            tables.Add(table);
            Note(table.Name, table.Row.Name, table.IsList, table.Capacity, table.IsSent, table.Personalizer);
        }

        var diagnostics = SchemaRules.Check(tables);
        foreach (var diagnostic in diagnostics) Note(diagnostic.ToString());

        return new TableSet(set.ContainingNamespace.ToDisplayString(), set.Name, tables, diagnostics, _fingerprint.ToString());
    }

    private Row ReadRow(INamedTypeSymbol type)
    {
        if (_rows.TryGetValue(type, out var known)) return known;

        var fields = FieldsOf(type).Select(ReadField).ToList();
        // The order of the names is kept and becomes the parameter order of the generated Add.
        // Each must name a field of the row, or First throws.
        var add = Find(type, "Add")?.ConstructorArguments[0].Values.Select(value => (string)value.Value!).ToList() ?? [];
        var row = new Row(
            type.Name,
            fields,
            add.Select(name => fields.First(field => field.Name == name)).ToList(),
            Find(type, "ChangeBits") is not null)
        {
            Location = type.Locations.FirstOrDefault(),
        };
        _rows.Add(type, row);
        Note(row.Name, row.HasChangeBits, string.Join(",", add));
        return row;
    }

    private Field ReadField(IFieldSymbol symbol)
    {
        // Without the annotation a "string?" field has the type text "string"; emitters add the
        // question mark where they need it.
        var type = symbol.Type.WithNullableAnnotation(NullableAnnotation.NotAnnotated);
        // The initialiser is kept as source text, so "= 100" becomes "100"; it is null for a field
        // without one.
        var declaration = symbol.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax(_cancel) as VariableDeclaratorSyntax;
        var field = new Field(
            symbol.Name,
            type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat),
            KindOf(type),
            declaration?.Initializer?.Value.ToString())
        {
            Location = symbol.Locations.FirstOrDefault(),
        };

        // A field with neither attribute keeps Travel.Never and 0 bits; Live wins if both are
        // there.
        if ((Find(symbol, "Live") ?? Find(symbol, "Once")) is { } wire)
        {
            var bits = FirstInt(wire);
            field.Travel = wire.AttributeClass!.Name == "Live" ? Travel.Live : Travel.Once;
            // A negative width marks an entity reference: -1 leaves Bits and, by default,
            // SnapshotBits at 0.
            field.IsReference = bits < 0;
            field.Bits = field.IsReference ? 0 : bits;
            field.SnapshotBits = Named(wire, "SnapshotBits", field.Bits);
            field.Scale = Named(wire, "Scale", 0);
            field.Offset = Named(wire, "Offset", 0f);
            field.Bias = Named(wire, "Bias", 0);
            field.IsOptional = Named(wire, "Optional", false);
        }

        if (Find(symbol, "Blend") is { } blend) field.Blending = FirstInt(blend) == 0 ? Blending.Linear : Blending.Spherical;

        if (field.Kind == FieldKind.Enum)
        {
            // Members 0, 1 and 5 give 5, and an empty enum gives 0 where Max alone would throw.
            // Members must not be negative, as ToUInt64 throws on those.
            field.LargestMember = type.GetMembers().OfType<IFieldSymbol>()
                .Where(member => member.HasConstantValue)
                .Select(member => System.Convert.ToUInt64(member.ConstantValue))
                .DefaultIfEmpty(0ul)
                .Max();
        }

        Note(field.Name, field.Type, field.Initializer, field.Travel, field.IsReference, field.Bits, field.SnapshotBits);
        Note(field.Scale, field.Offset, field.Bias, field.IsOptional, field.Blending, field.LargestMember);
        return field;
    }

    /// <summary>
    /// The separator keeps "ab", "c" apart from "a", "bc"; a null adds the separator alone.
    /// </summary>
    private void Note(params object?[] values)
    {
        foreach (var value in values) _fingerprint.Append(value).Append('|');
    }
}
