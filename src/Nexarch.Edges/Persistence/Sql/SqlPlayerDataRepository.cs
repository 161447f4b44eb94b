/*
 * Keeps a player as one row with the current version, one snapshot and the transactions made
 * since, so that loading means reading the snapshot and replaying what came after it. Save encodes
 * first and then writes the player row, the transaction and, where needed, the snapshot, the
 * background tasks and the match result within one write. The version in the player row is the
 * lock: a write goes through only if it still is the one the operation started from, otherwise
 * OptimisticLockException is thrown. Replace goes round the transactions and puts a whole new
 * player in place under the next version.
 */
using System.Data.Common;
using Google.Protobuf;
using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Events;
using Nexarch.Sandbox;
using Nexarch.Serialization;
using Proto = Nexarch.Serialization.Proto;

namespace Nexarch.Persistence.Sql;

/// <summary>
/// Stores what happened to a player, and only now and then the whole player: most operations change little of much. Every change with
/// events makes the next version; the first one, which creates the player, makes version 1.
/// </summary>
internal sealed class SqlPlayerDataRepository(SqlDatabase database) : IPlayerDataRepository
{
    /// <summary>Loading a player replays fewer transactions than this.</summary>
    private const int VersionsPerSnapshot = 50;

    /// <summary>Whoever wants more goes on from the last one. A page ends with the transaction that fills one of the two.</summary>
    private const int TransactionsAtOnce = 200;
    /// <summary>
    /// Counts the encoded events only, not the attributes, and is checked after a transaction has
    /// been added. Events of 40,000 and 30,000 bytes make 70,000, which is over 65,536, so the page
    /// ends with the second.
    /// </summary>
    private const int BytesAtOnce = 64 * 1024;

    /// <summary>Of how many stored transactions one looks whether its player has more than are kept.</summary>
    private const int TransactionsPerTrimming = 64;

    /// <summary>
    /// ReadTransaction reads these by position, so the order here and there must change together.
    /// FindTransactions puts one more column behind them and reads it as number 5.
    /// </summary>
    private const string TransactionColumns = "version_before, version_after, created_at, events, attributes";

    public Option<PlayerDataForRestore> Load(IUnitOfWork uow) => database.Read(session => Load(session, uow.PlayerId.Value));

    public ISaveDataResult Save(IUnitOfWork uow, IDataToSave data)
    {
        // Both player cases return a result worked out from the version in memory, not from the
        // rows written. A conflict therefore shows up as an exception inside the write, not in the
        // returned value.
        switch (data)
        {
            case PlayerCommandResultTransaction command:
                var (save, saved) = SavePlayer(uow, command.Player, command.TransactionEvents, command.Attributes);
                database.WriteSoon(save);
                return saved;
            case PlayerGameResultTransaction game:
                var (savePlayer, savedPlayer) = SavePlayer(uow, game.Player, game.TransactionEvents, game.Attributes);
                var saveGameResult = SaveGameResult(uow, game.Game, game.Scoreline);
                database.WriteSoon(session =>
                {
                    // The match result goes first: if this player already has one for the game,
                    // the exception keeps the player from being changed a second time by the same
                    // match.
                    if (!saveGameResult(session)) throw Outdated(uow);

                    savePlayer(session);
                });
                return savedPlayer;
            case BotGameResultTransaction game:
                // Only the match result is written for a bot: no player row, version or
                // transaction changes, so the answer is the plain success without a new version.
                return database.Write(SaveGameResult(uow, game.Game, game.Scoreline))
                    ? PlayerDataSavedSuccessfully.Instance
                    : throw Outdated(uow);
            default:
                throw new ArgumentException($"Unsupported data to save '{data.GetType().Name}'", nameof(data));
        }
    }

    /// <summary>
    /// Unlike the paged search and the loading, this also finds transactions that left the version
    /// as it was, so that an operation can be recognised by its id even if it caused no events.
    /// </summary>
    public Option<Transaction> FindTransaction(IUnitOfWork uow, TransactionId txId) => database.Read(session => session.Find(
        $"SELECT {TransactionColumns} FROM transactions WHERE player_id = $1 AND transaction_id = $2",
        ReadTransaction,
        uow.PlayerId.Value,
        txId.Value));

    /// <summary>Those that changed something: each leads to a version of its own, from which the next page goes on.</summary>
    public IReadOnlyCollection<Transaction> FindTransactions(IUnitOfWork uow, PlayerDataVersion from, PlayerDataVersion to) =>
        database.Read(session =>
        {
            // With from 7 and to 10 the query gives 7→8, 8→9 and 9→10. Those without events, such
            // as 8→8, are left out by version_after > version_before, and what leads to version 7
            // itself by version_before >= $2.
            var (page, length) = (new List<Transaction>(), 0);
            foreach (var found in session.Enumerate(
                $"""
                SELECT {TransactionColumns}, length(events) FROM transactions
                WHERE player_id = $1 AND version_before >= $2 AND version_after > version_before AND version_after BETWEEN $2 AND $3
                ORDER BY version_after LIMIT {TransactionsAtOnce}
                """,
                row => (Transaction: ReadTransaction(row), Length: row.GetInt32(5)),
                uow.PlayerId.Value,
                from.Value,
                to.Value))
            {
                page.Add(found.Transaction);
                length += found.Length;
                // Comes after the adding, so a single transaction larger than the limit still
                // makes a page of its own. Checked before, it would give an empty page and the
                // reader would never get past it.
                if (length >= BytesAtOnce) break;
            }

            return page;
        });

    /// <summary>
    /// Match results and older events hold the personal data too. The new snapshot needs none of those events. Nobody signs in as this
    /// player any more: who comes by his installation or his account is somebody new.
    /// </summary>
    public void ProtectPersonalData(IUnitOfWork uow, PlayerSnapshot protectedPlayer)
    {
        // The push tokens are emptied here, whatever the given snapshot holds. The callback runs
        // in the same write as the replacement and only once the version check has passed, so
        // nothing is deleted for a player who has changed meanwhile.
        Replace(uow, protectedPlayer with { PushTokenStorage = PushTokenStorageSnapshot.Empty }, (session, player) =>
        {
            foreach (var table in (string[])["install_tokens", "platform_accounts", "player_requests"])
                session.Execute($"DELETE FROM {table} WHERE player_id = $1", uow.PlayerId.Value);
            // The rows stay with their ids, versions and attributes; only the events are emptied.
            // Loading doesn't miss them, because Replace has just stored a snapshot with a higher
            // version than any of these transactions.
            session.Execute("UPDATE transactions SET events = $2 WHERE player_id = $1", uow.PlayerId.Value, Array.Empty<byte>());
            // Who is nobody there already stays so: no clean-up comes by again.
            session.Execute(
                "UPDATE game_results SET player = $2 WHERE player_id = $1 AND length(player) > length($3)",
                uow.PlayerId.Value,
                player,
                SqlHistory.Nobody);
        });
        // Stands outside the write on purpose: it is reached only after the write has returned,
        // and not at all if Replace has thrown.
        database.EraseDeleted();
    }

    public void ReplacePlayerData(IUnitOfWork uow, PlayerSnapshot newPlayer) => Replace(uow, newPlayer, (_, _) => { });

    /// <summary>
    /// One statement both counts and answers: the first call inserts 1 and returns 1, the second
    /// returns 2. Reading and writing separately could give two matches the same number.
    /// </summary>
    public int TrackMatchedGame(IUnitOfWork uow) => database.Write(session => session.Find(
        "INSERT INTO matched_games VALUES ($1, 1) ON CONFLICT (player_id) DO UPDATE SET games = matched_games.games + 1 RETURNING games",
        row => row.GetInt32(0),
        uow.PlayerId.Value).Value);

    /// <summary>
    /// Takes a session so that a caller already reading can use it for many players. Without a
    /// snapshot there is no player, even if transactions exist. With a snapshot of version 50 and a
    /// player at 53, the transactions leading to 51, 52 and 53 are returned in that order, which
    /// replaying relies on.
    /// </summary>
    public static Option<PlayerDataForRestore> Load(SqlSession session, string playerId)
    {
        var snapshot = session.Find(
            "SELECT version, player FROM player_snapshots WHERE player_id = $1",
            row => (Version: row.GetInt32(0), Player: row.GetBytes(1)),
            playerId);
        return snapshot.Map(stored => new PlayerDataForRestore(
            new PlayerDataVersion(stored.Version),
            Serializer.PlayerFromBytes(stored.Player),
            session.FindAll(
                $"""
                SELECT {TransactionColumns} FROM transactions
                WHERE player_id = $1 AND version_after > $2 AND version_after > version_before ORDER BY version_after
                """,
                ReadTransaction,
                playerId,
                stored.Version)));
    }

    // Encoding takes as long as writing: it is done before others have to wait.

    private static (Action<SqlSession> Save, ISaveDataResult Result) SavePlayer(
        IUnitOfWork uow, PlayerData player, IReadOnlyCollection<EventEnvelope> events, IReadonlyBundle attributes)
    {
        var playerId = uow.PlayerId.Value;
        var (before, name) = (player.Version, player.Profile.Name);
        // A player still at the initial version has no row yet, so Save inserts one instead of
        // updating, and a first snapshot is made without which Load would find nobody.
        var isNew = before == PlayerDataVersion.Initial;
        // Without events the version stays, except for a new player, who gets version 1 even if
        // nothing happened.
        var after = events.Count > 0 || isNew ? before.Next() : before;
        var encodedEvents = Serializer.EventsToBytes(events);
        var encodedAttributes = Serializer.BundleToBytes(attributes);
        // From 49 with events the version becomes 50, and 50 % 50 is 0, so a snapshot is made. A
        // later operation without events also sees 50, but after equals before and the same
        // snapshot isn't encoded again.
        var snapshot = isNew || (after != before && after.Value % VersionsPerSnapshot == 0)
            ? Serializer.PlayerToBytes(player.CreateSnapshot())
            : null;
        // Null means that no background task was touched and the stored ones may stay. Otherwise
        // the whole schedule is taken, since ReplaceAll deletes the player's tasks before it
        // inserts the given ones.
        var schedule = events.Any(envelope => envelope.Event
            is TaskAdded { ExecuteInBackground: true } or TaskRemoved { IsBackgroundTask: true } or TaskUpdated { IsBackgroundTask: true })
            ? player.Schedule.CreateSnapshot()
            : null;
        return (Save, after == before ? PlayerDataSavedSuccessfully.Instance : new PlayerDataVersionIncreased(after));

        void Save(SqlSession session)
        {
            // Zero rows mean that the player exists already or has left the version this operation
            // began with. The update also runs when the version stays the same, because the name
            // and the time of last activity are kept in this row.
            var stored = isNew
                ? session.Execute(
                    "INSERT INTO players VALUES ($1, $2, $3, $4, NULL) ON CONFLICT DO NOTHING",
                    playerId,
                    after.Value,
                    name,
                    uow.CreatedAt.Ticks)
                : session.Execute(
                    "UPDATE players SET version = $2, name = $3, last_active_at = $4 WHERE player_id = $1 AND version = $5",
                    playerId,
                    after.Value,
                    name,
                    uow.CreatedAt.Ticks,
                    before.Value);
            // On a conflict nothing is inserted and no row number is returned, which is how a
            // transaction stored before is noticed even where the version check would let it
            // through, as after an operation without events.
            var recorded = session.Find(
                "INSERT INTO transactions VALUES ($1, $2, $3, $4, $5, $6, $7, $8, $9) ON CONFLICT DO NOTHING RETURNING rowid",
                row => row.GetInt64(0),
                playerId,
                uow.TransactionId.Value,
                before.Value,
                after.Value,
                uow.CreatedAt.Ticks,
                (int)uow.OperationSource,
                uow.OperationDescription,
                encodedEvents,
                encodedAttributes);
            if (stored == 0 || !recorded.TryGetValue(out var number)) throw Outdated(uow);

            if (snapshot is not null) SaveSnapshot(session, playerId, after, snapshot);

            if (schedule is not null) SqlPlayerTasksRepository.ReplaceAll(session, playerId, schedule);

            // The row number counts the transactions of all players together, so rows 64, 128 and
            // so on trim whichever player they belong to. A player can hold more than is kept
            // until one of his rows hits such a number.
            if (number % TransactionsPerTrimming == 0) SqlHistory.Trim(session, playerId);
        }
    }

    /// <summary>
    /// Encodes at once and returns the writing as a function, which gives false if the result is
    /// stored already. The player must be among the participants of the game.
    /// </summary>
    private static Func<SqlSession, bool> SaveGameResult(IUnitOfWork uow, IFinishedGame game, PlayerGameResultScoreline scoreline)
    {
        var player = Serializer.PlayerToBytes(game.Participants[uow.PlayerId]);
        var encodedScoreline = Serializer.BundleToBytes(scoreline.Data);
        // The player himself is left out: readers of the participants column get only the others.
        var others = game.Participants.Keys.Where(id => id != uow.PlayerId).Select(id => id.Value);
        var participants = new Proto.StringArray { Value = { others } }.ToByteArray();
        return session => session.Execute(
            "INSERT INTO game_results VALUES ($1, $2, $3, $4, $5, $6) ON CONFLICT DO NOTHING",
            uow.PlayerId.Value,
            game.Id.Value,
            uow.CreatedAt.Ticks,
            player,
            encodedScoreline,
            participants) > 0;
    }

    /// <summary>
    /// There is one snapshot for each player, and a newer one overwrites it. The version must be
    /// the one the bytes were taken at, or Load would replay events twice or skip some.
    /// </summary>
    private static void SaveSnapshot(SqlSession session, string playerId, PlayerDataVersion version, byte[] player) =>
        session.Execute(
            """
            INSERT INTO player_snapshots VALUES ($1, $2, $3)
            ON CONFLICT (player_id) DO UPDATE SET version = excluded.version, player = excluded.player
            """,
            playerId,
            version.Value,
            player);

    private static OptimisticLockException Outdated(IUnitOfWork uow) => new(
        $"The player was changed by another operation, or this one is stored already (player_id={uow.PlayerId},tx={uow.TransactionId})");

    /// <summary>
    /// The events are given the time of their transaction, which is why column 2 is read twice.
    /// </summary>
    private static Transaction ReadTransaction(DbDataReader row) => new(
        new PlayerDataVersion(row.GetInt32(0)),
        new PlayerDataVersion(row.GetInt32(1)),
        row.GetTime(2),
        Serializer.EventsFromBytes(row.GetBytes(3), row.GetTime(2)),
        Serializer.BundleFromBytes(row.GetBytes(4)));

    /// <summary>Takes a version without a transaction: a client that follows the versions sees the gap and loads the player anew.</summary>
    private void Replace(IUnitOfWork uow, PlayerSnapshot newPlayer, Action<SqlSession, byte[]> alsoDo)
    {
        // Encoded before the write begins, and handed on to the callback so that the match results
        // can get the same bytes.
        var player = Serializer.PlayerToBytes(newPlayer);
        var version = uow.PlayerState.Version.GetOrThrow(() => new PlayerNotFoundException(uow.PlayerId));
        database.Write(session =>
        {
            // A snapshot without protection info sets protected_at to null, so replacing a
            // protected player by such a one makes him visible again to queries that skip
            // protected players. The time of last activity is left alone.
            var stored = session.Execute(
                "UPDATE players SET version = $2, name = $3, protected_at = $4 WHERE player_id = $1 AND version = $5",
                uow.PlayerId.Value,
                version.Next().Value,
                newPlayer.Profile.Name,
                newPlayer.ProtectedPersonalDataInfo.Map(info => (object?)info.ProtectedAt.UtcTicks).GetOrElse(null),
                version.Value);
            if (stored == 0) throw new OptimisticLockException($"The player was changed by another operation (player_id={uow.PlayerId})");

            // Needed each time, not only at every 50th version: no transaction leads to this
            // version, so only the snapshot can. It also keeps the older transactions from being
            // replayed over the new player.
            SaveSnapshot(session, uow.PlayerId.Value, version.Next(), player);
            SqlPlayerTasksRepository.ReplaceAll(session, uow.PlayerId.Value, newPlayer.Schedule);
            alsoDo(session, player);
            return true;
        });
    }
}
