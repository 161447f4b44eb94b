using Engine;

namespace ReactiveBindings;

/// <summary>
/// The properties of a view model as its template declares them: <c>{ "player/name": "String", "message/style": { "type": "Integer",
/// "value": 2 }, "medals": { "item": { "medal/count": "Integer" }, "items": [{ "medal/count": 3 }] } }</c>. All tables made of it share it.
/// </summary>
public sealed class TableSchema : ISchema
{
    private readonly IReadOnlyList<Declaration> _declarations;

    private TableSchema(IReadOnlyList<Declaration> declarations) => _declarations = declarations;

    public static TableSchema Empty { get; } = new([]);

    internal IReadOnlyList<Declaration> Declarations => _declarations;

    public void GetProperties(List<PropertyKey> properties) => properties.AddRange(_declarations.Select(declaration => declaration.Key));

    public ISchema? GetNestedSchema(PropertyKey key) => _declarations.FirstOrDefault(declaration => declaration.Key == key)?.Item;

    internal static TableSchema Read(ContentNode node, ContentReader reader)
    {
        if (node.Kind != ContentKind.Object) reader.Report(node, $"wants properties by name, not {node}");
        return new TableSchema([.. node.Members.Select(member => ReadDeclaration(member.Key, member.Value, reader))]);
    }

    private static Declaration ReadDeclaration(string name, ContentNode node, ContentReader reader)
    {
        if (node["item"] is { } item)
        {
            var prototype = Read(item, reader);
            return new Declaration(
                new PropertyKey(name, PropertyType.Collection), null, prototype, prototype.ReadItems(node["items"], reader));
        }

        var type = reader.Read<PropertyType>(node["type"] ?? node, name);
        if (type == PropertyType.Collection) reader.Report(node, $"\"{name}\" says what its items have: {{ \"item\": {{ … }} }}");
        return new Declaration(new PropertyKey(name, type), node["value"] is { } value ? ReadValue(type, value, reader) : null);
    }

    private static object? ReadValue(PropertyType type, ContentNode node, ContentReader reader) => type switch
    {
        PropertyType.Boolean => reader.Read<bool>(node),
        PropertyType.Integer => reader.Read<int>(node),
        PropertyType.Float => reader.Read<float>(node),
        PropertyType.String => reader.Read<string>(node),
        _ => null,
    };

    private TableSchema[] ReadItems(ContentNode? list, ContentReader reader) =>
        [.. (list?.Items ?? []).Select(values => With(values, reader))];

    /// <summary>The same properties with other values at the start.</summary>
    private TableSchema With(ContentNode values, ContentReader reader)
    {
        foreach (var (name, value) in values.Members)
        {
            if (!_declarations.Any(declaration => declaration.Key.Name == name))
            {
                reader.Report(value,
                    $"the items have no \"{name}\"" + Spelling.Suggest(name, _declarations.Select(known => known.Key.Name)));
            }
        }

        return new TableSchema([.. _declarations.Select(Change)]);

        Declaration Change(Declaration declaration) => values[declaration.Key.Name] is not { } value ? declaration
            : declaration.Item is { } prototype ? declaration with { Items = prototype.ReadItems(value, reader) }
            : declaration with { Start = ReadValue(declaration.Key.Type, value, reader) };
    }

    /// <param name="Start">The value of a new table; null for the type's default.</param>
    /// <param name="Item">For collections: what each item has.</param>
    /// <param name="Items">For collections: the items that are there from the start.</param>
    internal sealed record Declaration(
        PropertyKey Key, object? Start, TableSchema? Item = null, IReadOnlyList<TableSchema>? Items = null);
}
