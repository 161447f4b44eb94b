using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Infrastructure;
using Nexarch.Sandbox;

namespace Nexarch.Persistence;

/// <summary>One page of a longer list.</summary>
public sealed class Page<T>(int number, int size, IEnumerable<T> items, int totalItemsCount)
{
    public int Number { get; } = number;

    public int Size { get; } = size;

    public IReadOnlyCollection<T> Items { get; } = items.ToList();

    public int TotalItemsCount { get; } = totalItemsCount;
}

/// <summary>Which parts of a player to load.</summary>
public sealed record ProfileDataRequest(bool LoadProfile, bool LoadInventory, bool LoadWallet);

/// <summary>A slice of a player's games, and how many there are in all.</summary>
public sealed record LatestPlayerGamesQueryResult(IReadOnlyList<LatestPlayerGamesQueryResult.Game> Games, int TotalCount)
{
    public sealed record Game(
        GameId Id, PlayerGameResultScoreline Scoreline, IEnumerable<PlayerId> Participants, Option<StoredTransaction> Transaction);
}

/// <summary>A slice of a player's purchases, and how many there are in all.</summary>
public sealed record LatestPlayerPurchasesQueryResult(IReadOnlyList<StoredPurchase> Purchases, int TotalCount);

// What an operator asks of the storage.

public interface IFindPlayerByOrderIdQuery
{
    Option<PlayerId> Execute(string orderId);
}

public interface IFindPlayerByPurchaseIdQuery
{
    Option<PlayerId> Execute(PurchaseId purchaseId);
}

public interface IFindPlayersByAttributesQuery
{
    IReadOnlyCollection<PlayerId> Execute(IReadOnlyCollection<IAttributeFilter> filters, int limit);
}

public interface IFindPlayersByNameQuery
{
    IReadOnlyCollection<PlayerLookupResultEntry> Execute(string namePart, int limit);
}

public interface ILatestPlayerGamesQuery
{
    LatestPlayerGamesQueryResult Execute(IPlayerSession session, int offset, int limit);
}

public interface ILatestPlayerPurchasesQuery
{
    LatestPlayerPurchasesQueryResult Execute(IPlayerSession session, int offset, int limit);
}

/// <summary>The newest come first.</summary>
public interface IUndeliveredPurchasesQuery
{
    IReadOnlyList<UndeliveredPurchase> Execute(int limit);
}

public interface IPlayerTransactionsPageQuery
{
    Page<StoredTransaction> Execute(
        IPlayerSession session, Option<DateTime> fromTime, Option<DateTime> toTime, int pageNumber, int pageSize);
}

public interface IPlayerLastActiveQuery
{
    IReadOnlyCollection<PlayerLookupResultEntry> Execute(int limit);
}

public interface IProtectedPlayersQuery
{
    IReadOnlyCollection<PlayerLookupResultEntry> Execute();
}
