/*
 * Turns the intent that started the game into a dictionary, and answers from it where the player
 * came from, with which push data and which uri. GetLaunchOptions asks the device and converts
 * each value; the other public methods call it anew each time and keep no copy. Texts that look
 * like JSON are unpacked by ConvertJavaPrimitive and JsonToDict.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace VX.NativeServices;

public enum LaunchSource
{
    Default = 0,
    FromPush = 1,
    FromLocalPush = 2,
    FromShortcut = 3,
    FromUri = 4,
}

public sealed partial class PlatformManagement
{
    private const string PushData = "notificationData";
    private const string LocalPushData = "localNotificationData";
    private const string ShortcutData = "shortcutData";
    private const string LaunchUri = "launchUri";
    private const string ShortcutMark = ".shortcuts.";

    /// <summary>What the game was started with: plain values, lists and dictionaries. Null when the device knows nothing of it.</summary>
    public IReadOnlyDictionary<string, object?>? GetLaunchOptions()
    {
        if (_device.Call<object?[]>(Utils, "getLaunchIntent") is not { } pairs) return null;
        var options = new Dictionary<string, object?>();
        // Keys and values alternate in the array. A last key without a value is passed over, and
        // so are empty keys; a repeated key keeps its last value.
        for (var index = 0; index + 1 < pairs.Length; index += 2)
        {
            if (pairs[index]?.ToString() is { Length: > 0 } key) options[key] = ConvertJavaPrimitive(pairs[index + 1]);
        }

        if (options.GetValueOrDefault("action") is not string action || !action.Contains(ShortcutMark, StringComparison.Ordinal))
            return options;
        // The id is what follows the mark: "app.shortcuts.Daily" gives "Daily", stored below as
        // "daily". The action itself is then removed, so callers find the shortcut only under its
        // own key.
        var id = action[(action.IndexOf(ShortcutMark, StringComparison.OrdinalIgnoreCase) + ShortcutMark.Length)..];
        if (id.Length == 0) return options;
        options.Remove("action");
        options[ShortcutData] = new Dictionary<string, object?> { ["id"] = id.ToLowerInvariant() };
        return options;
    }

    /// <summary>
    /// The order of the cases decides: a start that carries both push data and a uri counts as
    /// FromPush.
    /// </summary>
    public LaunchSource GetLaunchSource() => GetLaunchOptions() switch
    {
        null => LaunchSource.Default,
        var options when options.ContainsKey(PushData) || options.ContainsKey("google.message_id") => LaunchSource.FromPush,
        var options when options.ContainsKey(LocalPushData) => LaunchSource.FromLocalPush,
        var options when options.ContainsKey(ShortcutData) => LaunchSource.FromShortcut,
        var options when options.ContainsKey(LaunchUri) => LaunchSource.FromUri,
        _ => LaunchSource.Default,
    };

    /// <summary>Of the notification by which the player came; null when there was none, or it says nothing of this.</summary>
    public string? GetLaunchPushParam(string param)
    {
        if (GetLaunchOptions() is not { } options
            || !(options.TryGetValue(PushData, out var data) || options.TryGetValue(LocalPushData, out data)))
        {
            return null;
        }
        // Push data that did not unpack to a dictionary, such as plain text or a list, gives null.
        return data is IReadOnlyDictionary<string, object?> push && push.TryGetValue(param, out var value)
            ? Convert.ToString(value, CultureInfo.InvariantCulture)
            : null;
    }

    public Uri? GetLaunchUri() =>
        GetLaunchOptions()?.GetValueOrDefault(LaunchUri) is string text && Uri.TryCreate(text, UriKind.Absolute, out var uri) ? uri : null;

    /// <summary>
    /// Small plain values pass unchanged and others become text, so a boxed long 5 comes out as
    /// "5". Only text in matching braces or brackets is tried as JSON.
    /// </summary>
    private static object? ConvertJavaPrimitive(object? value)
    {
        if (value is null or int or float or bool) return value;
        var text = value.ToString() ?? "";
        if (text is not (['{', .., '}'] or ['[', .., ']'])) return text;
        try
        {
            // A repeated property raises JsonException here, so the text is returned as it stands
            // instead of failing later while the dictionary is built.
            return JsonToDict(JsonNode.Parse(text, documentOptions: new() { AllowDuplicateProperties = false }));
        }
        catch (JsonException)
        {
            return text;
        }
    }

    /// <summary>
    /// Whole numbers are tried before fractions: 5 becomes a long, 5.5 a double. An object inside a
    /// list is broken into texts, one for each property, so [{"a":1}] gives the single entry "a":
    /// 1, quotes included.
    /// </summary>
    private static object? JsonToDict(JsonNode? token) => token switch
    {
        JsonObject record => record.ToDictionary(pair => pair.Key, pair => JsonToDict(pair.Value)),
        // What stands in a list within a list comes out one by one.
        JsonArray list => list.SelectMany(element => element switch
        {
            JsonObject record => record.Select(pair => (object?)$"\"{pair.Key}\": {pair.Value?.ToJsonString() ?? "null"}"),
            JsonArray inner => inner.Select(JsonToDict),
            _ => [JsonToDict(element)],
        }).ToList(),
        JsonValue value when value.TryGetValue<bool>(out var flag) => flag,
        JsonValue value when value.TryGetValue<long>(out var number) => number,
        JsonValue value when value.TryGetValue<double>(out var fraction) => fraction,
        _ => token?.ToString(),
    };
}
