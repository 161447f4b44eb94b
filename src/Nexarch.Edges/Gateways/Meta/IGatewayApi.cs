using Nexarch.Common.Threading;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Game;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.News;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Squads;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Nexarch.Gateways;
using Nexarch.Infrastructure;
using Nexarch.Protocol;
using Nexarch.Sandbox;

namespace Nexarch.Gateway.Client;

/// <summary>
/// What a player's client asks of the backend. Each operation is one request, under an id of <c>nextRequestId</c> or a new one.
/// </summary>
public interface IGatewayApi
{
    Future<DateTimeOffset> GetCurrentTimeF(Func<RequestId>? nextRequestId = null);

    /// <summary>Signs in; until then the backend gives out nothing but the catalog.</summary>
    Future<IAuthResult> AuthF(
        Factors factors,
        IReadonlyBundle? parameters,
        ProfileAttributes? profileAttributes,
        bool bindDisabled,
        Func<RequestId>? nextRequestId = null);

    /// <summary>Parts that are new, changed or deleted since the known ones.</summary>
    Future<IReadOnlyCollection<ICatalogPart>> GetCatalogPartsF(IEnumerable<KnownCatalogPart> known, Func<RequestId>? nextRequestId = null);

    Future<(PlayerDataVersion Version, PlayerSnapshot Snapshot)> GetPlayerF(Func<RequestId>? nextRequestId = null);

    Future<GameResultWithProcessingTransactionResults> GetGameResultForPostCombatF(
        GameId gameId, Func<RequestId>? nextRequestId = null);

    /// <summary>Reports a match that the client ran itself.</summary>
    Future<GameResultWithProcessingTransactionResults> SaveGameResultF(
        GameId gameId,
        IReadOnlyDictionary<PlayerId, PlayerSnapshot> participants,
        object statistics,
        Func<RequestId>? nextRequestId = null);

    Future<Transaction> ExecuteF(ICommand command, TransactionId transactionId, Func<RequestId>? nextRequestId = null);

    Future<HandleReceiptResult> HandleReceiptF(IReceipt receipt, IReadonlyBundle? extraPayload, Func<RequestId>? nextRequestId = null);

    /// <summary>Parts newer than the known version that can be downloaded elsewhere.</summary>
    Future<IReadOnlyCollection<CatalogPartExternal>> GetCatalogUpdatesF(
        CatalogVersion knownVersion, Func<RequestId>? nextRequestId = null);

    Task<IReadOnlyCollection<NewsItem>> GetNews(Locale? locale, Func<RequestId>? nextRequestId = null);

    Task<CreateSquadResult> CreateAndJoinSquadAsync(
        LobbyId lobbyId, IReadonlyBundle? attributes, Func<RequestId>? nextRequestId = null);

    Task<SquadSnapshotVersioned> JoinSquadAsync(
        SquadId squadId, LobbyId lobbyId, IReadonlyBundle? attributes, Func<RequestId>? nextRequestId = null);

    Task<SquadSnapshotVersioned> GetSquadAsync(SquadId squadId, Func<RequestId>? nextRequestId = null);

    Task LeaveSquadAsync(SquadId squadId, Func<RequestId>? nextRequestId = null);

    /// <summary>With the ticket the whole squad looks for a match.</summary>
    Task<TicketId> CreateSquadMatchmakingTicketAsync(SquadId squadId, Func<RequestId>? nextRequestId = null);

    Task<GetSquadEventsResult> GetSquadEventsAsync(
        SquadId squadId, int clientSideSquadVersion, Func<RequestId>? nextRequestId = null);
}
