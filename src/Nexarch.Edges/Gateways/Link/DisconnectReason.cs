/*
 * Describes a missing connection as a value, from which ToException makes the failure of a
 * request.
 */
using Nexarch.Common;

namespace Nexarch.Gateways;

/// <summary>Why a client has no connection; requests that it is given meanwhile fail with it.</summary>
internal sealed record DisconnectReason(string Description, Exception? Error = null)
{
    public static readonly DisconnectReason ConnectionNotInitiated = new("Connect not initiated");

    public static readonly DisconnectReason ConnectionLost = new("Connection lost");

    /// <summary>
    /// Set only by VoluntaryDisconnect, so lost and failed connections stay unwanted.
    /// </summary>
    public bool IsWanted { get; private init; }

    public static DisconnectReason VoluntaryDisconnect(string? reason) =>
        new(string.IsNullOrWhiteSpace(reason) ? "Voluntary disconnect" : $"Voluntary disconnect (reason={reason})") { IsWanted = true };

    public static DisconnectReason FailedToConnect(Exception error) => new("Failed to connect", error);

    /// <summary>
    /// Makes a new exception per call, since the static reasons are shared; Error becomes its inner
    /// exception.
    /// </summary>
    public NexarchException ToException() => new($"Can't handle request on disconnected client: {Description}", Error);
}
