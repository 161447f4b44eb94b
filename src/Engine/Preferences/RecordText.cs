using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization.Metadata;

namespace Engine;

/// <summary>
/// Records as JSON: public fields and properties by name. Only the type that the caller asks for is ever made; stored data can't
/// name another one. Members that the text lacks, or has as null, keep what the constructor gave them.
/// </summary>
public static class RecordText
{
    private static readonly JsonSerializerOptions Options = new()
    {
        WriteIndented = true,
        IncludeFields = true,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { UseAnyConstructor } },
    };

    public static byte[] Write<T>(T value) => JsonSerializer.SerializeToUtf8Bytes(value, Options);

    public static T? Read<T>(ReadOnlySpan<byte> text) => Read<T>(text, Options);

    /// <summary>For records that are written in another way.</summary>
    public static T? Read<T>(ReadOnlySpan<byte> text, JsonSerializerOptions options)
    {
        var record = JsonNode.Parse(text);
        DropNulls(record);
        return record.Deserialize<T>(options);
    }

    /// <summary>Nobody who reads a record expects one. Where somebody has written it, this part is lost and not the others.</summary>
    private static void DropNulls(JsonNode? record)
    {
        if (record is JsonArray list)
        {
            list.RemoveAll(static item => item is null);
            foreach (var item in list) DropNulls(item);
        }
        else if (record is JsonObject members)
        {
            foreach (var (name, value) in members.ToArray())
            {
                if (value is null) members.Remove(name);
                else DropNulls(value);
            }
        }
    }

    /// <summary>Records whose only constructor wants first values are made with the defaults of its parameters.</summary>
    private static void UseAnyConstructor(JsonTypeInfo type)
    {
        if (type.Kind != JsonTypeInfoKind.Object || type.Type.IsValueType || type.Type.GetConstructor(Type.EmptyTypes) is not null) return;
        var constructor = type.Type.GetConstructors().MinBy(candidate => candidate.GetParameters().Length);
        if (constructor is null) return;
        var arguments = constructor.GetParameters()
            .Select(parameter => parameter.HasDefaultValue ? parameter.DefaultValue
                : parameter.ParameterType.IsValueType ? RuntimeHelpers.GetUninitializedObject(parameter.ParameterType) : null)
            .ToArray();
        type.CreateObject = () => constructor.Invoke(arguments);
    }
}
