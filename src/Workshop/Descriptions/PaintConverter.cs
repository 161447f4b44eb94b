using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Workshop;

internal sealed class PaintConverter : JsonConverter<Paint>
{
    public override Paint Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        reader.TokenType == JsonTokenType.String && reader.GetString() is ['#', .. { Length: 6 } digits]
            && uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var hex)
            ? new Paint(hex)
            : throw new JsonException("A colour looks like \"#RRGGBB\".");

    public override void Write(Utf8JsonWriter writer, Paint value, JsonSerializerOptions options) =>
        writer.WriteStringValue($"#{value.Hex:X6}");
}
