/*
 * Gathers what one notification needs in a dictionary under string keys, and sends nothing until
 * Show hands it over with the message and the time. The setters return the same object, so calls
 * chain, and a later value under a key replaces the earlier one. The rules for when to show it sit
 * in a dictionary of their own inside the first. NotificationManagement copies the entries and
 * writes them as JSON during Show, so the object can be changed and shown again afterwards.
 */
namespace VX.NativeServices;

/// <summary>
/// Describes a notification step by step: <c>new LocalNotification("Ready", tomorrow).SetTitle("Chest").Show(notifications)</c>.
/// </summary>
public sealed class LocalNotification(string message, DateTime when)
{
    /// <summary>Nobody wants to be woken.</summary>
    public const string ShowPeriodDaylight = "10-23";

    private const string Condition = "whenCondition";

    private readonly Dictionary<string, object?> _userInfo = [];

    public LocalNotification SetTitle(string title) => Set("title", title);

    public LocalNotification SetIcon(string iconResource) => Set("icon", iconResource);

    public LocalNotification SetChannel(string channelId) => Set("channel", channelId);

    public LocalNotification SetGroup(string groupId) => Set("group", groupId);

    public LocalNotification SetNotificationId(string notificationId) => Set("notification_id", notificationId);

    /// <summary>Then it goes by itself.</summary>
    public LocalNotification SetTimeout(long durationMs) => Set("timeout", durationMs);

    public LocalNotification SetShowWhen(bool showWhen) => Set("show_when", showWhen);

    /// <param name="bigLayoutName">When it is unfolded; empty for the same.</param>
    public LocalNotification SetLayout(IReadOnlyDictionary<string, string> layoutArgs, string layoutName, string bigLayoutName = "")
    {
        if (bigLayoutName.Length > 0) Set("layout_big", bigLayoutName);
        return Set("layout", layoutName).Set("layout_args", layoutArgs);
    }

    /// <summary>
    /// Each action becomes a plain dictionary of strings here; without actions the key is not
    /// touched.
    /// </summary>
    public LocalNotification SetActions(params NotificationAction[] actions) =>
        actions.Length == 0 ? this : Set("actions", actions.Select(action => action.ToDictionary()).ToList());

    /// <param name="isLocal">By the clock where the player is.</param>
    /// <param name="showPeriod">Hours, such as <see cref="ShowPeriodDaylight"/>.</param>
    public LocalNotification SetWhenCondition(bool isLocal, string showPeriod)
    {
        // Shares the nested dictionary with SetExpiredTime, so the two can be called in either
        // order without erasing each other's entries.
        var condition = GetCondition();
        (condition["local"], condition["period"]) = (isLocal, showPeriod);
        return this;
    }

    /// <summary>After it nobody needs to see the notification any more.</summary>
    public LocalNotification SetExpiredTime(DateTime expires)
    {
        var condition = GetCondition();
        // Counted in milliseconds since 1970, so one second after that start gives 1000. A time at
        // or before it, such as default(DateTime), gives zero or less and is not stored.
        if (NotificationManagement.ToMilliseconds(expires) is > 0 and var milliseconds) condition["expires"] = milliseconds;
        return this;
    }

    public void Show(NotificationManagement notifications) => notifications.ShowLocalNotification(message, when, _userInfo);

    private LocalNotification Set(string key, object value)
    {
        _userInfo[key] = value;
        return this;
    }

    /// <summary>
    /// Makes the nested dictionary on first use and returns that same one later. The cast holds
    /// because no other method writes under this key.
    /// </summary>
    private Dictionary<string, object?> GetCondition()
    {
        if (!_userInfo.TryGetValue(Condition, out var condition)) _userInfo[Condition] = condition = new Dictionary<string, object?>();
        return (Dictionary<string, object?>)condition!;
    }
}

/// <summary>A button of a notification.</summary>
public sealed record NotificationAction(string Action = "android.intent.action.VIEW")
{
    public Uri? Uri { get; init; }

    public string Icon { get; init; } = "";

    public string Title { get; init; } = "";

    /// <summary>
    /// Empty values are left out: an action with only a Title gives just "action" and "title". Uri
    /// has to be absolute, since AbsoluteUri throws for a relative one.
    /// </summary>
    public IReadOnlyDictionary<string, string> ToDictionary() => new[]
    {
        ("action", Action), ("uri", Uri?.AbsoluteUri ?? ""), ("icon", Icon), ("title", Title),
    }.Where(pair => pair.Item2.Length > 0).ToDictionary(pair => pair.Item1, pair => pair.Item2);
}
