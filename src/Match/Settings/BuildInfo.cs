using System.Text.Json;
using Engine;

namespace Tharn.Startup;

/// <summary>Which build this is, from the text "BuildInfo.json" that comes with the content.</summary>
public sealed class BuildInfo(
    string commit, string branchName, DateTime buildTime, uint buildNumber, uint globalBuildNumber, string teamcityConfigName)
{
    internal const string ResourceName = "BuildInfo";

    private static readonly JsonSerializerOptions Options = new() { PropertyNameCaseInsensitive = true };

    public string Commit { get; private set; } = commit;

    public string BranchName { get; private set; } = branchName;

    public DateTime BuildTime { get; private set; } = buildTime;

    /// <summary>Counts over all build configurations.</summary>
    public uint GlobalBuildNumber { get; private set; } = globalBuildNumber;

    /// <summary>Counts within this build configuration; the version that peers and logs see.</summary>
    public uint BuildNumber { get; private set; } = buildNumber;

    public string TeamcityConfigName { get; private set; } = teamcityConfigName;

    /// <summary>Null, and a line in the log, where the text is missing or broken.</summary>
    public static BuildInfo? Load(ContentLibrary? content = null)
    {
        try
        {
            if ((content ?? Runtime.Current.Content)?.LoadResource<TextAsset>(ResourceName) is { } text)
                return JsonSerializer.Deserialize<BuildInfo>(text.Data, Options);
            EngineLog.Error("BuildInfo file not found in Resources folder!");
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
        }

        return null;
    }
}
