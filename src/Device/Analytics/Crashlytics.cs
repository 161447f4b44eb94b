using System.Text.RegularExpressions;
using Engine;

namespace VX.NativeServices;

/// <summary>Reports what went wrong without ending the game, with what is known of the player.</summary>
public sealed partial class Crashlytics(JniDispatcher device)
{
    private const string ClassName = "com.google.firebase.crashlytics.FirebaseCrashlytics";

    /// <summary>What a report says of one line of a stack trace.</summary>
    public sealed record Frame(string Class, string Method, string File, string Line);

    /// <param name="value">A text or a whole number.</param>
    public void SetProperty(string key, object value) => Post(reporter => reporter.Call("setCustomKey", key, value));

    public void SetUserId(string userId) => Post(reporter => reporter.Call("setUserId", userId));

    public void RecordCustomException(string name, string reason, string? stackTrace)
    {
        var frames = ParseStackTrace(stackTrace)
            .Select(frame => new { @class = frame.Class, method = frame.Method, file = frame.File, line = frame.Line });
        var text = JavaJson.Write(frames);
        Post(reporter =>
        {
            using var exception = device.Call<IJavaObject>(
                "com.velmora.nativeservices.tools.Exceptions", "createException", $"{name} : {reason}", text);
            reporter.Call("recordException", exception);
        });
    }

    /// <summary>By this key the statistics, the reports and the support desk's questions of one device are found together.</summary>
    public async void AttachDeviceKeyWhenReady(Tallyo tallyo)
    {
        await tallyo.WaitForReady();
        Attach("deviceKey", tallyo.GetDeviceKey());
        // Under the name that players know, only once they have chosen.
        Attach("DeviceId", await tallyo.GetDeviceKeyAsync());

        void Attach(string name, string key)
        {
            if (key.Length > 0) SetProperty(name, key);
        }
    }

    /// <summary>Empty for a text that is no stack trace.</summary>
    public static IReadOnlyList<Frame> ParseStackTrace(string? stackTrace)
    {
        var lines = (stackTrace ?? "").Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        // .NET's own methods have no file.
        var matches = lines.Select(line => WithFile().Match(line) is { Success: true } full ? full : WithoutFile().Match(line)).ToList();
        return matches is [{ Success: true }, ..] ? [.. matches.Where(match => match.Success).Select(ReadFrame)] : [];
    }

    /// <summary>A report that fails is no matter for a report: there would be no end.</summary>
    private void Post(Action<IJavaObject> report) => device.Dispatch(() =>
    {
        try
        {
            using var reporter = device.Call<IJavaObject>(ClassName, "getInstance");
            if (reporter is not null) report(reporter);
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
