using System.Text.Json;
using VX.Common.Utils.Constructor;

namespace VX.Logs.Engine;

/// <summary>Starts the log manager from the configuration that the program comes with, if it has one.</summary>
public static class LogManagerRuntimeInitializer
{
    public const string ConfigFileName = "VX.Logs.Config";

    private static readonly JsonSerializerOptions Options = new()
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        Converters = { new ConstructorInfoConverter() },
    };

    public static bool Initialized { get; private set; }

    /// <param name="loadText">Gives the text of a resource by name, or none.</param>
    public static void Initialize(Func<string, string?> loadText)
    {
        if (Initialized || loadText(ConfigFileName) is not { } text) return;

        Initialized = true;
        var config = Read(text);
        if (config.InitializeIfNecessary()) config.Initialize();
    }

    public static LogManagerConfig Read(string json) =>
        JsonSerializer.Deserialize<LogManagerConfig>(json, Options) ?? new LogManagerConfig();
}
