using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Workshop;

/// <summary>
/// An object of a template that is written as text, in the form that authors use. Fields may name other parts: they become
/// references.
/// </summary>
internal sealed class TemplatePart(string name, Vector3 position = default, int layer = PhysicsLayers.Default)
{
    private static readonly JsonSerializerOptions Options = new() { WriteIndented = true, Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private readonly List<(string Type, (string Name, object? Value)[] Fields)> _components = [];
    private readonly List<TemplatePart> _children = [];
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

    public void Write(Stream stream)
    {
        var count = 0;
        NameReferences(ref count);
        using var writer = new Utf8JsonWriter(stream, new JsonWriterOptions { Indented = true, Encoder = Options.Encoder });
        ToJson().WriteTo(writer, Options);
    }

    private void NameReferences(ref int count)
    {
        foreach (var (_, fields) in _components)
        {
            foreach (var (_, value) in fields)
            {
                foreach (var part in value is TemplatePart single ? [single] : value as IEnumerable<TemplatePart> ?? []) part._id ??= $"p{count++}";
            }
        }

        foreach (var child in _children) child.NameReferences(ref count);
    }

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
                var fields = new JsonObject { ["type"] = component.Type };
                foreach (var (field, value) in component.Fields) fields[field] = ToJson(value);
                return (JsonNode)fields;
            })]);
        }

        if (_children.Count > 0) json["children"] = new JsonArray([.. _children.Select(child => (JsonNode)child.ToJson())]);
        return json;
    }

    private static JsonNode? ToJson(object? value) => value switch
    {
        null => null,
        TemplatePart part => $"#{part._id}",
        Vector3 vector => new JsonArray(Round(vector.X), Round(vector.Y), Round(vector.Z)),
        Vector2 vector => new JsonArray(Round(vector.X), Round(vector.Y)),
        float number => Round(number),
        string text => JsonValue.Create(text),
        bool flag => JsonValue.Create(flag),
        int whole => JsonValue.Create(whole),
        System.Collections.IEnumerable list => new JsonArray([.. list.Cast<object>().Select(ToJson)]),
        _ => throw new ArgumentException($"Templates hold no {value.GetType().Name}."),
    };

    private static JsonValue Round(float number) => JsonValue.Create(Math.Round((decimal)number, 3));
}
