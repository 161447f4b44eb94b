using Nexarch.Domain.Model.Players;

namespace Nexarch.Sandbox;

/// <summary>What a match brought one player, with the ids of the others who took part.</summary>
public sealed class PlayerGameResult(
    IEnumerable<PlayerId> participants, PlayerSnapshot snapshot, PlayerGameResultScoreline scoreline, Transaction transaction)
{
    public IReadOnlyList<PlayerId> Participants { get; } = participants.ToArray();

    /// <summary>The player's data as the match reported it.</summary>
    public PlayerSnapshot Snapshot { get; } = snapshot;

    public PlayerGameResultScoreline Scoreline { get; } = scoreline;

    public Transaction Transaction { get; } = transaction;
}
