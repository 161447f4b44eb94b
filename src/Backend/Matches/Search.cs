using Nexarch.Domain.Model;
using Nexarch.Persistence.Sql;

namespace Backend.Matches;

/// <summary>Somebody who wants to play, from his first question until he is in his match.</summary>
/// <param name="ticket">What he shows to play with his friends; empty for whoever comes alone.</param>
/// <param name="member">Read when a match is made. Many call off before that.</param>
internal sealed class Search(string playerId, string ticket, Lazy<GameMemberPlayer> member, DateTime since)
{
    public string PlayerId => playerId;

    public string Ticket => ticket;

    public GameMemberPlayer Member => member.Value;

    public DateTime Since { get; } = since;

    /// <summary>From which he asks, as <see cref="Crowds"/> counts it.</summary>
    public string? Network { get; init; }

    public DateTime LastAsked { get; set; } = since;

    /// <summary>When the player first heard that his match can be joined.</summary>
    public DateTime? ToldAt { get; set; }
}

/// <summary>A match that was found, until its players are in it.</summary>
/// <param name="foundAt">By this matchmaker, or by the one whose place it has taken.</param>
internal sealed class OpenGame(GameId id, GameHost host, IEnumerable<Search> players, DateTime foundAt)
{
    /// <summary>As another matchmaker has left it. Everybody has time to ask for it again.</summary>
    public static OpenGame Restore(FoundGame found, GameRecord record, DateTime now) => new(
        found.Id,
        GameHost.Parse(found.Host),
        record.Players().Select(player =>
            new Search(player.Player.Id.Value, player.TicketId, new(() => player.ToModel()), found.FoundAt) { LastAsked = now }),
        now)
    {
        Record = record,
        ReadyAt = found.State == FoundGameState.Ready ? now : null,
    };

    public string Id => id.Value;

    public GameHost Host => host;

    /// <summary>Those who want to play it.</summary>
    public List<Search> Players { get; } = [.. players];

    /// <summary>Null until it is stored: before that nobody hears of it.</summary>
    public GameRecord? Record { get; set; }

    public DateTime FoundAt => foundAt;

    /// <summary>Since when it can be joined; null while its host builds it.</summary>
    public DateTime? ReadyAt { get; set; }

    public bool IsReady => ReadyAt is not null;

    /// <summary>It is being taken back from its host.</summary>
    public bool IsReleased { get; set; }

    public Search? FindPlayer(string playerId) => Players.Find(player => player.PlayerId == playerId);

    /// <summary>
    /// Friends hear of their match together, once each of them has asked for it. Until then any of them can call off for all, and after
    /// that none can: some are on their way.
    /// </summary>
    public bool IsToldTo(Search player) => IsReady && FindMissing(player.Ticket) is null;

    /// <summary>A friend who has not asked since the match can be joined.</summary>
    public Search? FindMissing(string ticket) =>
        ticket.Length == 0 ? null : Players.Find(friend => friend.Ticket == ticket && friend.LastAsked < ReadyAt);
}
