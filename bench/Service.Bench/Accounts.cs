using System.Data.Common;
using System.Text;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Wallets;
using Nexarch.GameGateway.Protocol;
using Nexarch.Persistence.Sql;
using Nexarch.Serialization;

namespace Service.Bench;

/// <summary>What a backend's database says of its players, matches and purchases, once nobody changes it any more.</summary>
/// <param name="Matches">That were fought to the end, as the backend or a match server knows.</param>
/// <param name="Rewards">Of their players; a database can't hold two for the same match.</param>
/// <param name="Missing">Players who were in such a match, and have no reward.</param>
/// <param name="Uninvited">Rewards for matches that nobody found, or that are not over.</param>
/// <param name="Gaps">Players of whose history a part is missing.</param>
/// <param name="WrongWallets">Players who don't have the money that they got and did not spend.</param>
/// <param name="LostPurchases">Paid, but without the operation that gives the goods.</param>
/// <param name="DoublePurchases">Operations that gave goods which nobody paid for, or once more.</param>
internal sealed record Accounts(
    int Players,
    int Matches,
    int Rewards,
    int Missing,
    int Uninvited,
    int Gaps,
    int WrongWallets,
    int Purchases,
    int LostPurchases,
    int DoublePurchases)
{
    private const string RewardedPlayers =
        "SELECT player_id, game_id FROM game_results g WHERE player_id NOT LIKE 'bot:%' AND EXISTS ("
        + "SELECT 1 FROM transactions t WHERE t.player_id = g.player_id AND t.transaction_id = g.game_id)";

    public bool AreInOrder =>
        Missing == 0 && Uninvited == 0 && Gaps == 0 && WrongWallets == 0 && LostPurchases == 0 && DoublePurchases == 0;

    /// <param name="ended">Matches whose result a match server has had, whatever became of it.</param>
    public static Accounts Read(DbConnection database, IReadOnlyDictionary<string, string> ended)
    {
        var rewarded = database.ReadAll(RewardedPlayers, row => (Player: row.GetString(0), Game: row.GetString(1))).ToHashSet();
        var found = database.ReadAll("SELECT game, state FROM found_games", row => (
            Game: HostGamesResponse.Types.Game.Parser.ParseFrom(row.GetFieldValue<byte[]>(0)),
            IsFinished: row.GetInt32(1) == (int)FoundGameState.Finished));
        var over = found.Where(one => one.IsFinished || ended.ContainsKey(one.Game.Id.Value)).Select(one => one.Game).ToList();
        var told = database.ReadAll(
            "SELECT game_id, player_id, participants FROM game_results",
            row => (Game: row.GetString(0), Players: row.GetString(1) + Encoding.Latin1.GetString(row.GetFieldValue<byte[]>(2))))
            .ToLookup(one => one.Game, one => one.Players);
        var due = over.SelectMany(game => game.Teams.SelectMany(team => team.Members)
            .Where(member => member.Player is not null)
            .Select(member => (Player: member.Player.Player.Id.Value, Game: game.Id.Value))
            .Where(one => HasFought(one.Player, one.Game))).ToHashSet();
        var (gaps, wrongWallets) = CheckHistories(database);
        return new(
            database.Count("SELECT count(*) FROM players"),
            over.Count,
            rewarded.Count,
            due.Count(one => !rewarded.Contains(one)),
            rewarded.Count(one => !due.Contains(one)),
            gaps,
            wrongWallets,
            database.Count("SELECT count(*) FROM purchases"),
            database.Count("""
                SELECT count(*) FROM purchases p WHERE NOT EXISTS (
                  SELECT 1 FROM transactions t WHERE t.player_id = p.player_id AND t.transaction_id = p.transaction_id)
                """),
            database.Count("""
                SELECT count(*) FROM transactions t WHERE description LIKE 'Handle purchase %' AND NOT EXISTS (
                  SELECT 1 FROM purchases p WHERE p.player_id = t.player_id AND p.transaction_id = t.transaction_id)
                """));

        // Whoever was killed before he came to his match has no part in its result.
        bool HasFought(string player, string game)
        {
            var results = told[game].Append(ended.GetValueOrDefault(game, "")).Where(text => text.Length > 0).ToList();
            return results.Count == 0 || results.Exists(text => text.Contains(player, StringComparison.Ordinal));
        }
    }

    /// <summary>
    /// Takes one result away and puts one coin into a wallet, and throws when nobody notices. The database stays as it was.
    /// </summary>
    public static void TestThatFaultsAreSeen(DbConnection database, IReadOnlyDictionary<string, string> ended)
    {
        Test("A lost result", accounts => accounts.Missing, () =>
        {
            // As if the backend had never heard of the match's end.
            var (player, game) = database.ReadAll(RewardedPlayers, row => (row.GetString(0), row.GetString(1)))
                .FirstOrDefault(one => ended.ContainsKey(one.Item2));
            if (game is null) throw new InvalidOperationException("No match came to its end: give it more minutes, or --short.");
            database.Execute("DELETE FROM game_results WHERE game_id = $1", game);
            database.Execute("DELETE FROM transactions WHERE player_id = $1 AND transaction_id = $2", player, game);
            database.Execute($"UPDATE found_games SET state = {(int)FoundGameState.Ready} WHERE game_id = $1", game);
        });
        Test("A coin too many", accounts => accounts.WrongWallets, () =>
        {
            var (id, player) = database.ReadAll(
                "SELECT player_id, player FROM player_snapshots", row => (row.GetString(0), Read(row.GetFieldValue<byte[]>(1))))[0];
            var (kind, amount) = player.Wallet.Money.First();
            var richer = player with { Wallet = new WalletSnapshot([.. player.Wallet.Money.Skip(1), new(kind, amount + 1)]) };
            database.Execute("UPDATE player_snapshots SET player = $2 WHERE player_id = $1", id, Serializer.PlayerToBytes(richer));
        });

        void Test(string fault, Func<Accounts, int> count, Action makeFault)
        {
            var before = count(Read(database, ended));
            database.Execute("BEGIN");
            makeFault();
            var after = count(Read(database, ended));
            database.Execute("ROLLBACK");
            if (after != before + 1) throw new InvalidOperationException($"{fault} was not seen.");
            Console.WriteLine($"{fault} would be seen.");
        }
    }

    /// <summary>Each operation leads from one version of its player to the next, and all money comes and goes by operations.</summary>
    private static (int Gaps, int WrongWallets) CheckHistories(DbConnection database)
    {
        var wallets = database.ReadAll(
            "SELECT player_id, version, player FROM player_snapshots",
            row => (Player: row.GetString(0), Version: row.GetInt32(1), Read(row.GetFieldValue<byte[]>(2)).Wallet))
            .ToDictionary(one => one.Player);
        var versions = database.ReadAll("SELECT player_id, version FROM players", row => (row.GetString(0), row.GetInt32(1)));
        var (gaps, wrong) = (0, 0);
        foreach (var (player, version) in versions)
        {
            var history = database.ReadAll(
                "SELECT version_before, version_after, created_at, events FROM transactions WHERE player_id = $1 ORDER BY version_after",
                row => (Before: row.GetInt32(0), After: row.GetInt32(1), At: row.GetInt64(2), Events: row.GetFieldValue<byte[]>(3)),
                player).Where(one => one.After > one.Before).ToList();
            if (history.Count != version || history.Index().Any(one => one.Item.After != one.Index + 1)) gaps++;
            var (_, stored, wallet) = wallets[player];
            var money = new Dictionary<CurrencyWithSource, int>();
            foreach (var change in history.Where(one => one.After <= stored)
                .SelectMany(one => Serializer.EventsFromBytes(one.Events, new DateTime(one.At, DateTimeKind.Utc))))
            {
                if (change.Event is MoneyReceived got) Add(got.Source, got.Currency, got.Amount);
                else if (change.Event is MoneySpent spent) Add(spent.Source, spent.Currency, -spent.Amount);
            }

            var kinds = money.Keys.Union(wallet.Money.Keys);
            if (kinds.Any(kind => money.GetValueOrDefault(kind) != wallet.Money.GetValueOrDefault(kind))) wrong++;

            void Add(CurrencySource source, Currency currency, int amount)
            {
                var kind = new CurrencyWithSource(source, currency);
                money[kind] = money.GetValueOrDefault(kind) + amount;
            }
        }

        return (gaps, wrong);
    }

    private static PlayerSnapshot Read(byte[] player) => Serializer.PlayerFromBytes(player);
}
