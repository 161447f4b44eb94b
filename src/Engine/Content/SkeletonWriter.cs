using System.Collections;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Engine;

/// <summary>
/// Writes a first template for a widget class: one child for each part that its fields name, wired by id, in a column. It loads as
/// it is; people then move things to their places.
/// </summary>
public sealed partial class SkeletonWriter(TypeCatalog types)
{
    private readonly HashSet<string> _ids = [];

    public string Write(Type component)
    {
        _ids.Clear();
        using var buffer = new MemoryStream();
        using (var json = new Utf8JsonWriter(buffer, new JsonWriterOptions { Indented = true }))
        {
            json.WriteStartObject();
            json.WriteString("name", component.Name);
            json.WriteStartObject("rect");
            WritePair(json, "anchorMin", 0, 0);
            WritePair(json, "anchorMax", 1, 1);
            json.WriteEndObject();
            WriteParts(json, component, "", [component]);
            json.WriteEndObject();
        }

        // Pairs of numbers and lists of ids read better on one line.
        var text = Encoding.UTF8.GetString(buffer.ToArray()) + "\n";
        return ShortList().Replace(text, match => string.Concat(match.Value.Split('\n').Select(line => line.Trim())).Replace(",", ", "));
    }

    [GeneratedRegex("""\[[^\[\]{}]*\]""")]
    private static partial Regex ShortList();

    private static void WritePair(Utf8JsonWriter json, string name, int first, int second)
    {
        json.WriteStartArray(name);
        json.WriteNumberValue(first);
        json.WriteNumberValue(second);
        json.WriteEndArray();
    }

    private static bool IsPart(Type type) => type == typeof(SceneObject) || typeof(Component).IsAssignableFrom(type);

    /// <summary>The part that a list holds, or the type itself.</summary>
    private static Type Element(Type type) => type.IsArray ? type.GetElementType()!
        : type.IsGenericType && typeof(IEnumerable).IsAssignableFrom(type) ? type.GetGenericArguments()[0] : type;

    private void WriteParts(Utf8JsonWriter json, Type component, string prefix, List<Type> above)
    {
        // A class inside itself would never end; such fields stay empty.
        var fields = AuthoredType.Of(component).Members
            .Where(member => IsPart(Element(member.Type)) && member.Type != typeof(SceneObject[]))
            .Select(member => (member.Name, IsList: Element(member.Type) != member.Type, Type: Choose(Element(member.Type))))
            .Where(field => field.Type is not null && !above.Contains(field.Type) && component.Assembly != typeof(Component).Assembly)
            .Select(field => (field.Name, field.IsList, Type: field.Type!, Id: MakeId(prefix, field.Name)))
            .ToArray();
        json.WriteStartArray("components");
        if (fields.Length > 0)
        {
            json.WriteStartObject();
            json.WriteString("type", nameof(ColumnLayout));
            json.WriteNumber("spacing", 4);
            json.WriteEndObject();
        }

        if (component != typeof(SceneObject) && !typeof(Transform).IsAssignableFrom(component))
        {
            json.WriteStartObject();
            json.WriteString("type", component.Name);
            if (component == typeof(Text)) json.WriteString("value", prefix);
            foreach (var (name, isList, _, id) in fields)
            {
                if (isList) json.WriteStartArray(name);
                else json.WritePropertyName(name);
                json.WriteStringValue("#" + id);
                if (isList) json.WriteEndArray();
            }

            json.WriteEndObject();
        }

        if (typeof(Control).IsAssignableFrom(component))
        {
            json.WriteStartObject();
            json.WriteString("type", nameof(Image));
            json.WriteEndObject();
        }

        json.WriteEndArray();
        if (fields.Length == 0) return;
        json.WriteStartArray("children");
        foreach (var (name, _, type, id) in fields)
        {
            json.WriteStartObject();
            json.WriteString("id", id);
            json.WriteString("name", char.ToUpperInvariant(name.TrimStart('_')[0]) + name.TrimStart('_')[1..]);
            json.WriteStartObject("rect");
            WritePair(json, "size", 300, 40);
            json.WriteEndObject();
            WriteParts(json, type, id, [.. above, type]);
            json.WriteEndObject();
        }

        json.WriteEndArray();
    }

    private string MakeId(string prefix, string field)
    {
        var name = field.TrimStart('_');
        var id = prefix.Length == 0 ? name : $"{prefix}.{name}";
        while (!_ids.Add(id)) id += "'";
        return id;
    }

    /// <summary>A class that can stand in the field.</summary>
    private Type? Choose(Type type)
    {
        if (type == typeof(Graphic)) return typeof(Image);
        if (type == typeof(Control)) return typeof(Button);
        return type.IsAbstract ? types.All.FirstOrDefault(type.IsAssignableFrom) : type;
    }
}
