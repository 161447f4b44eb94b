using Nexarch.Domain.Model;
using Nexarch.Domain.Model.PushNotification;

namespace Nexarch.Protocol;

/// <summary>What a client tells about itself when it signs in.</summary>
/// <remarks>Not a record, since those print their values, and the token is a secret.</remarks>
public sealed class ProfileAttributes(PushTokenId? pushToken, Locale? locale)
{
    public static readonly ProfileAttributes Empty = new(null, null);

    public PushTokenId? PushToken { get; } = pushToken;

    public Locale? Locale { get; } = locale;
}
