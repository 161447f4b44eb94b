/*
 * Builds a tree of objects in memory and writes it as indented JSON. Callers hang components,
 * children and overrides on parts; writing then takes two passes over the tree. The first gives an
 * id to each part that a component field refers to, the second makes JSON in which such a field
 * holds "#" and that id. The passes must keep this order, as a reference may stand in the text
 * before the part it names.
 */
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Workshop;

/// <summary>
/// An object of a template that is written as text, in the form that authors use. Fields may name other parts: they become
/// references.
/// </summary>
internal sealed class TemplatePart(string name, Vector3 position = default, int layer = PhysicsLayers.Default)
{
    private static readonly JsonWriterOptions Form = new() { Indented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private readonly List<(string Type, (string Name, object? Value)[] Fields)> _components = [];
    private readonly List<TemplatePart> _children = [];
    private readonly List<(string Path, TemplatePart Part)> _overrides = [];
    /// <summary>
    /// Stays null, and is left out of the text, until NameReferences finds a field that holds this
    /// part.
    /// </summary>
    private string? _id;

    public string Name => name;

    /// <summary>Degrees: pitch, yaw, roll.</summary>
    public Vector3 Rotation { get; init; }

    public Vector3 Scale { get; init; } = Vector3.One;

    /// <summary>Another template that this object starts from.</summary>
    public string? Use { get; init; }

    public IReadOnlyList<TemplatePart> Children => _children;

    public TemplatePart With(string component, params (string Name, object? Value)[] fields)
    {
        _components.Add((component, fields));
        return this;
    }

    /// <summary>Answers the child.</summary>
    public TemplatePart Add(TemplatePart child)
    {
        _children.Add(child);
        return child;
    }

    /// <summary>Adds to a child of the template that this object starts from.</summary>
    public void Change(string path, TemplatePart part) => _overrides.Add((path, part));

    public void Write(Stream stream)
    {
        var count = 0;
        NameReferences(ref count);
        Write(stream, ToJson());
    }

    public static void WriteScene(Stream stream, params TemplatePart[] roots)
    {
        // One count runs through the roots, so a scene's parts do not share an id and a field may
        // refer to a part under another root.
        var count = 0;
        foreach (var root in roots) root.NameReferences(ref count);
        Write(stream, new JsonObject { ["roots"] = new JsonArray([.. roots.Select(root => (JsonNode)root.ToJson())]) });
    }

    private static void Write(Stream stream, JsonObject json)
    {
        // Disposing the writer flushes it; the stream stays open and remains the caller's.
        using var writer = new Utf8JsonWriter(stream, Form);
        json.WriteTo(writer);
    }

    /// <summary>
    /// Walks children and overrides but does not follow references, so two parts may name each
    /// other without an endless loop. A part that is referred to must itself stand in the tree, or
    /// its id leads nowhere.
    /// </summary>
    private void NameReferences(ref int count)
    {
        foreach (var (_, fields) in _components)
        {
            foreach (var (_, value) in fields)
            {
                // The count moves on only when an id is handed out, so a part named by two fields
                // keeps its first one. For a pair of weapons without a model, the levers and
                // weapon roots become p0 to p3.
                foreach (var part in PartsIn(value)) part._id ??= $"p{count++}";
            }
        }

        foreach (var child in _children) child.NameReferences(ref count);
        foreach (var (_, part) in _overrides) part.NameReferences(ref count);
    }

    /// <summary>
    /// Looks inside records and lists at whatever depth.
    /// </summary>
    private static IEnumerable<TemplatePart> PartsIn(object? value) => value switch
    {
        TemplatePart part => [part],
        TemplateRecord record => record.Fields.SelectMany(field => PartsIn(field.Value)),
        string => [],
        System.Collections.IEnumerable list => list.Cast<object>().SelectMany(PartsIn),
        _ => [],
    };

    private JsonObject ToJson()
    {
        var json = new JsonObject();
        if (_id is not null) json["id"] = _id;
        json["name"] = name;
        if (Use is not null) json["use"] = Use;
        if (layer != PhysicsLayers.Default) json["layer"] = layer;
        if (position != default) json["position"] = ToJson(position);
        if (Rotation != default) json["rotation"] = ToJson(Rotation);
        if (Scale != Vector3.One) json["scale"] = ToJson(Scale);
        if (_components.Count > 0)
        {
            json["components"] = new JsonArray([.. _components.Select(component =>
            {
                var fields = ToJson(component.Fields);
                fields.Insert(0, "type", component.Type);
                return (JsonNode)fields;
            })]);
        }

        if (_overrides.Count > 0)
        {
            json["overrides"] = new JsonObject([.. _overrides.Select(change =>
                KeyValuePair.Create(change.Path, (JsonNode?)change.Part.ToJson()))]);
        }
        if (_children.Count > 0) json["children"] = new JsonArray([.. _children.Select(child => (JsonNode)child.ToJson())]);
        return json;
    }

    private static JsonObject ToJson((string Name, object? Value)[] fields) =>
        new([.. fields.Select(field => KeyValuePair.Create(field.Name, ToJson(field.Value)))]);

    /// <summary>
    /// The order of cases counts: text must come before the lists, or it would be taken apart into
    /// characters, which end in the exception.
    /// </summary>
    private static JsonNode? ToJson(object? value) => value switch
    {
        null => null,
        TemplatePart part => $"#{part._id}",
        TemplateRecord record => ToJson(record.Fields),
        Vector3 vector => new JsonArray(Round(vector.X), Round(vector.Y), Round(vector.Z)),
        Vector2 vector => new JsonArray(Round(vector.X), Round(vector.Y)),
        float number => Round(number),
        string text => JsonValue.Create(text),
        bool flag => JsonValue.Create(flag),
        int whole => JsonValue.Create(whole),
        System.Collections.IEnumerable list => new JsonArray([.. list.Cast<object>().Select(ToJson)]),
        _ => throw new ArgumentException($"Templates hold no {value.GetType().Name}."),
    };

    /// <summary>
    /// Going through decimal drops the noise of a float: 0.22f is written as 0.22, not
    /// 0.2199999988. Ties go to the even digit, so 0.0625 becomes 0.062; infinity and NaN make the
    /// cast throw.
    /// </summary>
    private static JsonValue Round(float number) => JsonValue.Create(Math.Round((decimal)number, 3));
}

/// <summary>A value with fields of its own.</summary>
internal sealed record TemplateRecord(params (string Name, object? Value)[] Fields);
