using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using Engine;

namespace VX.NativeServices;

/// <summary>How both sides of the bridge write their records: names in any case, and what is missing keeps its default.</summary>
public static class JavaJson
{
    private static readonly JsonSerializerOptions Options = new()
    {
        PropertyNameCaseInsensitive = true,
        NumberHandling = JsonNumberHandling.AllowReadingFromString,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    private static readonly JsonSerializerOptions Stored = new(Options) { RespectRequiredConstructorParameters = true };

    public static T? Read<T>(string? text) => string.IsNullOrEmpty(text) ? default : JsonSerializer.Deserialize<T>(text, Options);

    /// <summary>What the device keeps in a file; null where there is none. One that can't be read makes room under another name.</summary>
    public static T? Load<T>(string? file)
        where T : class
    {
        if (file is null || !File.Exists(file)) return null;
        try
        {
            return RecordText.Read<T>(File.ReadAllBytes(file), Stored);
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            EngineLog.Error($"{Path.GetFileName(file)} can't be read, and begins anew: {exception.Message}");
            StoredFile.PutAside(file);
            return null;
        }
    }

    public static string Write<T>(T value) => JsonSerializer.Serialize(value, Options);
}
