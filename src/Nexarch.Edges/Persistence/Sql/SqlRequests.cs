using Nexarch.Common;
using Nexarch.Domain.Model.Players;

namespace Nexarch.Persistence.Sql;

/// <summary>What a player wants of those who run the service.</summary>
/// <param name="Id">The player's own name for it.</param>
public sealed record PlayerRequest(PlayerId PlayerId, string Id, DateTime CreatedAt, string Subject, string Text);

/// <summary>Stores what players want of those who run the service, until these have dealt with it.</summary>
public sealed class SqlRequests
{
    private const int MostOfOne = 20;

    private readonly SqlDatabase _database;

    internal SqlRequests(SqlDatabase database) => _database = database;

    /// <summary>Whoever asks the same again has asked once. False when the player already waits for many answers.</summary>
    public bool Add(PlayerRequest request) => _database.Write(session =>
    {
        session.Execute(
            """
            INSERT INTO player_requests SELECT $1, $2, $3, $4, $5
            WHERE (SELECT count(*) FROM player_requests WHERE player_id = $1) < $6 ON CONFLICT DO NOTHING
            """,
            request.PlayerId.Value,
            request.Id,
            request.CreatedAt.Ticks,
            request.Subject,
            request.Text,
            MostOfOne);
        return FindTime(session, request.PlayerId, request.Id).IsExists;
    });

    /// <summary>
    /// The oldest request of each player, with how many he has: whoever writes a lot stands in nobody's way. Those who have waited longest
    /// come first.
    /// </summary>
    public IReadOnlyList<(PlayerRequest Oldest, int Count)> FindOldest(int offset, int limit) => _database.Read(session => session.FindAll(
        """
        SELECT player_id, request_id, created_at, subject, words, total FROM (
          SELECT *, count(*) OVER (PARTITION BY player_id) AS total,
            row_number() OVER (PARTITION BY player_id ORDER BY created_at, request_id) AS place FROM player_requests) AS requests
        WHERE place = 1 ORDER BY created_at, player_id LIMIT $2 OFFSET $1
        """,
        row => (new PlayerRequest(new(row.GetString(0)), row.GetString(1), row.GetTime(2), row.GetString(3), row.GetString(4)),
            row.GetInt32(5)),
        offset,
        limit));

    /// <summary>When the player has asked this; none where he waits for no answer.</summary>
    public Option<DateTime> FindTime(PlayerId playerId, string requestId) =>
        _database.Read(session => FindTime(session, playerId, requestId));

    /// <param name="requestId">Null for all that the player has.</param>
    /// <returns>How many there were.</returns>
    public int Remove(PlayerId playerId, string? requestId) => _database.Write(session => requestId is null
        ? session.Execute("DELETE FROM player_requests WHERE player_id = $1", playerId.Value)
        : session.Execute("DELETE FROM player_requests WHERE player_id = $1 AND request_id = $2", playerId.Value, requestId));

    private static Option<DateTime> FindTime(SqlSession session, PlayerId playerId, string requestId) => session.Find(
        "SELECT created_at FROM player_requests WHERE player_id = $1 AND request_id = $2", row => row.GetTime(0), playerId.Value, requestId);
}
