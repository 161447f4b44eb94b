/*
 * Turns typed calls of a player's client into protobuf requests and the answers back into domain
 * models. An F method describes a request with a single operation set and a function that converts
 * the success part of its answer; the Task methods only wrap their F counterparts. Both go to Ask,
 * which picks the request id and sends through the IGatewayClient, and then to Read, which either
 * converts the answer or throws the error in it. No state is kept from one call to the next, so
 * this class itself demands no order of calls.
 */
using Nexarch.Common;
using Nexarch.Common.Logging;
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
using Nexarch.Gateway.Client.Serialization;
using Nexarch.Gateways;
using Nexarch.Infrastructure;
using Nexarch.Protocol;
using Nexarch.Sandbox;
using static Nexarch.Gateways.Envelopes;
using Proto = Nexarch.Gateway.Protocol;

namespace Nexarch.Gateway.Client;

/// <summary>The typed side of a <see cref="GatewayClient"/>. Answers are read on the thread pool, never under the client's lock.</summary>
public sealed class GatewayApi(IGatewayClient client, IJsonSerializer jsonSerializer) : IGatewayApi
{
    /// <summary>
    /// Handed to the client with every request, whatever the operation; callers have no parameter
    /// to change it.
    /// </summary>
    private static readonly TimeSpan RequestTimeout = TimeSpan.FromSeconds(30);

    private readonly ILog _log = LastingLog.Of<GatewayApi>();

    /// <summary>
    /// Both the answer and the time inside it go through Required before the conversion, because a
    /// message field that was not sent reads as null in protobuf.
    /// </summary>
    public Future<DateTimeOffset> GetCurrentTimeF(Func<RequestId>? nextRequestId = null) => Ask(
        () => new() { GetCurrentTime = new() },
        success => Required(Required(success.GetCurrentTime).CurrentTime).ToDateTimeOffset(),
        nextRequestId);

    public Future<IAuthResult> AuthF(
        Factors factors,
        IReadonlyBundle? parameters,
        ProfileAttributes? profileAttributes,
        bool bindDisabled,
        Func<RequestId>? nextRequestId = null)
    {
        // These two checks run before Ask, so bad factors are thrown straight at the caller and do
        // not arrive through the future.
        Ensure.NotNull(factors, nameof(factors));
        // Passes with no Google factor or with one of them. With both an id token and an OAuth
        // code neither side is true, and no request is sent.
        Ensure.That(factors.GoogleIdToken.IsEmpty || factors.GoogleOAuthCode.IsEmpty, "Only one Google factor can be specified");
        // The factors are used twice: to build the request and, captured by the second lambda, to
        // convert the answer. Null parameters are sent as the empty bundle, while null profile
        // attributes leave their field unset.
        return Ask(
            () => new()
            {
                Auth = new()
                {
                    Factors = factors.ToDto(),
                    BindDisabled = bindDisabled,
                    Parameters = (parameters ?? ReadonlyBundle.Empty).ToDto(),
                    ProfileAttributes = profileAttributes?.ToDto(),
                },
            },
            success => success.Auth.ToModel(factors),
            nextRequestId);
    }

    /// <summary>
    /// Asks without naming a version: the null passed on leaves Version unset in the request.
    /// </summary>
    public Future<IReadOnlyCollection<ICatalogPart>> GetCatalogPartsF(
        IEnumerable<KnownCatalogPart> known, Func<RequestId>? nextRequestId = null) => GetCatalogPartsF(null, known, nextRequestId);

    /// <summary>
    /// The known parts are enumerated while the request is built, once and on the caller's thread,
    /// so an error in that sequence fails the future. ToArray converts the received parts at once
    /// on the thread pool; a lazy sequence would put off conversion errors until the consumer
    /// enumerates it.
    /// </summary>
    public Future<IReadOnlyCollection<ICatalogPart>> GetCatalogPartsF(
        CatalogVersion? version, IEnumerable<KnownCatalogPart> known, Func<RequestId>? nextRequestId = null) =>
        Ask<IReadOnlyCollection<ICatalogPart>>(
            () => new() { GetCatalogParts = new() { Version = version?.ToDto(), Known = { known.Select(part => part.ToDto()) } } },
            success => Required(success.GetCatalogParts).Parts.Select(part => part.ToModel()).ToArray(),
            nextRequestId);

    /// <summary>
    /// Required is needed only at the first use of GetPlayer, since tuple elements are evaluated
    /// from left to right and the second is not reached if the first throws.
    /// </summary>
    public Future<(PlayerDataVersion Version, PlayerSnapshot Snapshot)> GetPlayerF(Func<RequestId>? nextRequestId = null) => Ask(
        () => new() { GetPlayer = new() },
        success => (Required(success.GetPlayer).Version.ToModel(), success.GetPlayer.Snapshot.ToModel()),
        nextRequestId);

    public Future<GameResultWithProcessingTransactionResults> GetGameResultForPostCombatF(
        GameId gameId, Func<RequestId>? nextRequestId = null) =>
        Ask(
            () => new() { GetGameResultForPostCombat = new() { GameId = gameId.ToDto() } },
            success => success.GetGameResultForPostCombat.ToModel(),
            nextRequestId);

    /// <summary>
    /// The statistics travel as JSON beside the short name of their runtime type, without its
    /// namespace: an instance of A.B.Stats is sent as "Stats", and so is one of C.Stats. Renaming
    /// such a class therefore changes what is sent. Null statistics fail the future, because
    /// GetType is called while the request is built.
    /// </summary>
    public Future<GameResultWithProcessingTransactionResults> SaveGameResultF(
        GameId gameId,
        IReadOnlyDictionary<PlayerId, PlayerSnapshot> participants,
        object statistics,
        Func<RequestId>? nextRequestId = null) =>
        Ask(
            () => new()
            {
                SaveGameResult = new()
                {
                    GameId = gameId.ToDto(),
                    StatisticsTypeName = statistics.GetType().Name,
                    StatisticsJson = jsonSerializer.Serialize(statistics),
                    Participants = { participants.Select(participant => participant.ToDto()) },
                },
            },
            success => success.GetGameResultForPostCombat.ToModel(),
            nextRequestId);

    /// <summary>
    /// The transaction id comes from the caller and goes into the request body, apart from the
    /// request id that Ask picks. Sending the command again under the same transaction id thus
    /// still gets a new request id, unless nextRequestId repeats the old one.
    /// </summary>
    public Future<Transaction> ExecuteF(ICommand command, TransactionId transactionId, Func<RequestId>? nextRequestId = null) => Ask(
        () => new() { ExecuteCommand = new() { TransactionId = transactionId.Value, Command = command.ToDto(jsonSerializer) } },
        success => success.ExecuteCommand.ToModel(),
        nextRequestId);

    /// <summary>
    /// Only an EngineJsonReceipt can be sent. The cast sits inside the builder, so another kind of
    /// IReceipt, or null, fails the future and does not throw at the caller. A missing extra
    /// payload is sent as the empty bundle.
    /// </summary>
    public Future<HandleReceiptResult> HandleReceiptF(
        IReceipt receipt, IReadonlyBundle? extraPayload, Func<RequestId>? nextRequestId = null) =>
        Ask(
            () => new()
            {
                HandleReceipt = new()
                {
                    Receipt = new()
                    {
                        EngineJson = ((EngineJsonReceipt)receipt).Json,
                        ExtraPayload = (extraPayload ?? ReadonlyBundle.Empty).ToDto(),
                    },
                },
            },
            success => success.HandleReceipt.ToModel(),
            nextRequestId);

    /// <summary>
    /// Unlike in GetCatalogPartsF, the version is mandatory and is sent as its bare value, without
    /// a list of known parts.
    /// </summary>
    public Future<IReadOnlyCollection<CatalogPartExternal>> GetCatalogUpdatesF(
        CatalogVersion knownVersion, Func<RequestId>? nextRequestId = null) =>
        Ask<IReadOnlyCollection<CatalogPartExternal>>(
            () => new() { GetCatalogUpdates = new() { Version = knownVersion.Value } },
            success => Required(success.GetCatalogUpdates).Parts.Select(part => part.ToModel()).ToArray(),
            nextRequestId);

    public Task<IReadOnlyCollection<NewsItem>> GetNews(Locale? locale, Func<RequestId>? nextRequestId = null) =>
        GetNewsF(locale, nextRequestId).ToTask(Execute.OnSystemThreadPool);

    /// <summary>
    /// A null locale has to be replaced before the assignment, because the generated setter of a
    /// protobuf string field throws on null.
    /// </summary>
    public Future<IReadOnlyCollection<NewsItem>> GetNewsF(Locale? locale, Func<RequestId>? nextRequestId = null) =>
        Ask<IReadOnlyCollection<NewsItem>>(
            () => new() { GetNews = new() { Locale = locale?.Value ?? "" } },
            success => Required(success.GetNews).News.Select(item => item.ToModel()).ToArray(),
            nextRequestId);

    /// <summary>Looks for a match in a lobby. The search ends when nobody asks for a while.</summary>
    public Task<IFindGameResult> FindGameAsync(LobbyId lobbyId, IReadonlyBundle attributes, Func<RequestId>? nextRequestId = null) =>
        FindGameF(lobbyId, attributes, nextRequestId).ToTask(Execute.OnSystemThreadPool);

    /// <summary>
    /// Passes a builder and not a finished request, so that a failing conversion, such as one of
    /// null attributes, happens inside Ask and ends up in the future.
    /// </summary>
    public Future<IFindGameResult> FindGameF(LobbyId lobbyId, IReadonlyBundle attributes, Func<RequestId>? nextRequestId = null) =>
        FindGameF(() => new() { LobbyId = lobbyId.ToDto(), Attributes = attributes.ToDto() }, nextRequestId);

    /// <summary>As by lobby, for a player whose squad has a ticket.</summary>
    public Task<IFindGameResult> FindGameAsync(TicketId ticketId, IReadonlyBundle attributes, Func<RequestId>? nextRequestId = null) =>
        FindGameF(ticketId, attributes, nextRequestId).ToTask(Execute.OnSystemThreadPool);

    /// <summary>
    /// Sets TicketId where the search by lobby sets LobbyId; the two are never set together by this
    /// class.
    /// </summary>
    public Future<IFindGameResult> FindGameF(TicketId ticketId, IReadonlyBundle attributes, Func<RequestId>? nextRequestId = null) =>
        FindGameF(() => new() { TicketId = ticketId.Value, Attributes = attributes.ToDto() }, nextRequestId);

    public Task CancelFindGameAsync(Func<RequestId>? nextRequestId = null) =>
        CancelFindGameF(nextRequestId).ToTask(Execute.OnSystemThreadPool);

    /// <summary>
    /// The content of a success is ignored, but an error answer still fails the future, because
    /// Read looks at the kind of answer before it calls the conversion.
    /// </summary>
    public Future<Unit> CancelFindGameF(Func<RequestId>? nextRequestId = null) =>
        Ask(() => new() { CancelFindGame = new() }, _ => Unit.Instance, nextRequestId);

    public Task<CreateSquadResult> CreateAndJoinSquadAsync(
        LobbyId lobbyId, IReadonlyBundle? attributes, Func<RequestId>? nextRequestId = null) =>
        CreateAndJoinSquadF(lobbyId, attributes, nextRequestId).ToTask(Execute.OnSystemThreadPool);

    /// <summary>
    /// The finished request is an argument of Ask, so it is built before Ask starts: an error in
    /// building it is thrown at the caller. The other squad operations work the same way. In the
    /// answer, Required guards the first use of CreateAndJoinSquad and the later ones rely on it.
    /// </summary>
    public Future<CreateSquadResult> CreateAndJoinSquadF(
        LobbyId lobbyId, IReadonlyBundle? attributes, Func<RequestId>? nextRequestId = null) =>
        Ask(
            new Proto.Request { CreateAndJoinSquad = new() { LobbyId = lobbyId.Value, Attributes = UnlessEmpty(attributes) } },
            success => new CreateSquadResult(
                SquadId.ValueOf(Required(success.CreateAndJoinSquad).SquadId),
                ToModelConversions.ToSquad(success.CreateAndJoinSquad.SquadSnapshotVersion, success.CreateAndJoinSquad.SquadSnapshot)),
            nextRequestId);

    public Task<SquadSnapshotVersioned> JoinSquadAsync(
        SquadId squadId, LobbyId lobbyId, IReadonlyBundle? attributes, Func<RequestId>? nextRequestId = null) =>
        JoinSquadF(squadId, lobbyId, attributes, nextRequestId).ToTask(Execute.OnSystemThreadPool);

    /// <summary>
    /// The lobby is sent along with the squad id, and a mismatch has a domain exception of its own
    /// among the registered error codes.
    /// </summary>
    public Future<SquadSnapshotVersioned> JoinSquadF(
        SquadId squadId, LobbyId lobbyId, IReadonlyBundle? attributes, Func<RequestId>? nextRequestId = null) =>
        Ask(
            new Proto.Request
            {
                JoinSquad = new() { SquadId = squadId.Value, LobbyId = lobbyId.Value, Attributes = UnlessEmpty(attributes) },
            },
            success => ToModelConversions.ToSquad(Required(success.JoinSquad).SquadSnapshotVersion, success.JoinSquad.SquadSnapshot),
            nextRequestId);

    public Task<SquadSnapshotVersioned> GetSquadAsync(SquadId squadId, Func<RequestId>? nextRequestId = null) =>
        GetSquadF(squadId, nextRequestId).ToTask(Execute.OnSystemThreadPool);

    public Future<SquadSnapshotVersioned> GetSquadF(SquadId squadId, Func<RequestId>? nextRequestId = null) => Ask(
        new Proto.Request { GetSquad = new() { SquadId = squadId.Value } },
        success => ToModelConversions.ToSquad(Required(success.GetSquad).SquadSnapshotVersion, success.GetSquad.SquadSnapshot),
        nextRequestId);

    public Task LeaveSquadAsync(SquadId squadId, Func<RequestId>? nextRequestId = null) =>
        LeaveSquadF(squadId, nextRequestId).ToTask(Execute.OnSystemThreadPool);

    public Future<Unit> LeaveSquadF(SquadId squadId, Func<RequestId>? nextRequestId = null) =>
        Ask(new Proto.Request { LeaveSquad = new() { SquadId = squadId.Value } }, _ => Unit.Instance, nextRequestId);

    public Task<TicketId> CreateSquadMatchmakingTicketAsync(SquadId squadId, Func<RequestId>? nextRequestId = null) =>
        CreateSquadMatchmakingTicketF(squadId, nextRequestId).ToTask(Execute.OnSystemThreadPool);

    public Future<TicketId> CreateSquadMatchmakingTicketF(SquadId squadId, Func<RequestId>? nextRequestId = null) => Ask(
        new Proto.Request { CreateSquadMatchmakingTicket = new() { SquadId = squadId.Value } },
        success => new TicketId(Required(success.CreateSquadMatchmakingTicket).TicketId),
        nextRequestId);

    public Task<GetSquadEventsResult> GetSquadEventsAsync(
        SquadId squadId, int clientSideSquadVersion, Func<RequestId>? nextRequestId = null) =>
        GetSquadEventsF(squadId, clientSideSquadVersion, nextRequestId).ToTask(Execute.OnSystemThreadPool);

    /// <summary>
    /// The version is sent as given, with no range check here; it tells the backend which events
    /// the caller already has.
    /// </summary>
    public Future<GetSquadEventsResult> GetSquadEventsF(
        SquadId squadId, int clientSideSquadVersion, Func<RequestId>? nextRequestId = null) =>
        Ask(
            new Proto.Request { GetSquadEvents = new() { SquadId = squadId.Value, ClientSideSquadVersion = clientSideSquadVersion } },
            success => success.GetSquadEvents.ToModel(),
            nextRequestId);

    /// <summary>
    /// Null leaves the field unset, which spares the request an empty message. The test is by
    /// reference, so only the shared ReadonlyBundle.Empty counts as empty; another bundle without
    /// entries is still converted and sent.
    /// </summary>
    private static Proto.Bundle? UnlessEmpty(IReadonlyBundle? attributes) =>
        attributes is null || ReferenceEquals(attributes, ReadonlyBundle.Empty) ? null : attributes.ToDto();

    /// <summary>
    /// The common end of both searches. The inner builder is called from within the outer one, and
    /// so under the try of Ask.
    /// </summary>
    private Future<IFindGameResult> FindGameF(Func<Proto.FindGameRequest> build, Func<RequestId>? nextRequestId) =>
        Ask(() => new() { FindGame = build() }, success => success.FindGame.ToModel(), nextRequestId);

    /// <summary>A request that can't be built fails its future, as one that fails later does.</summary>
    private Future<T> Ask<T>(Func<Proto.Request> build, Func<Proto.Response.Types.Success, T> convert, Func<RequestId>? nextRequestId)
    {
        // Covers the building of the request and also a nextRequestId that throws, since the inner
        // Ask calls it outside its own try.
        try
        {
            return Ask(build(), convert, nextRequestId);
        }
        catch (Exception error)
        {
            return Future.Fail<T>(error);
        }
    }

    private Future<T> Ask<T>(Proto.Request request, Func<Proto.Response.Types.Success, T> convert, Func<RequestId>? nextRequestId)
    {
        // Chosen before the try, so that the log entry in the catch can name it. The function is
        // called once per request, and the same id goes to the client and to Read.
        var requestId = nextRequestId is null ? RequestId.Generate() : nextRequestId();
        try
        {
            // The catch below is for errors thrown while the request is handed over. Read runs
            // later on the thread pool, so an error answer or a failed conversion is not logged
            // there.
            return client.HandleF(requestId, request, RequestTimeout)
                .MapR(Execute.OnSystemThreadPool, response => Read(requestId, response, convert));
        }
        catch (Exception error)
        {
            _log.Error($"Error in DoRequest<T> (request_id={requestId}){Environment.NewLine}{error}");
            return Future.Fail<T>(error);
        }
    }

    private T Read<T>(RequestId requestId, Proto.Response response, Func<Proto.Response.Types.Success, T> convert)
    {
        // The kind of answer is decided here alone, so conversions can count on a success and need
        // not look for errors.
        switch (response.ValueCase)
        {
            case Proto.Response.ValueOneofCase.Success:
                // The level is tested first to avoid formatting the text when debug logging is
                // off.
                if (_log.IsDebugEnabled) _log.Debug($"Apply transform for success result (request_id={requestId})");

                return convert(response.Success);
            case Proto.Response.ValueOneofCase.Error:
                if (_log.IsDebugEnabled) _log.Debug($"Report error for failed result (request_id={requestId})");

                // Thrown and not returned, as the mapping started in Ask has only T as its result.
                // ToException chooses between a domain exception and a general one.
                throw response.Error.ToException();
            default:
                // Also reached by an answer with neither success nor error set, such as the empty
                // Response that GatewayClient puts in for a missing one.
                throw new ArgumentException($"Unsupported response (response={response})");
        }
    }
}
