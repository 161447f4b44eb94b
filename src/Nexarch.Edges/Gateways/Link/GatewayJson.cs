using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Nexarch.Sandbox;

namespace Nexarch.Gateways;

/// <summary>
/// Commands and match statistics as they travel: fields and properties under their own names in the order of their declaration,
/// enumerations as numbers, absent values as null.
/// </summary>
public sealed class GatewayJson : IJsonSerializer
{
    public static readonly GatewayJson Instance = new();

    private static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        RespectNullableAnnotations = true,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { UseHiddenConstructor, RequireWhatCommandsNeed } },
    };

    private GatewayJson()
    {
    }

    public string Serialize<T>(T value) => JsonSerializer.Serialize<object?>(value, Options);

    /// <summary>Throws <see cref="JsonException"/> for a text that is none of the type.</summary>
    public object Deserialize(string json, Type type) =>
        JsonSerializer.Deserialize(json, type, Options) ?? throw new JsonException($"Null is no {type.Name}.");

    /// <summary>Many of these types can only be made empty by their own assembly.</summary>
    private static void UseHiddenConstructor(JsonTypeInfo type)
    {
        if (type is { Kind: JsonTypeInfoKind.Object, CreateObject: null }
            && type.Type.GetConstructors().Length == 0
            && type.Type.GetConstructor(
                System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic, []) is { } constructor)
        {
            type.CreateObject = () => constructor.Invoke(null);
        }
    }

    /// <summary>
    /// Anybody can write a command: what its handler counts on is there, and is not null. Numbers and flags may be left out. What else
    /// travels is as its sender made it.
    /// </summary>
    private static void RequireWhatCommandsNeed(JsonTypeInfo type)
    {
        var isCommand = typeof(ICommand).IsAssignableFrom(type.Type);
        foreach (var property in type.Properties.Where(property => !property.PropertyType.IsValueType))
        {
            if (isCommand) property.IsRequired |= property.AssociatedParameter is { IsNullable: false };
            else (property.IsGetNullable, property.IsSetNullable) = (true, true);
        }
    }
}
