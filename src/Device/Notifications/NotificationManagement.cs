namespace VX.NativeServices;

/// <summary>Notifications that the device itself shows, also when the game is closed.</summary>
public sealed class NotificationManagement(JniDispatcher device)
{
    private const string Manager = "com.velmora.nativeservices.NotificationManager";

    /// <param name="userInfo">How it looks and what else belongs to it; <see cref="LocalNotification"/> fills it.</param>
    public void ShowLocalNotification(string message, DateTime? when = null, IReadOnlyDictionary<string, object?>? userInfo = null)
    {
        if (string.IsNullOrEmpty(message)) throw new ArgumentException("Message is empty");
        var information = new Dictionary<string, object?>(userInfo
            ?? new Dictionary<string, object?>())
        { ["when"] = ToMilliseconds(when ?? DateTime.Now) };
        // Now, not on the worker: whoever shows it again may have changed it by then.
        device.Post(Manager, "showNotification", message, JavaJson.Write(information));
    }

    public void ClearAllNotifications() => device.Post(Manager, "clearAllNotifications");

    public void CancelFutureNotifications() => device.Post(Manager, "cancelFutureNotifications");

    /// <summary>Since 1970.</summary>
    internal static long ToMilliseconds(DateTime time) => (long)(time.ToUniversalTime() - DateTime.UnixEpoch).TotalMilliseconds;
}
