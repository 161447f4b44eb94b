using Nexarch.Common.Logging;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Infrastructure.PushNotification;
using Message = Nexarch.Domain.PushNotification.PushNotification;

namespace Backend;

/// <summary>Stands for the service that brings messages to players' devices: the log says what it would send, and not to whom.</summary>
internal sealed class LoggedNotifications : IPushNotificationService
{
    private static readonly ILog Log = LastingLog.Of<LoggedNotifications>();

    public void Send(PushTokenId token, Message message) =>
        Log.Info($"A device would get the message \"{message.Title.GetOrElse("")}\" ({message.Body.Map(body => body.LocKey).GetOrElse("")})");
}
