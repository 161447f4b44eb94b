/*
 * Reads players, purchases, matches and transactions for lookups and lists, and changes nothing.
 * Simple lookups go through FindPlayer and lists of players through FindEntries, which hides
 * protected names. Lists with transactions select the same group of six columns at some position
 * and decode it with ReadTransaction, or with FindTransaction where a join may have found none.
 * The search by attributes has no column to go by: it loads player after player through
 * SqlPlayerDataRepository, replays the events and puts the filters to an AttributeMatcher.
 */
using System.Data.Common;
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Events;
using Nexarch.Serialization;

namespace Nexarch.Persistence.Sql;

/// <summary>Answers operators' questions about players. Some read whole tables, which is fine for questions asked by hand.</summary>
public sealed class SqlQueries :
    IFindPlayerByOrderIdQuery,
    IFindPlayerByPurchaseIdQuery,
    IFindPlayersByAttributesQuery,
    IFindPlayersByNameQuery,
    ILatestPlayerGamesQuery,
    ILatestPlayerPurchasesQuery,
    IPlayerTransactionsPageQuery,
    IPlayerLastActiveQuery,
    IProtectedPlayersQuery,
    IUndeliveredPurchasesQuery
{
    /// <summary>
    /// ReadTransaction reads these six by position, counted from a given first column. The prefix
    /// t. is needed where tables are joined, and is replaced by another where a row holds two
    /// transactions.
    /// </summary>
    private const string TransactionColumns = "t.transaction_id, t.created_at, t.source, t.description, t.events, t.attributes";

    private readonly SqlDatabase _database;

    internal SqlQueries(SqlDatabase database) => _database = database;

    /// <summary>
    /// The pattern matches a list of exactly one entry; an empty one gives none. A protected player
    /// is found too, with the placeholder for his name.
    /// </summary>
    public Option<PlayerLookupResultEntry> FindPlayer(PlayerId id) =>
        FindEntries("WHERE player_id = $1", id.Value) is [var player] ? Option.Some(player) : default;

    /// <summary>Who played last, of those who are still somebody.</summary>
    public Option<PlayerId> FindLastPlayer() => _database.Read(static session => session.Find(
        "SELECT player_id FROM players WHERE protected_at IS NULL ORDER BY last_active_at DESC LIMIT 1",
        static row => new PlayerId(row.GetString(0))));

    public bool HasTransaction(PlayerId player, TransactionId id) => _database.Read(session => session.Find(
        "SELECT 1 FROM transactions WHERE player_id = $1 AND transaction_id = $2", _ => true, player.Value, id.Value).IsExists);

    /// <summary>
    /// A part of all players, after the given one in the order of their ids. Those whose personal data are gone are nobody any more.
    /// </summary>
    public IReadOnlyList<PlayerId> ListPlayers(string after) => _database.Read(session => session.FindAll(
        "SELECT player_id FROM players WHERE player_id > $1 AND protected_at IS NULL ORDER BY player_id LIMIT 500",
        row => new PlayerId(row.GetString(0)), after));

    Option<PlayerId> IFindPlayerByOrderIdQuery.Execute(string orderId) =>
        FindPlayer("SELECT player_id FROM purchases WHERE order_id = $1", orderId);

    Option<PlayerId> IFindPlayerByPurchaseIdQuery.Execute(PurchaseId purchaseId) =>
        FindPlayer("SELECT player_id FROM purchases WHERE purchase_id = $1", purchaseId.Value);

    /// <summary>
    /// Goes through the players in the order of their ids and loads one at a time, all in one
    /// session. Take stops the loading as soon as enough have matched, so a rare attribute costs
    /// far more than a common one. A player must pass all filters; with no filters whoever can be
    /// loaded passes. Protected players aren't left out.
    /// </summary>
    IReadOnlyCollection<PlayerId> IFindPlayersByAttributesQuery.Execute(IReadOnlyCollection<IAttributeFilter> filters, int limit) =>
        _database.Read<List<PlayerId>>(session =>
        [
            .. session.FindAll("SELECT player_id FROM players ORDER BY player_id", row => row.GetString(0))
                .Where(id => SqlPlayerDataRepository.Load(session, id).Map(Restore).TryGetValue(out var player)
                    && filters.All(filter => filter.Accept(new AttributeMatcher(player.Profile.Attributes))))
                .Take(limit)
                .Select(id => new PlayerId(id)),
        ]);

    /// <summary>
    /// Both sides are made lower case, so capitals don't matter. The input 50%_a becomes %50!%!_a%,
    /// in which only the outer signs stand for any text. An empty part matches all players who
    /// aren't protected.
    /// </summary>
    IReadOnlyCollection<PlayerLookupResultEntry> IFindPlayersByNameQuery.Execute(string namePart, int limit) =>
        FindEntries(
            "WHERE protected_at IS NULL AND lower(name) LIKE lower($1) ESCAPE '!' ORDER BY name LIMIT $2", $"%{Escape(namePart)}%", limit);

    /// <summary>
    /// Protected players are included, unlike in FindLastPlayer.
    /// </summary>
    IReadOnlyCollection<PlayerLookupResultEntry> IPlayerLastActiveQuery.Execute(int limit) =>
        FindEntries("ORDER BY last_active_at DESC LIMIT $1", limit);

    /// <summary>
    /// Who was protected longest ago comes first.
    /// </summary>
    IReadOnlyCollection<PlayerLookupResultEntry> IProtectedPlayersQuery.Execute() =>
        FindEntries("WHERE protected_at IS NOT NULL ORDER BY protected_at");

    /// <summary>
    /// Columns 0 to 5 are the transaction, 6 to 8 the match. The transaction that stored a match
    /// has the game's id as its own, which is what the join goes by. It is a left join so that a
    /// match whose transaction is no longer there still appears, without it. The row number settles
    /// the order of matches stored at the same time, so that pages don't overlap.
    /// </summary>
    LatestPlayerGamesQueryResult ILatestPlayerGamesQuery.Execute(IPlayerSession session, int offset, int limit) => _database.Read(
        connection => new LatestPlayerGamesQueryResult(
            connection.FindAll(
                $"""
                SELECT {TransactionColumns}, game_id, scoreline, participants
                FROM game_results g LEFT JOIN transactions t ON t.player_id = g.player_id AND t.transaction_id = g.game_id
                WHERE g.player_id = $1 ORDER BY g.stored_at DESC, g.rowid DESC LIMIT $3 OFFSET $2
                """,
                row => new LatestPlayerGamesQueryResult.Game(
                    new GameId(row.GetString(6)),
                    SqlPlayerGameResultsRepository.ReadScoreline(row, 7),
                    [.. SqlPlayerGameResultsRepository.ReadParticipants(row, 8)],
                    FindTransaction(row, 0)),
                session.PlayerId.Value,
                offset,
                limit),
            Count(connection, "SELECT count(*) FROM game_results WHERE player_id = $1", session.PlayerId.Value)));

    /// <summary>
    /// Each row holds two transactions: columns 0 to 5 are the one that granted the purchase, 6 to
    /// 11 the one that refunded it, and 12 to 16 the purchase. Either can be missing. A change in
    /// the number of transaction columns shifts all the positions after them.
    /// </summary>
    LatestPlayerPurchasesQueryResult ILatestPlayerPurchasesQuery.Execute(IPlayerSession session, int offset, int limit) => _database.Read(
        connection => new LatestPlayerPurchasesQueryResult(
            connection.FindAll(
                $"""
                SELECT {TransactionColumns}, {TransactionColumns.Replace("t.", "r.")},
                    purchase_id, platform, product_id, order_id, purchased_at
                FROM purchases p
                LEFT JOIN transactions t ON t.player_id = p.player_id AND t.transaction_id = p.transaction_id
                LEFT JOIN transactions r ON r.player_id = p.player_id AND r.transaction_id = p.refund_transaction_id
                WHERE p.player_id = $1 ORDER BY p.stored_at DESC, p.rowid DESC LIMIT $3 OFFSET $2
                """,
                row => new StoredPurchase(
                    new PurchaseId(row.GetString(12)),
                    Platform.ValueOf(row.GetString(13)),
                    ProductId.ValueOf(row.GetString(14)),
                    row.GetOptional(15, row.GetString),
                    row.GetOptional(16, row.GetTime),
                    FindTransaction(row, 0),
                    FindTransaction(row, 6)),
                session.PlayerId.Value,
                offset,
                limit),
            Count(connection, "SELECT count(*) FROM purchases WHERE player_id = $1", session.PlayerId.Value)));

    /// <summary>A purchase is stored before anything is granted, and its transaction with what it has granted.</summary>
    IReadOnlyList<UndeliveredPurchase> IUndeliveredPurchasesQuery.Execute(int limit) => _database.Read(connection => connection.FindAll(
        """
        SELECT player_id, purchase_id, platform, product_id, order_id, stored_at FROM purchases p
        WHERE NOT EXISTS (SELECT 1 FROM transactions t WHERE t.player_id = p.player_id AND t.transaction_id = p.transaction_id)
        ORDER BY stored_at DESC, rowid DESC LIMIT $1
        """,
        row => new UndeliveredPurchase(
            new PlayerId(row.GetString(0)),
            new PurchaseId(row.GetString(1)),
            Platform.ValueOf(row.GetString(2)),
            ProductId.ValueOf(row.GetString(3)),
            row.GetOptional(4, row.GetString),
            row.GetTime(5)),
        limit));

    /// <summary>Pages are counted from 0; the newest transaction comes first.</summary>
    Page<StoredTransaction> IPlayerTransactionsPageQuery.Execute(
        IPlayerSession session, Option<DateTime> fromTime, Option<DateTime> toTime, int pageNumber, int pageSize)
    {
        // Shared by the page and the count so that the total fits what is being paged through.
        // Both ends of the time range are included.
        const string Condition = "FROM transactions t WHERE player_id = $1 AND created_at >= $2 AND created_at <= $3";
        // A missing bound becomes the earliest or latest possible time, so one statement serves
        // with and without bounds. The order must fit $1 to $3; the page adds $4 and $5 behind
        // them.
        object[] arguments =
        [
            session.PlayerId.Value, fromTime.GetOrElse(DateTime.MinValue).Ticks, toTime.GetOrElse(DateTime.MaxValue).Ticks,
        ];
        // Page 3 of 20 starts at offset 60. The product is made as long, because page 50,000 of
        // 50,000 would be 2,500,000,000, more than an int holds.
        return _database.Read(connection => new Page<StoredTransaction>(
            pageNumber,
            pageSize,
            connection.FindAll(
                $"SELECT {TransactionColumns} {Condition} ORDER BY created_at DESC, rowid DESC LIMIT $4 OFFSET $5",
                row => ReadTransaction(row, 0),
                [.. arguments, pageSize, (long)pageNumber * pageSize]),
            Count(connection, $"SELECT count(*) {Condition}", arguments)));
    }

    /// <summary>A player's name may hold the signs that stand for any others.</summary>
    private static string Escape(string text) => text.Replace("!", "!!").Replace("%", "!%").Replace("_", "!_");

    /// <summary>
    /// The statement must be a count without grouping: that gives one row even if nothing matches,
    /// so the value can be taken without asking whether there is one.
    /// </summary>
    private static int Count(SqlSession session, string sql, params ReadOnlySpan<object?> arguments) =>
        session.Find(sql, row => row.GetInt32(0), arguments).Value;

    /// <summary>
    /// A stored transaction has an id, so null in the first column means that the left join found
    /// none.
    /// </summary>
    private static Option<StoredTransaction> FindTransaction(DbDataReader row, int firstColumn) =>
        row.IsDBNull(firstColumn) ? default : Option.Some(ReadTransaction(row, firstColumn));

    /// <summary>
    /// The first column is where the group of TransactionColumns begins in the row. The events get
    /// the time of their transaction.
    /// </summary>
    private static StoredTransaction ReadTransaction(DbDataReader row, int firstColumn) => new(
        new TransactionId(row.GetString(firstColumn)),
        row.GetTime(firstColumn + 1),
        (OperationSource)row.GetInt32(firstColumn + 2),
        row.GetString(firstColumn + 3),
        Serializer.EventsFromBytes(row.GetBytes(firstColumn + 4), row.GetTime(firstColumn + 1)),
        Serializer.BundleFromBytes(row.GetBytes(firstColumn + 5)));

    /// <summary>
    /// Rebuilds the current player in memory from what Load returns; nothing is written back.
    /// </summary>
    private static PlayerSnapshot Restore(PlayerDataForRestore stored)
    {
        var player = Player.Restore(stored.Snapshot, NullOperationContext.Instance, EventPath.Root, null);
        // The events must be applied in the order they happened. Load returns the transactions by
        // rising version, and SelectMany keeps that order.
        player.Replay(stored.Transactions.SelectMany(transaction => transaction.Events));
        return player.CreateSnapshot();
    }

    /// <summary>
    /// The statement must take the id as $1 and give the player's id as its first column.
    /// </summary>
    private Option<PlayerId> FindPlayer(string sql, string id) =>
        _database.Read(session => session.Find(sql, row => new PlayerId(row.GetString(0)), id));

    /// <summary>What is left of a protected name can't be read.</summary>
    private List<PlayerLookupResultEntry> FindEntries(string condition, params object?[] arguments) => _database.Read(
        session => session.FindAll(
            $"""
            SELECT player_id, CASE WHEN protected_at IS NULL THEN name ELSE '(deleted)' END, last_active_at FROM players {condition}
            """,
            row => new PlayerLookupResultEntry(new PlayerId(row.GetString(0)), row.GetString(1), row.GetTime(2)),
            arguments));

    /// <summary>
    /// Tells whether one player's attributes satisfy a filter; the filter picks the fitting Visit
    /// through Accept. Only whole numbers are compared.
    /// </summary>
    private sealed class AttributeMatcher(IReadonlyBundle attributes) : IAttributeVisitor<bool>
    {
        public bool Visit(IntAttributeFilter filter)
        {
            // An attribute that is missing or isn't a number fails every comparison, NotEquals
            // too: a player without a level isn't found by "level is not 5".
            if (!FindNumber(filter).TryGetValue(out var value)) return false;

            return filter.ComparisonOperator switch
            {
                ComparisonOperator.Equals => value == filter.Value,
                ComparisonOperator.NotEquals => value != filter.Value,
                ComparisonOperator.LessThan => value < filter.Value,
                ComparisonOperator.LessThanOrEquals => value <= filter.Value,
                ComparisonOperator.GreaterThan => value > filter.Value,
                ComparisonOperator.GreaterThanOrEquals => value >= filter.Value,
                _ => throw new ArgumentException($"Unknown comparison '{filter.ComparisonOperator}'", nameof(filter)),
            };
        }

        /// <summary>
        /// Both ends belong to the range: from 5 to 10 accepts 5 and 10. A missing number is false
        /// here too.
        /// </summary>
        public bool Visit(IntRangeAttributeFilter filter) =>
            FindNumber(filter).TryGetValue(out var value) && value >= filter.From && value <= filter.To;

        /// <summary>
        /// The type is checked before AsLong is called, so a value of another type counts as
        /// missing and doesn't get as far as the conversion.
        /// </summary>
        private Option<long> FindNumber(IAttributeFilter filter) => attributes.GetOptional(filter.AttributeName)
            .Filter(value => value.UnderlyingType == typeof(long))
            .Map(value => value.AsLong());
    }
}
