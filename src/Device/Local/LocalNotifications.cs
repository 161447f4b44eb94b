using System.Security.Cryptography;
using Engine;

namespace VX.NativeServices;

/// <summary>Stands for the device's notifications: they become lines of the log when they are due, and end with the program.</summary>
public sealed class LocalNotifications : IDisposable
{
    private const string TokenKey = "Device.PushToken";

    private readonly LocalDevice _device;
    private readonly CancellationTokenSource _end = new();
    private CancellationTokenSource _future = new();

    /// <param name="preferences">Keep the address to which a server would send messages.</param>
    public LocalNotifications(LocalBridge bridge, LocalDevice device, StoredPreferences preferences)
    {
        _device = device;
        if (!preferences.Has(TokenKey)) preferences.SetString(TokenKey, RandomNumberGenerator.GetHexString(64, lowercase: true));
        bridge.Add("com.velmora.nativeservices.NotificationManager", new JavaClass
        {
            { "showNotification", arguments => Show((string)arguments[0]!, JavaRecord.Read((string)arguments[1]!)!) },
            { "clearAllNotifications", _ => { } },
            { "cancelFutureNotifications", _ => Interlocked.Exchange(ref _future, new()).Cancel() },
        });
        bridge.Add("com.velmora.nativeservices.MessagingService", new JavaClass
        {
            { "getToken", _ => preferences.GetString(TokenKey) },
            { "getSenderId", _ => "local" },
        });
        bridge.AddInstance("com.google.firebase.messaging.FirebaseMessaging", new JavaClass
        {
            { "subscribeToTopic", _ => { } },
            { "unsubscribeFromTopic", _ => { } },
        });
    }

    public void Dispose() => _end.Cancel();

    private async void Show(string message, JavaRecord information)
    {
        try
        {
            var wait = DateTime.UnixEpoch.AddMilliseconds(information.Number("when")) - DateTime.UtcNow;
            using var cancelled = CancellationTokenSource.CreateLinkedTokenSource(_end.Token, _future.Token);
            // A longer wait than this the program does not live to see.
            if (wait > TimeSpan.Zero) await Task.Delay(wait < TimeSpan.FromDays(30) ? wait : Timeout.InfiniteTimeSpan, cancelled.Token);
            _device.NotificationShownAt = NotificationManagement.ToMilliseconds(DateTime.UtcNow);
            EngineLog.Info($"Notification: {information.Text("title")} {message}");
        }
        catch (OperationCanceledException)
        {
            // Nobody is to see it any more.
        }
    }
}
