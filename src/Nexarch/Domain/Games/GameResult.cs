using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;

namespace Nexarch.Domain.Model.Game;

/// <summary>What a finished match brought each of its participants.</summary>
public sealed class GameResult(IEnumerable<GameResult.Player> participants)
{
    public IReadOnlyCollection<Player> Participants { get; } = participants.ToList().AsReadOnly();

    /// <summary>One participant, with their data as they were before it paid them.</summary>
    public sealed record Player(PlayerId Id, PlayerSnapshot Snapshot, PlayerGameResultScoreline Scoreline);
}

/// <summary>A match result together with what it changed for the player who asked.</summary>
public sealed record GameResultWithProcessingTransactionResults(GameResult GameResult, Transaction Transaction);
