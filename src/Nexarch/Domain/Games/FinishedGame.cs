using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Players;

namespace Nexarch.Sandbox;

/// <summary>Marks what a game counts in its matches; the type decides which handler gets a finished game.</summary>
public interface IGameStatistics
{
    /// <summary>Whoever was expected and never came has no result.</summary>
    bool TellsOf(PlayerId player) => true;
}

/// <summary>A match that ended: who took part, with their data, and what was counted.</summary>
public interface IFinishedGame
{
    GameId Id { get; }

    /// <summary>Everybody, bots included.</summary>
    IReadOnlyDictionary<PlayerId, PlayerSnapshot> Participants { get; }

    IGameStatistics Statistics { get; }
}

/// <summary>A finished match of one kind of game.</summary>
public sealed class FinishedGame<T>(GameId id, IEnumerable<KeyValuePair<PlayerId, PlayerSnapshot>> participants, T statistics)
    : IFinishedGame
    where T : class, IGameStatistics
{
    public GameId Id { get; } = id;

    public IReadOnlyDictionary<PlayerId, PlayerSnapshot> Participants { get; } =
        new OrderedDictionary<PlayerId, PlayerSnapshot>(participants);

    public T Statistics { get; } = statistics;

    IGameStatistics IFinishedGame.Statistics => Statistics;
}

/// <summary>One player's line of a finished match: whatever the game's handler notes there.</summary>
public sealed class PlayerGameResultScoreline(IReadonlyBundle data)
{
    public IReadonlyBundle Data { get; } = Ensure.NotNull(data, nameof(data));
}

/// <summary>What a match brought one player, as it is stored.</summary>
public sealed class StoredPlayerGameResult(
    PlayerSnapshot snapshot, PlayerGameResultScoreline scoreline, IEnumerable<PlayerId> participants)
{
    public PlayerSnapshot Snapshot { get; } = snapshot;

    public PlayerGameResultScoreline Scoreline { get; } = scoreline;

    public IReadOnlyList<PlayerId> Participants { get; } = participants.ToArray();
}
