using System.Text.Json;
using System.Text.Json.Serialization;

namespace VX.Common.Utils.Constructor;

/// <summary>
/// Reads descriptions from JSON such as <c>{ "TypeName": "…", "Params": { "count": 3 }, "Properties": { … } }</c>. What is not named
/// keeps its default. The constructor is the first that has all the named parameters.
/// </summary>
internal sealed class ConstructorInfoConverter : JsonConverterFactory
{
    public override bool CanConvert(Type typeToConvert) => typeToConvert.IsAssignableTo(typeof(ConstructorInfo));

    public override JsonConverter CreateConverter(Type typeToConvert, JsonSerializerOptions options) =>
        (JsonConverter)Activator.CreateInstance(typeof(Converter<>).MakeGenericType(typeToConvert))!;

    private sealed class Converter<TInfo> : JsonConverter<TInfo>
        where TInfo : ConstructorInfo, new()
    {
        public override TInfo Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
        {
            var json = JsonElement.ParseValue(ref reader);
            var name = json.GetProperty(nameof(ConstructorInfo.TypeName)).GetString() ?? "";
            var info = new TInfo { Type = Type.GetType(name) };
            if (info.GetConstructorType() == null) info.TypeName = name;

            if (json.TryGetProperty(nameof(ConstructorInfo.Params), out var arguments))
            {
                var names = arguments.EnumerateObject().Select(static argument => argument.Name).ToArray();
                var constructor = info.GetConstructorType()?.GetConstructors()
                    .FirstOrDefault(candidate => !names.Except(candidate.GetParameters().Select(static parameter => parameter.Name)).Any());
                if (constructor != null) info.SetupConstructorInfo(constructor);
            }

            Fill(json, nameof(ConstructorInfo.Params), info.Params);
            Fill(json, nameof(ConstructorInfo.Properties), info.Properties);
            return info;
        }

        public override void Write(Utf8JsonWriter writer, TInfo value, JsonSerializerOptions options)
        {
            writer.WriteStartObject();
            writer.WriteString(nameof(ConstructorInfo.TypeName), value.TypeName);
            writer.WritePropertyName(nameof(ConstructorInfo.Params));
            JsonSerializer.Serialize(writer, value.Params, options);
            writer.WritePropertyName(nameof(ConstructorInfo.Properties));
            JsonSerializer.Serialize(writer, value.Properties, options);
            writer.WriteEndObject();
        }

        private static void Fill(JsonElement json, string part, OrderedDictionary<string, object?> values)
        {
            if (!json.TryGetProperty(part, out var named)) return;

            foreach (var value in named.EnumerateObject())
            {
                values[value.Name] = value.Value.ValueKind switch
                {
                    JsonValueKind.Null => null,
                    JsonValueKind.True => true,
                    JsonValueKind.False => false,
                    JsonValueKind.Number when value.Value.TryGetInt64(out var whole) => whole,
                    JsonValueKind.Number => value.Value.GetDouble(),
                    _ => value.Value.ToString(),
                };
            }
        }
    }
}
