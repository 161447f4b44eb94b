namespace Nexarch.Gateways;

/// <summary>How a client keeps its connection.</summary>
public sealed record GatewayClientSettings
{
    /// <summary>After so long without sending anything, the client gives a sign of life.</summary>
    public TimeSpan KeepAliveInterval { get; init; } = TimeSpan.FromSeconds(1);

    /// <summary>After so long without receiving anything, the client closes the connection.</summary>
    public TimeSpan LastReceivedMessageTimeout { get; init; } = TimeSpan.FromSeconds(5);

    /// <summary>For whoever makes requests; the client itself limits none by it.</summary>
    public TimeSpan DefaultRequestTimeout { get; init; } = TimeSpan.FromSeconds(5);

    public bool CompressionEnabled { get; init; } = true;

    /// <summary>By which all this is due.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;
}
