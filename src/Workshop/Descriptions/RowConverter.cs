using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Workshop;

/// <summary>A record that authors write as a bare row of numbers, in the order of its constructor.</summary>
[AttributeUsage(AttributeTargets.Struct)]
internal sealed class RowAttribute : Attribute;

internal sealed class RowConverterFactory : JsonConverterFactory
{
    public override bool CanConvert(Type type) =>
        type == typeof(Vector2) || type == typeof(Vector3) || type.IsDefined(typeof(RowAttribute), false);

    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
        (JsonConverter)Activator.CreateInstance(typeof(RowConverter<>).MakeGenericType(type))!;
}

internal sealed class RowConverter<T> : JsonConverter<T>
{
    private static readonly ConstructorInfo Constructor = typeof(T).GetConstructors()
        .Where(candidate => candidate.GetParameters().All(parameter => parameter.ParameterType == typeof(float)))
        .MaxBy(candidate => candidate.GetParameters().Length)!;

    public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        var names = Constructor.GetParameters();
        var numbers = JsonSerializer.Deserialize<float[]>(ref reader, options);
        if (numbers?.Length != names.Length)
            throw new JsonException($"Expected {names.Length} numbers: {string.Join(", ", names.Select(name => name.Name!.ToLowerInvariant()))}.");
        return (T)Constructor.Invoke([.. numbers.Select(number => (object)number)]);
    }

    public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options)
    {
        writer.WriteStartArray();
        foreach (var parameter in Constructor.GetParameters())
        {
            var member = typeof(T).GetMember(parameter.Name!, BindingFlags.Instance | BindingFlags.Public | BindingFlags.IgnoreCase)[0];
            writer.WriteNumberValue((float)(member is FieldInfo field ? field.GetValue(value)! : ((PropertyInfo)member).GetValue(value)!));
        }

        writer.WriteEndArray();
    }
}
