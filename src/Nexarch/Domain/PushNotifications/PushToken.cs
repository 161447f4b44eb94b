namespace Nexarch.Domain.Model.PushNotification;

/// <summary>The push services that devices register with.</summary>
public enum PushTokenType
{
    Firebase = 0,
}

/// <summary>Names one device at a push service.</summary>
public sealed record PushTokenId(PushTokenType PushServiceType, string DeviceRegistrationToken)
{
    public override string ToString() => $"{PushServiceType}:{DeviceRegistrationToken}";
}

/// <summary>A device that a player gets push messages on. It prints without its token, which is a secret.</summary>
public sealed class PushToken(PushTokenId id)
{
    public readonly PushTokenId Id = id;
}

/// <summary>A player's devices as they are stored.</summary>
public sealed class PushTokenStorageSnapshot(IEnumerable<PushToken> tokens)
{
    public static readonly PushTokenStorageSnapshot Empty = new([]);

    public IReadOnlyList<PushToken> Tokens { get; } = tokens.ToList();

    public override string ToString() => "Tokens=" + string.Join(",", Tokens);
}
