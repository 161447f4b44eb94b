using System.Globalization;
using Client.Kit;
using Engine;
using Session.Models;
using Tharn.Common.Logger;

namespace Client.Analytics;

/// <summary>
/// Reports which buttons players press and which sliders they move, and on which screen. Only a share of the players is asked: for everybody
/// else there is no listener at all.
/// </summary>
public static class UiAnalyticsService
{
    private const string EventName = "button_tap";

    private static IClientAnalytics? _analytics;
    private static string _screenName = "";

    /// <summary>This player belongs to the share. Null to stop.</summary>
    public static void Initialize(IClientAnalytics? analyticsService)
    {
        var pointers = Runtime.Current.Pointers;
        pointers.Clicked -= ReportClick;
        if (analyticsService is not null) pointers.Clicked += ReportClick;
        _analytics = analyticsService;
    }

    /// <summary>Stands on every event from now on.</summary>
    public static void SetScreenName(string screenName) => _screenName = screenName;

    /// <param name="buttonName">With its part after "|" where a button has more than one meaning.</param>
    /// <param name="notification">Whether a dot was on it; null where it can have none.</param>
    public static void ButtonTap(string buttonName, string action, string? notification) => SendEvent(buttonName, action, notification, null);

    public static void Slider(string sliderName, string action, float value) =>
        SendEvent(sliderName, action, null, value.ToString("F2", CultureInfo.InvariantCulture));

    private static void ReportClick(SceneObject target)
    {
        // A button that is off takes the click and does nothing.
        if (target.GetComponent<Button>() is not { IsInteractable: true }) return;
        var dot = target.GetComponentInChildren<NotificationDot>(true);
        ButtonTap(target.Name, "tap", dot is null ? null : dot.SceneObject.Active ? "enabled" : "disabled");
    }

    private static void SendEvent(string buttonName, string action, string? notification, string? result)
    {
        if (_analytics is null) return;
        (string Name, string? Value)[] told =
        [
            ("screen_name", _screenName), ("button_name", buttonName), ("action", action), ("notification", notification), ("result", result),
        ];
        var parameters = told.Where(one => !string.IsNullOrWhiteSpace(one.Value)).ToDictionary(one => one.Name, one => (object)one.Value!);
        Log.Info($" UiAnalytics event {EventName} was sent {string.Concat(parameters.Select(one => $" {one.Key} : {one.Value}"))}");
        _analytics.SendEvent(EventName, parameters);
    }
}
