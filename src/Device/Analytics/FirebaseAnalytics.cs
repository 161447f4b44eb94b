/*
 * Passes events, user properties, consent and ad impressions to Firebase Analytics on Android
 * through the JniDispatcher. The public methods shape their arguments and end in the private Call,
 * which fetches the Java class and its instance anew for each use and tells reportError when
 * either is missing. Setup and SetConsent call it directly, the others from inside Dispatch.
 * GetAppInstanceId alone hands back an answer: a Java listener completes its task later.
 */
using System.Globalization;

namespace VX.NativeServices;

/// <summary>
/// The names of the type and its members find the Java constants: GetConstant looks AdStorage up as
/// AD_STORAGE in the ConsentType nested in Firebase's class, so a rename here breaks the lookup.
/// </summary>
public enum ConsentType
{
    AdStorage = 0,
    AnalyticsStorage = 1,
    AdUserData = 2,
    AdPersonalization = 3,
}

public enum ConsentStatus
{
    Granted = 0,
    Denied = 1,
}

/// <summary>The second service that counts: it hears of payments, of what marketing wants to know, and of advertisements.</summary>
public sealed partial class FirebaseAnalytics(JniDispatcher device, Action<string> reportError)
{
    private const string ClassName = "com.google.firebase.analytics.FirebaseAnalytics";
    /// <summary>
    /// In milliseconds, so ten minutes.
    /// </summary>
    private const long AnalyticsSessionTimeoutDuration = 600000;

    public void Setup() => Call<object>("setSessionTimeoutDuration", AnalyticsSessionTimeoutDuration);

    public void LogEvent(string? eventName, IReadOnlyDictionary<string, object?>? eventParams = null)
    {
        if (string.IsNullOrEmpty(eventName)) return;
        // Written before the dispatch, so a later change to the caller's dictionary does not reach
        // the event.
        var text = eventParams is null ? null : JavaJson.Write(eventParams);
        device.Dispatch(() => Call<object>("logEvent", eventName, device.Call<object>(PlatformManagement.Utils, "jsonToBundle", text)));
    }

    public void SetUserProperty(string? name, string value)
    {
        if (!string.IsNullOrEmpty(name)) device.Dispatch(() => Call<object>("setUserProperty", name, value));
    }

    public void SetUserId(string? userId) => device.Dispatch(() => Call<object>("setUserId", userId));

    public void SetConsent(IReadOnlyDictionary<ConsentType, ConsentStatus> consent)
    {
        ArgumentNullException.ThrowIfNull(consent);
        if (consent.Count == 0) return;
        using var map = device.Bridge.Create("java.util.HashMap");
        foreach (var (type, status) in consent) map.Call("put", GetConstant(type), GetConstant(status));
        Call<object>("setConsent", map);
    }

    /// <summary>Only of a video of the mediation that has ended; other events are not told here.</summary>
    public void LogAdImpression(string eventName, IReadOnlyDictionary<string, object?> data)
    {
        // The provider's name must match exactly, in lower case; data without one counts as
        // unknown and is dropped.
        if (eventName != "velads/show_end" || Read("ad_provider", "unknown")?.ToString() != "ironsource") return;
        LogEvent("ad_impression", new Dictionary<string, object?>
        {
            ["ad_platform"] = "ironSource", ["ad_source"] = Read("ad_network", "null"), ["ad_unit_name"] = Read("instance_name", "null"),
            ["ad_format"] = Read("ad_unit", "unknown"), ["currency"] = "USD", ["value"] = Read("revenue", 0.0),
        });

        // The substitute stands in only for an absent key; a key that holds null gives null.
        object? Read(string key, object missing) => data.TryGetValue(key, out var value) ? value : missing;
    }

    /// <summary>By which the service knows this installation.</summary>
    public Task<string?> GetAppInstanceId()
    {
        var answer = new TaskCompletionSource<string?>();
        device.Dispatch(() =>
        {
            try
            {
                // Call gives null when the class or its instance is missing; throwing turns that
                // into a failed task, as otherwise the caller would wait for ever.
                using var task = Call<IJavaObject>("getAppInstanceId") ?? throw new InvalidOperationException("Null task returned");
                task.Call("addOnCompleteListener", new TaskCompletedCallback<string>(answer));
            }
            catch (Exception exception)
            {
                answer.TrySetException(exception);
            }
        });
        return answer.Task;
    }

    /// <summary>AdStorage becomes AD_STORAGE.</summary>
    private object? GetConstant<T>(T value) where T : struct, Enum =>
        device.Call<object>($"{ClassName}${typeof(T).Name}", "valueOf", FirebaseNames.Write(value.ToString()).ToUpperInvariant());

    private T? Call<T>(string method, params object?[] arguments)
    {
        using var javaClass = device.LoadJavaClass(ClassName);
        if (javaClass is null)
        {
            reportError("firebase-analytics not imported");
            return default;
        }

        using var activity = device.GetAndroidContext();
        using var instance = javaClass.Call("getInstance", activity) as IJavaObject;
        // A result that is null or no T gives the default without a report, which suits Java
        // methods that return nothing.
        if (instance is not null) return instance.Call(method, arguments) is T answer ? answer : default;
        reportError("Firebase analytcis not initialized");
        return default;
    }

    /// <summary>Hears how a task of the device has ended.</summary>
    private sealed class TaskCompletedCallback<T>(TaskCompletionSource<T?> answer) : IJavaListener
    {
        public void Call(string method, params object?[] arguments)
        {
            if (method != "onComplete" || arguments is not [IJavaObject task]) return;
            if (task.Call("isSuccessful") is true)
            {
                answer.TrySetResult((T?)task.Call("getResult"));
                return;
            }

            // No exception at all gives "Unknown error"; one whose message is null or empty gives
            // "Empty error".
            using var error = task.Call("getException") as IJavaObject;
            answer.TrySetException(new InvalidOperationException(error is null
                ? "Unknown error"
                : Convert.ToString(error.Call("getMessage"), CultureInfo.InvariantCulture) is { Length: > 0 } message
                    ? message
                    : "Empty error"));
        }
    }
}
