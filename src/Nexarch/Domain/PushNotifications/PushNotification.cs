using Nexarch.Common;

namespace Nexarch.Domain.PushNotification;

/// <summary>A push message ready to be sent; <see cref="PushNotificationBuilder"/> makes it.</summary>
public sealed record PushNotification(
    Option<string> Title,
    Option<PushNotification.MessageData> Body,
    Option<string> Icon,
    Option<string> Channel,
    IReadOnlyDictionary<string, string> Payload)
{
    /// <summary>A text, or the key of one that the device knows, with its arguments.</summary>
    public sealed record MessageData(string LocKey, string[] LocArgs);
}

/// <summary>Puts a push message together part by part; each call returns the same builder.</summary>
public sealed class PushNotificationBuilder
{
    public static readonly IReadOnlyDictionary<string, string> EmptyPayload = new Dictionary<string, string>().AsReadOnly();

    private PushNotification _message = new(default, default, default, default, EmptyPayload);

    private PushNotificationBuilder()
    {
    }

    public static PushNotificationBuilder New() => new();

    public PushNotificationBuilder WithTitle(string title) =>
        Set(_message with { Title = Option.Some(Ensure.NotBlank(title, nameof(title))) });

    public PushNotificationBuilder WithMessage(string format, params string[] args) =>
        Set(_message with { Body = Option.Some(new PushNotification.MessageData(format, args)) });

    public PushNotificationBuilder WithIcon(string imageResourceId) =>
        Set(_message with { Icon = Option.Some(Ensure.NotBlank(imageResourceId, nameof(imageResourceId))) });

    public PushNotificationBuilder WithChannel(string channel) =>
        Set(_message with { Channel = Option.Some(Ensure.NotBlank(channel, nameof(channel))) });

    public PushNotificationBuilder WithPayload(IReadOnlyDictionary<string, string> payload) =>
        Set(_message with { Payload = Ensure.NotNull(payload, nameof(payload)) });

    public PushNotification Build() => _message;

    private PushNotificationBuilder Set(PushNotification message)
    {
        _message = message;
        return this;
    }
}
