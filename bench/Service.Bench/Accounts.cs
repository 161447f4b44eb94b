using System.Data.Common;
using Microsoft.Data.Sqlite;
using Nexarch.GameGateway.Protocol;
using Nexarch.Persistence.Sql;
using Npgsql;

namespace Service.Bench;

/// <summary>What a backend's database says of its matches and purchases, once nobody changes it any more.</summary>
/// <param name="Matches">That were fought to the end.</param>
/// <param name="Rewards">Of their players; a database can't hold two for the same match.</param>
/// <param name="Missing">Players of such a match without a reward.</param>
/// <param name="Uninvited">Rewards for matches that nobody found, or that are not over.</param>
/// <param name="LostPurchases">Paid, but without the operation that gives the goods.</param>
/// <param name="DoublePurchases">Operations that gave goods which nobody paid for, or once more.</param>
internal sealed record Accounts(
    int Players, int Matches, int Rewards, int Missing, int Uninvited, int Purchases, int LostPurchases, int DoublePurchases)
{
    public bool AreInOrder => Missing == 0 && Uninvited == 0 && LostPurchases == 0 && DoublePurchases == 0;

    /// <param name="database">A file's path, or a connection string.</param>
    public static Accounts Read(string database)
    {
        using DbConnection connection = database.Contains('=')
            ? new NpgsqlConnection(database)
            : new SqliteConnection($"Data Source={database};Pooling=False");
        connection.Open();
        var rewarded = ReadAll("SELECT player_id, transaction_id FROM transactions WHERE description = 'Register game result'",
            row => (Player: row.GetString(0), Transaction: row.GetString(1))).ToHashSet();
        var stored = ReadAll("SELECT player_id, game_id FROM game_results WHERE player_id NOT LIKE 'bot:%'",
            row => (Player: row.GetString(0), Game: row.GetString(1))).ToHashSet();
        var finished = ReadAll($"SELECT game FROM found_games WHERE state = {(int)FoundGameState.Finished}",
            row => HostGamesResponse.Types.Game.Parser.ParseFrom(row.GetFieldValue<byte[]>(0)));
        var due = finished.SelectMany(game => game.Teams.SelectMany(team => team.Members)
            .Where(member => member.Player is not null).Select(member => (Player: member.Player.Player.Id.Value, Game: game.Id.Value)))
            .ToHashSet();
        return new(
            Count("SELECT count(*) FROM players"),
            finished.Count,
            rewarded.Count,
            due.Count(one => !stored.Contains(one)) + Math.Max(0, stored.Count - rewarded.Count),
            stored.Count(one => !due.Contains(one)),
            Count("SELECT count(*) FROM purchases"),
            Count("""
                SELECT count(*) FROM purchases p WHERE NOT EXISTS (
                  SELECT 1 FROM transactions t WHERE t.player_id = p.player_id AND t.transaction_id = p.transaction_id)
                """),
            Count("""
                SELECT count(*) FROM transactions t WHERE description LIKE 'Handle purchase %' AND NOT EXISTS (
                  SELECT 1 FROM purchases p WHERE p.player_id = t.player_id AND p.transaction_id = t.transaction_id)
                """));

        int Count(string sql) => ReadAll(sql, row => row.GetInt32(0))[0];

        List<T> ReadAll<T>(string sql, Func<DbDataReader, T> read)
        {
            using var command = connection.CreateCommand();
            command.CommandText = sql;
            using var rows = command.ExecuteReader();
            var found = new List<T>();
            while (rows.Read()) found.Add(read(rows));
            return found;
        }
    }
}
