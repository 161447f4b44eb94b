using Nexarch.Common.Logging;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.PushNotification;

namespace Nexarch.Domain.PushNotification;

/// <summary>The push messages that an operation wants to send to its player.</summary>
public interface IPushNotification
{
    bool HasPendingNotifications { get; }

    void Send(PushNotification notification);

    void Send(
        PushNotificationDescription notificationDescription,
        IReadOnlyDictionary<string, string>? localizationVars = null,
        IReadOnlyDictionary<string, string>? payload = null);
}

/// <summary>Keeps the messages of one operation; whoever runs the operation has them delivered, once, at its end.</summary>
public sealed class PushNotificationImplementation(PlayerState playerState) : IPushNotification
{
    private static readonly ILog Log = LastingLog.Of<PushNotificationImplementation>();

    private readonly List<PushNotification> _notifications = [];

    public bool HasPendingNotifications => _notifications.Count > 0;

    public void Send(PushNotification notification) => _notifications.Add(notification);

    public void Send(
        PushNotificationDescription notificationDescription,
        IReadOnlyDictionary<string, string>? localizationVars = null,
        IReadOnlyDictionary<string, string>? payload = null) =>
        Send(notificationDescription.ToNotification(playerState.LoadedPlayer.Profile, localizationVars, payload));

    /// <summary>Sends every message to every device of the player. A device that its push service no longer knows is removed.</summary>
    public void ProcessNotifications(IPushNotificationService service)
    {
        foreach (var notification in _notifications)
        {
            var storage = playerState.LoadedPlayer.PushTokenStorage;
            foreach (var token in storage.Tokens)
            {
                try
                {
                    service.Send(token.Id, notification);
                }
                catch (InvalidPushTokenException error)
                {
                    storage.Remove(token.Id);
                    if (Log.IsDebugEnabled)
                    {
                        // The registration itself is a secret.
                        Log.Debug($"Push token '{token.Id.PushServiceType}:***' removed: {error.Message}");
                    }
                }
            }
        }
    }
}
