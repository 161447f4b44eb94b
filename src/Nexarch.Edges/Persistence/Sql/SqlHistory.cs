using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Migrations;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Serialization;

namespace Nexarch.Persistence.Sql;

/// <summary>
/// Forgets what nobody can ask for any more: the oldest first, and little at a time, so that no operation waits for it.
/// </summary>
public sealed class SqlHistory
{
    /// <summary>
    /// So many transactions of one player are kept, whatever their age: nobody plays so much within the time that they are kept for.
    /// </summary>
    private const int MostOfOne = 20_000;

    /// <summary>So many rows are looked at in one transaction.</summary>
    private const int RowsAtOnce = 500;

    /// <summary>One transaction after the other, for so long: after each start years of what stays have to be passed.</summary>
    private const int PatienceMs = 2000;

    /// <summary>
    /// A player is still made of those that came after his last snapshot. Where he paid, that can be asked back, and a receipt can come
    /// again.
    /// </summary>
    private const string IsNeededNoMore =
        """
        (version_after = version_before
          OR version_after <= (SELECT version FROM player_snapshots s WHERE s.player_id = transactions.player_id))
        AND NOT EXISTS (
          SELECT 1 FROM purchases p WHERE p.player_id = transactions.player_id
          AND transactions.transaction_id IN (p.transaction_id, p.refund_transaction_id))
        """;

    /// <summary>Stands for a player whom nobody will look at.</summary>
    internal static readonly byte[] Nobody = Serializer.PlayerToBytes(new PlayerSnapshot(
        ExperimentsSnapshot.Empty,
        new ProfileSnapshot("", default, default, DateTimeOffset.UnixEpoch, CatalogVersion.Initial, ReadonlyBundle.Empty),
        InventorySnapshot.Empty,
        WalletSnapshot.Empty,
        ScheduleSnapshot.Empty,
        PushTokenStorageSnapshot.Empty,
        ProfileMigrationsSnapshot.Empty,
        default));

    private readonly SqlDatabase _database;

    /// <summary>Some things stay whatever their age, so it is kept how far each clean-up has come.</summary>
    private long _looksUntil;
    private long _gamesUntil;
    private long _resultsUntil;
    private long _transactionsUntil;

    internal SqlHistory(SqlDatabase database) => _database = database;

    /// <summary>
    /// Each result holds a copy of its player as he was in that match, which is asked for only when the match ends. Players keep the rest
    /// of their results; those of bots go altogether.
    /// </summary>
    public void ForgetLooks(DateTime before)
    {
        Forget(ref _looksUntil, before, "game_results", "stored_at", static (session, from, to) =>
        {
            session.Execute(
                """
                DELETE FROM game_results WHERE stored_at > $1 AND stored_at <= $2
                AND NOT EXISTS (SELECT 1 FROM players p WHERE p.player_id = game_results.player_id)
                """,
                from,
                to);
            session.Execute(
                "UPDATE game_results SET player = $3 WHERE stored_at > $1 AND stored_at <= $2 AND length(player) > length($3)",
                from,
                to,
                Nobody);
        });

        // That a match has finished is still worth knowing: its result may come again.
        Forget(ref _gamesUntil, before, "found_games", "found_at", static (session, from, to) => session.Execute(
            "UPDATE found_games SET game = $3 WHERE found_at > $1 AND found_at <= $2 AND state = $4 AND length(game) > 0",
            from,
            to,
            Array.Empty<byte>(),
            (int)FoundGameState.Finished));
    }

    /// <summary>What players did, but for what is still needed.</summary>
    public void ForgetDeeds(DateTime before)
    {
        Forget(ref _resultsUntil, before, "game_results", "stored_at", static (session, from, to) =>
            session.Execute("DELETE FROM game_results WHERE stored_at > $1 AND stored_at <= $2", from, to));
        Forget(ref _transactionsUntil, before, "transactions", "created_at", static (session, from, to) => session.Execute(
            $"DELETE FROM transactions WHERE created_at > $1 AND created_at <= $2 AND {IsNeededNoMore}",
            from,
            to));
    }

    /// <summary>The oldest transactions of a player who has too many: one alone must not fill the disk.</summary>
    internal static void Trim(SqlSession session, string playerId) => session.Execute(
        $"""
        DELETE FROM transactions WHERE player_id = $1 AND rowid IN (
          SELECT rowid FROM transactions WHERE player_id = $1 AND (version_after, rowid) <= (
            SELECT version_after, rowid FROM transactions WHERE player_id = $1
            ORDER BY version_after DESC, rowid DESC LIMIT 1 OFFSET {MostOfOne})
          AND {IsNeededNoMore} ORDER BY version_after, rowid LIMIT {RowsAtOnce})
        """,
        playerId);

    private void Forget(ref long until, DateTime before, string table, string time, Action<SqlSession, long, long> remove)
    {
        var end = Environment.TickCount64 + PatienceMs;
        while (until < before.Ticks && Environment.TickCount64 < end)
        {
            var from = until;
            until = _database.Write(session =>
            {
                var to = session.Find(
                    $"SELECT {time} FROM {table} WHERE {time} > $1 AND {time} <= $2 ORDER BY {time} LIMIT 1 OFFSET {RowsAtOnce}",
                    row => row.GetInt64(0),
                    from,
                    before.Ticks).GetOrElse(before.Ticks);
                remove(session, from, to);
                return to;
            });
        }
    }
}
