using System.Text.RegularExpressions;
using Engine;

namespace VX.NativeServices;

/// <summary>Reports what went wrong without ending the game, with what is known of the player.</summary>
public sealed partial class Crashlytics(JniDispatcher device)
{
    private const string ClassName = "com.google.firebase.crashlytics.FirebaseCrashlytics";

    /// <summary>What a report says of one line of a stack trace.</summary>
    public sealed record Frame(string Class, string Method, string File, string Line);

    public void SetProperty(string key, object value) => Post("setCustomKey", key, value);

    public void SetUserId(string userId) => Post("setUserId", userId);

    public void RecordCustomException(string name, string reason, string? stackTrace) =>
        Post("recordException", $"{name} : {reason}", JavaJson.Write(ParseStackTrace(stackTrace)));

    /// <summary>Empty for a text that is no stack trace.</summary>
    public static IReadOnlyList<Frame> ParseStackTrace(string? stackTrace)
    {
        var lines = (stackTrace ?? "").Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        if (lines.Length == 0) return [];
        var pattern = WithFile().IsMatch(lines[0]) ? WithFile() : WithoutFile();
        return pattern.IsMatch(lines[0]) ? [.. lines.Select(line => pattern.Match(line)).Where(match => match.Success).Select(ReadFrame)] : [];
    }

    /// <summary>A report that fails is no matter for a report: there would be no end.</summary>
    private void Post(string method, params object?[] arguments) => device.Dispatch(() =>
    {
        try
        {
            device.Call<object>(ClassName, method, arguments);
        }
        catch (Exception exception)
        {
            EngineLog.Warning($"The crash reporter failed: {exception.Message}");
        }
    });

    private static Frame ReadFrame(Match match)
    {
        var (type, file) = (match.Groups["class"].Value, match.Groups["file"]);
        return file.Success && file.Value != "<filename unknown>"
            ? new Frame(type, match.Groups["method"].Value, file.Value, match.Groups["line"].Value)
            : new Frame(type, match.Groups["method"].Value, type, "0");
    }

    [GeneratedRegex(@"(?<class>[^\s]+)\.(?<method>[^\s\.]+)\s?\(.*\) (.*\s)?in\s(?<file>.+):(line )?(?<line>\d+)")]
    private static partial Regex WithFile();

    [GeneratedRegex(@"(?<class>[^\s]+)\.(?<method>[^\s\.]+)\s?\(.*\)")]
    private static partial Regex WithoutFile();
}
