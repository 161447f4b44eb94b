using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Domain.Model.Squads;
using Nexarch.Gateways;
using Nexarch.Sandbox;

namespace Nexarch.Gateway.Client.Domain.Model;

/// <summary>How far the search for a match is: one of the three results below.</summary>
public interface IFindGameResult;

/// <summary>Nothing yet; ask again before the time is up.</summary>
public sealed record InProgressResult(TimeSpan TimeTillExpiration) : IFindGameResult;

/// <summary>A game server waits for the player.</summary>
public sealed record ServerGameFoundResult(GameId GameId, HostAndPort GameServer, CatalogVersion CatalogVersion) : IFindGameResult;

/// <summary>The client is to run the match itself.</summary>
/// <param name="Teams">Read anew at each enumeration, players and all.</param>
public sealed record LocalGameFoundResult(GameId Id, CatalogVersion CatalogVersion, IReadonlyBundle Attributes, IEnumerable<Team> Teams)
    : IFindGameResult
{
    public override string ToString() =>
        $"Id={Id},CatalogVersion={CatalogVersion},Attributes={Attributes},Teams={string.Join(",", Teams)}";
}

/// <summary>A new squad, with its creator in it.</summary>
public sealed record CreateSquadResult(SquadId SquadId, SquadSnapshotVersioned Squad);

/// <summary>What happened to a squad since the version that the asker has.</summary>
public sealed record GetSquadEventsResult(int Version, IReadOnlyCollection<ISquadEvent> Events)
{
    public static readonly GetSquadEventsResult Empty = new(-1, []);
}

/// <summary>A part of the catalog that is downloaded from elsewhere.</summary>
public sealed record CatalogPartExternal(CatalogPartId Id, CatalogVersion Version, string Link);

/// <summary>Proof of a payment in a store.</summary>
public interface IReceipt;

/// <summary>The receipt as the store gave it to the game.</summary>
/// <remarks>Not a record, since those print their values, and whoever has the text can claim the purchase.</remarks>
public sealed class EngineJsonReceipt(string json) : IReceipt
{
    public string Json { get; } = json;
}

/// <summary>What a bought product did to the player's data.</summary>
public interface IPurchaseTransaction
{
    ProductId ProductId { get; }

    Transaction Transaction { get; }
}

public sealed record PurchaseTransaction(PurchaseId Id, ProductId ProductId, Transaction Transaction) : IPurchaseTransaction;

/// <summary>The purchases that a receipt granted.</summary>
public sealed class HandleReceiptResult(IEnumerable<IPurchaseTransaction> purchases)
{
    public IReadOnlyList<IPurchaseTransaction> Purchases { get; } = purchases.ToArray();
}
