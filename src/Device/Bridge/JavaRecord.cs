using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace VX.NativeServices;

/// <summary>A record of the device that is read key by key: what is missing, or is something else, gives the default.</summary>
public sealed class JavaRecord(JsonObject data)
{
    /// <summary>Fails for a text that is no JSON; null for one that is no record.</summary>
    public static JavaRecord? Read(string text) => JsonNode.Parse(text) is JsonObject data ? new(data) : null;

    /// <summary>Null for whatever is no record.</summary>
    public static JavaRecord? TryRead(string? text)
    {
        try
        {
            return string.IsNullOrEmpty(text) ? null : Read(text);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public bool Has(string key) => data.ContainsKey(key);

    public string Text(string key, string missing = "") => data[key]?.ToString() ?? missing;

    public bool Flag(string key) => data[key] is JsonValue value && value.TryGetValue<bool>(out var flag) && flag;

    /// <summary>Whole numbers keep all their digits: times have more than a fraction can hold.</summary>
    public long Number(string key, long missing = 0) =>
        long.TryParse(data[key]?.ToString(), CultureInfo.InvariantCulture, out var number) ? number
        : Fraction(key, double.NaN) is var fraction && double.IsNaN(fraction) ? missing : (long)fraction;

    public double Fraction(string key, double missing = 0) =>
        double.TryParse(data[key]?.ToString(), CultureInfo.InvariantCulture, out var number) ? number : missing;

    public JavaRecord? Record(string key) => data[key] is JsonObject inner ? new(inner) : null;
}
