using System.Globalization;
using Client.Kit;
using Engine;
using Session.Models;
using Tharn.Common.Logger;

namespace Client.Analytics;

/// <summary>
/// Notes which buttons players press and which sliders they move, and on which screen. Only a share of the players is asked: what the
/// others do stays in their log.
/// </summary>
public static class UiAnalyticsService
{
    private const string EventName = "button_tap";

    // The interface lives on one thread; tests run several side by side.
    [ThreadStatic]
    private static IAnalyticsService? _analytics;

    [ThreadStatic]
    private static string? _screenName;

    /// <summary>Notices every button from now on. Call it once for each client.</summary>
    public static void Watch(Pointers pointers) => pointers.Clicked += ReportClick;

    /// <summary>This player belongs to the share. Null to stop.</summary>
    public static void Initialize(IAnalyticsService? analyticsService) => _analytics = analyticsService;

    /// <summary>Stands on every event from now on.</summary>
    public static void SetScreenName(string screenName) => _screenName = screenName;

    /// <param name="buttonName">With its part after "|" where a button has more than one meaning.</param>
    /// <param name="notification">Whether a dot was on it; null where it can have none.</param>
    public static void ButtonTap(string buttonName, string action, string? notification) =>
        SendEvent(buttonName, action, notification, null);

    public static void Slider(string sliderName, string action, float value) =>
        SendEvent(sliderName, action, null, value.ToString("F2", CultureInfo.InvariantCulture));

    private static void ReportClick(SceneObject target)
    {
        // Also one that is off: the click itself may have switched it off.
        if (target.GetComponent<Button>() is null) return;
        var dot = target.GetComponentInChildren<NotificationDot>(true);
        ButtonTap(NameOf(target.Transform), "tap", dot is null ? null : dot.SceneObject.Active ? "enabled" : "disabled");
    }

    /// <summary>Many buttons are only the part of a thing that takes the press: the thing has the name.</summary>
    private static string NameOf(Transform part) => part is { Name: "Button", Parent: { } whole } ? NameOf(whole) : part.Name;

    private static void SendEvent(string buttonName, string action, string? notification, string? result)
    {
        (string Name, string? Value)[] told =
        [
            ("screen_name", _screenName), ("button_name", buttonName), ("action", action), ("notification", notification),
            ("result", result),
        ];
        var parameters = told.Where(one => !string.IsNullOrWhiteSpace(one.Value)).ToDictionary(one => one.Name, one => (object)one.Value!);
        Log.Info($" UiAnalytics event {EventName} was sent {string.Concat(parameters.Select(one => $" {one.Key} : {one.Value}"))}");
        _analytics?.SendEvent(EventName, parameters);
    }
}
