using Nexarch.Common;
using Nexarch.Domain.Model.PushNotification;
using Message = Nexarch.Domain.PushNotification.PushNotification;

namespace Nexarch.Infrastructure.PushNotification;

/// <summary>Delivers push messages.</summary>
public interface IPushNotificationService
{
    /// <summary>Throws <see cref="InvalidPushTokenException"/> for a device that the service no longer knows.</summary>
    void Send(PushTokenId token, Message message);
}

/// <summary>Hands each message to the service that its device is registered with.</summary>
public sealed class CompositeNotificationService(IReadOnlyDictionary<PushTokenType, IPushNotificationService> services)
    : IPushNotificationService
{
    private readonly Dictionary<PushTokenType, IPushNotificationService> _services = services.ToDictionary();

    public void Send(PushTokenId token, Message message) => _services.GetOptional(token.PushServiceType)
        .GetOrThrow(() => new NexarchException(
            $"Push notification can't be sent to {token.PushServiceType} because service isn't configured."))
        .Send(token, message);
}

/// <summary>The push service no longer knows a device.</summary>
public sealed class InvalidPushTokenException : NexarchException
{
    public InvalidPushTokenException()
    {
    }

    public InvalidPushTokenException(string message)
        : base(message)
    {
    }
}
