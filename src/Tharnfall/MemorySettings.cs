using System.Collections;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Tharnfall;

/// <summary>
/// How .NET uses memory in each role. It reads that from the environment before any of our code runs, so a process that was started without
/// these settings starts over with them. Whatever the environment says itself stays.
/// </summary>
internal static partial class MemorySettings
{
    /// <summary>
    /// A collection stops everything for a moment. With 64 MB of room for new objects there is one in minutes, not in seconds.
    /// </summary>
    private static readonly Dictionary<string, string> Roomy = new() { ["DOTNET_GCgen0size"] = "0x4000000" };

    /// <summary>
    /// A server's many matches make a large heap: all its cores clean up together, and early, so that no pause is long while players pour
    /// in.
    /// </summary>
    private static readonly Dictionary<string, string> Crowded = new()
    {
        ["DOTNET_gcServer"] = "1",
        ["DOTNET_GCDynamicAdaptationMode"] = "0",
        ["DOTNET_GCgen0size"] = "0x1000000",
        ["DOTNET_GCgen0MaxBudget"] = "0x1000000",
    };

    /// <summary>Call it first of all: on Linux it does not return where a setting is missing.</summary>
    public static void Take(string command)
    {
        var settings = command switch
        {
            "server" => Crowded,
            "backend" or "bots" or "match" => Roomy,
            _ => [],
        };
        var environment = Environment.GetEnvironmentVariables().Cast<DictionaryEntry>().ToDictionary(one => $"{one.Key}", one => one.Value);
        var missing = settings.Where(setting => !environment.ContainsKey(setting.Key)).ToList();
        if (missing.Count == 0 || !OperatingSystem.IsLinux() || Debugger.IsAttached) return;
        foreach (var (name, value) in missing) environment[name] = value;
        // The process stays the same for whoever started it. If it can't start over, it goes on as it is.
        var line = File.ReadAllText("/proc/self/cmdline").Split('\0')[..^1];
        _ = Execute(Environment.ProcessPath!, [.. line, null], [.. environment.Select(one => $"{one.Key}={one.Value}"), null]);
    }

    [LibraryImport("libc", EntryPoint = "execve", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Execute(string program, string?[] arguments, string?[] environment);
}
