using System.Text.Json;
using System.Text.Json.Serialization;

namespace Workshop;

/// <summary>Reads the short texts that things grow from: JSON with comments, where an unknown name is an error.</summary>
public static class Description
{
    private static readonly JsonSerializerOptions Options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
        Converters = { new JsonStringEnumConverter(JsonNamingPolicy.CamelCase, false), new PaintConverter(), new RowConverterFactory() },
    };

    public static T Read<T>(string file) => Parse<T>(File.ReadAllText(file), file);

    /// <param name="text">The description.</param>
    /// <param name="file">Named in errors.</param>
    public static T Parse<T>(string text, string file)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(text, Options) ?? throw new DescriptionException($"{file}: nothing is described here.");
        }
        catch (JsonException mistake)
        {
            throw new DescriptionException($"{file}, line {mistake.LineNumber + 1}: {mistake.Message}", mistake);
        }
    }
}
