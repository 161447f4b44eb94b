using System.Text;
using Engine;

namespace VX.NativeServices;

/// <summary>Answers for the services that count events and collect reports: all stays in files of the player's folder.</summary>
public static class LocalAnalytics
{
    /// <summary>
    /// Counts the files already there: with 49 one more is written, with 50 the new report is
    /// dropped and the old ones stay.
    /// </summary>
    private const int MostReports = 50;

    /// <param name="deviceKey">By which the services would know this installation.</param>
    /// <param name="reports">The folder of crash reports; null to keep none.</param>
    public static void AddTo(LocalBridge bridge, LocalEvents events, Func<string> deviceKey, string? reports)
    {
        // Lives as long as the bridge's closures. The user's id sits in it under "user", so a
        // custom key of that name and the id overwrite each other.
        var keys = new Dictionary<string, object?>();
        // The setup callback is the seventh argument and runs inside the call, not in a later
        // frame.
        bridge.Add("com.tallyo.android.Tallyo", new JavaClass
        {
            { "setup", arguments => ((Action)arguments[6]!)() },
            { "flush", _ => { } },
            { "onPause", _ => { } },
            { "onResume", _ => { } },
        });
        // AddText wants JSON as its last argument. Event properties, sessions and attached
        // properties arrive as JSON and pass unchanged, while the plain id of identify must be
        // quoted first. An event without properties gets "{}".
        bridge.Add("com.tallyo.android.integration.TallyoHelper", new JavaClass
        {
            { "trackEvent",
                arguments => events.AddText("tallyo", (string)arguments[0]!, arguments.Length > 1 ? (string)arguments[1]! : "{}") },
            { "trackPayment", arguments => events.AddText("tallyo", "payment", $"[{arguments[0]},{arguments[1]}]") },
            { "trackSession", arguments => events.AddText("tallyo", "session", (string)arguments[0]!) },
            { "attachProperties", arguments => events.AddText("tallyo", "properties", (string)arguments[0]!) },
            { "identify", arguments => events.AddText("tallyo", "identify", JavaJson.Write((string)arguments[0]!)) },
            { "setLimitedTracking", arguments => ((Action)arguments[1]!)() },
            { "getDeviceKey", _ => deviceKey() },
        });
        bridge.AddInstance("com.google.firebase.crashlytics.FirebaseCrashlytics", new JavaClass
        {
            { "setCustomKey", arguments => { keys[(string)arguments[0]!] = arguments[1]; } },
            { "setUserId", arguments => { keys["user"] = arguments[0]; } },
            { "recordException", arguments => Write(reports, (JavaClass)arguments[0]!, keys) },
        });
        // The field names "error" and "frames" are what Write reads back; change them in both
        // places.
        bridge.Add("com.velmora.nativeservices.tools.Exceptions", new JavaClass
        {
            { "createException", arguments => new JavaClass { Fields = { ["error"] = arguments[0], ["frames"] = arguments[1] } } },
        });
        AddFirebase(bridge, events, deviceKey);
    }

    /// <summary>
    /// getAppInstanceId returns a task that has already succeeded: its result can be read at once,
    /// and a listener is told through the bridge in a later frame.
    /// </summary>
    private static void AddFirebase(LocalBridge bridge, LocalEvents events, Func<string> deviceKey)
    {
        const string Service = "firebase";
        const string ClassName = "com.google.firebase.analytics.FirebaseAnalytics";
        bridge.AddInstance(ClassName, new JavaClass
        {
            { "setSessionTimeoutDuration", _ => { } },
            { "logEvent", arguments => events.AddText(Service, (string)arguments[0]!, (string?)arguments[1] ?? "{}") },
            { "setUserProperty", arguments => events.AddText(Service, "property", JavaJson.Write(arguments)) },
            { "setUserId", arguments => events.AddText(Service, "user", JavaJson.Write(arguments[0])) },
            { "setConsent", arguments => events.AddText(Service, "consent", JavaJson.Write(((JavaClass)arguments[0]!).Fields)) },
            { "getAppInstanceId", _ => new JavaClass
                {
                    { "isSuccessful", _ => true },
                    { "getResult", _ => deviceKey() },
                    { "addOnCompleteListener", (self, arguments) => bridge.Tell(arguments[0], "onComplete", self) },
                } },
        });
        // valueOf gives back the text it was given, so consent reaches the map as plain strings.
        // The class names come from nameof: renaming either C# type changes the name under which
        // it is found.
        foreach (var constant in (string[])[nameof(ConsentType), nameof(ConsentStatus)])
            bridge.Add($"{ClassName}${constant}", new JavaClass { { "valueOf", arguments => arguments[0] } });
        // Each put becomes a field of the object, which is why setConsent can write Fields as the
        // whole map.
        bridge.Add("java.util.HashMap",
            _ => new JavaClass { { "put", (self, arguments) => self.Set((string)arguments[0]!, arguments[1]) } });
    }

    private static void Write(string? folder, JavaClass exception, Dictionary<string, object?> keys)
    {
        if (folder is null) return;
        Directory.CreateDirectory(folder);
        // Something that fails every frame would fill the disk.
        if (Directory.GetFiles(folder).Length >= MostReports) return;
        // The frames go in as they stand and must already be JSON; error and keys are turned into
        // JSON here.
        var report =
            $$"""{"error":{{JavaJson.Write(exception.Get("error"))}},"keys":{{JavaJson.Write(keys)}},"frames":{{exception.Get("frames")}}}""";
        StoredFile.TryReplace(Path.Combine(folder, $"{DateTime.UtcNow:yyyy-MM-dd HH-mm-ss-fffffff}.json"), Encoding.UTF8.GetBytes(report));
    }
}
