/*
 * Looks up what operators ask to see, and turns it into rows of anonymous objects. OrderBook
 * registers most of these methods as searches. It turns their results into JSON inside its own
 * guard, so a row that fails while it is read still ends in an answer. Paged searches take their
 * page from the order's options, and the rows to skip follow from it. Besides the rows, a player's
 * whole state can be loaded, which Show uses here and OrderBook uses for some of its changes.
 */
using Backend.Players;
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Players;
using Nexarch.Infrastructure;
using Nexarch.Persistence;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;

namespace Backend.Operators;

/// <summary>Finds what operators look for. Each row is an object whose members are its columns.</summary>
internal sealed class Archive(Engine engine, SqlStorage storage)
{
    /// <summary>
    /// The most rows that one page has. The limit also holds for the searches by name, by last
    /// activity and for undelivered purchases, which have no further pages.
    /// </summary>
    private const int PageSize = 50;

    /// <summary>
    /// One object answers many queries. The casts below choose the interface whose Execute is
    /// meant.
    /// </summary>
    private readonly SqlQueries _queries = storage.Queries;

    /// <summary>
    /// Goes through the engine instead of the lookup queries, since callers need the wallet, the
    /// inventory and the devices, which a lookup entry doesn't show here.
    /// </summary>
    public PlayerSnapshot Load(string player) => engine.GetPlayerWithTriggersAvoiding(
        new PlayerState(new PlayerSession(new(player))), OperationSource.AdministrationPanel).Player;

    public IEnumerable<object> FindPlayers(Order order)
    {
        // The same word is tried as a player's id, as an order's number and as a purchase's id,
        // since the operator doesn't say which one he has typed.
        var owners = new[]
        {
            Option.Some(new PlayerId(order.Subject)),
            ((IFindPlayerByOrderIdQuery)_queries).Execute(order.Subject),
            ((IFindPlayerByPurchaseIdQuery)_queries).Execute(new(order.Subject)),
        };
        // Exact hits come before those by name, and DistinctBy keeps the first of each id. With
        // all three hits and a full page of names there are 53 rows at most.
        return owners
            .Select(owner => owner.FlatMap(_queries.FindPlayer))
            .Where(player => player.IsExists)
            .Select(player => player.Value)
            .Concat(((IFindPlayersByNameQuery)_queries).Execute(order.Subject, PageSize))
            .DistinctBy(player => player.Id)
            .Select(Describe);
    }

    public IEnumerable<object> FindLatest() => ((IPlayerLastActiveQuery)_queries).Execute(PageSize).Select(Describe);

    public IEnumerable<object> FindProtected() => ((IProtectedPlayersQuery)_queries).Execute()
        .Select(player => new { Player = player.Id.Value, LastActive = player.LastActionAt.UtcDateTime });

    /// <summary>
    /// Page 0 skips nothing, page 2 skips 2 * 50 = 100 requests. A row stands for a player: it
    /// shows his oldest request, and Waiting counts them.
    /// </summary>
    public IEnumerable<object> FindRequests(Order order) => storage.Requests.FindOldest(PageOf(order) * PageSize, PageSize)
        .Select(his => new
        {
            Player = his.Oldest.PlayerId.Value, Request = his.Oldest.Id, At = his.Oldest.CreatedAt, Waiting = his.Count, his.Oldest.Subject,
            his.Oldest.Text,
        });

    public IEnumerable<object> FindUndelivered() => ((IUndeliveredPurchasesQuery)_queries).Execute(PageSize).Select(purchase => new
    {
        Player = purchase.PlayerId.Value,
        Purchase = purchase.Id.Value,
        Product = purchase.ProductId.Value,
        Order = purchase.OrderId.GetOrElse(""),
        At = purchase.StoredAt,
    });

    public IEnumerable<object> FindPurchases(Order order) => ((ILatestPlayerPurchasesQuery)_queries)
        .Execute(Session(order), PageOf(order) * PageSize, PageSize).Purchases
        .Select(purchase => new
        {
            Purchase = purchase.Id.Value,
            Product = purchase.ProductId.Value,
            Order = purchase.OrderId.GetOrElse(""),
            Granted = TimeOf(purchase.Transaction),
            Refunded = TimeOf(purchase.RefundTransaction),
        });

    public IEnumerable<object> FindMatches(Order order) => ((ILatestPlayerGamesQuery)_queries)
        .Execute(Session(order), PageOf(order) * PageSize, PageSize).Games
        .Select(game => new { Match = game.Id.Value, At = TimeOf(game.Transaction), With = string.Join(' ', game.Participants) });

    /// <summary>
    /// This query is handed the page's number itself, where the other paged ones get the count of
    /// rows to skip.
    /// </summary>
    public IEnumerable<object> FindTransactions(Order order) => ((IPlayerTransactionsPageQuery)_queries)
        .Execute(Session(order), default, default, PageOf(order), PageSize).Items
        .Select(one => new { At = one.CreatedAt, What = one.Description, By = one.Source.ToString(), Changes = one.Events.Count });

    public IEnumerable<object> Show(Order order)
    {
        var player = Load(order.Subject);
        // A deleted account shows when that happened in place of its name and language. The cast
        // gives the conditional a type, which two bare collection expressions don't have.
        List<(string What, object? Value)> lines =
        [
            .. player.ProtectedPersonalDataInfo.TryGetValue(out var deletion)
                ? (IEnumerable<(string, object?)>)[("deleted", deletion.ProtectedAt)]
                : [("name", player.Profile.Name), ("language", player.Profile.Locale.Map(locale => locale.Value).GetOrElse(""))],
            ("registered", player.Profile.RegisteredAt),
            ("devices for messages", player.PushTokenStorage.Tokens.Count),
        ];
        // The wallet can hold one currency under several keys. Parts of 30 and 20 make one line of
        // 50.
        foreach (var money in player.Wallet.Money.GroupBy(money => money.Key.Currency.Name))
            lines.Add(($"money: {money.Key}", money.Sum(part => part.Value)));
        foreach (var item in player.Inventory.Items.GroupBy(item => item.BlueprintId.Value)) lines.Add(($"item: {item.Key}", item.Count()));
        foreach (var (path, value) in player.Profile.Attributes.OrderBy(one => one.Key.Value, StringComparer.Ordinal))
            lines.Add((path.Value, value.ToString()));
        return lines.Select(line => new { line.What, line.Value });
    }

    private static object Describe(PlayerLookupResultEntry player) =>
        new { Player = player.Id.Value, player.Name, LastActive = player.LastActionAt.UtcDateTime };

    private static PlayerSession Session(Order order) => new(new(order.Subject));

    /// <summary>
    /// A missing option counts as page 0. Words, negative numbers and those too large for an int
    /// are refused.
    /// </summary>
    private static int PageOf(Order order) => int.TryParse(order.Options.GetValueOrDefault("page", "0"), out var page) && page >= 0
        ? page
        : throw new InvalidRequestException("--page takes a whole number from 0.");

    /// <summary>
    /// Null where no transaction is stored, so a purchase without a refund has an empty Refunded
    /// column.
    /// </summary>
    private static DateTime? TimeOf(Option<StoredTransaction> transaction) =>
        transaction.TryGetValue(out var stored) ? stored.CreatedAt : null;
}
