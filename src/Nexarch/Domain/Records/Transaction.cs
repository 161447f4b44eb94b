using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Players;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Sandbox;

/// <summary>What one operation did to a player: replaying its events on the data before it gives the data after it.</summary>
public sealed record Transaction(
    PlayerDataVersion VersionBeforeExecution,
    PlayerDataVersion VersionAfterExecution,
    DateTime CreatedAt,
    IReadOnlyCollection<EventEnvelope> Events,
    IReadonlyBundle Attributes);

/// <summary>A player with the version of their data at which it was read.</summary>
public sealed record GetPlayerResult(PlayerSnapshot Player, Transaction Transaction);

/// <summary>An operation names a player who has no stored data.</summary>
public class PlayerNotFoundException : NexarchException
{
    public PlayerNotFoundException()
    {
    }

    public PlayerNotFoundException(PlayerId playerId)
        : base($"Player not found (player_id={playerId})")
    {
    }

    public PlayerNotFoundException(string message)
        : base(message)
    {
    }

    public PlayerNotFoundException(string message, Exception? innerException)
        : base(message, innerException)
    {
    }
}
