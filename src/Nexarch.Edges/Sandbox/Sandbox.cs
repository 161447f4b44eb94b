/*
 * Sends each operation to the gateway and keeps a local player in step with the answers.
 * Operations that change the player run the same way: EnsurePlayer loads a copy if there is none,
 * the request goes out, and Apply replays the returned transaction on the copy or loads the player
 * anew. Signing in replaces the copy outright, while time, news, catalog and squad calls leave it
 * alone. The shared state is the local player, the catalog storage and the last known server time.
 * No lock is held across a request, so concurrent operations are reconciled by player version when
 * their answers arrive.
 */
using Nexarch.Common;
using Nexarch.Common.Threading;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Game;
using Nexarch.Domain.Model.News;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Squads;
using Nexarch.Gateway.Client;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Nexarch.Infrastructure;
using Nexarch.Protocol;

namespace Nexarch.Sandbox;

/// <summary>
/// A client's side of the backend: the backend carries out every command, and this holds the player's data as they are after it. All
/// operations can be called from any thread and continue on the thread pool; failures are those of the gateway.
/// </summary>
/// <param name="catalogPartsStorage">Null for a client that keeps no catalog between its runs.</param>
/// <param name="http">Null where the catalog comes through the gateway alone.</param>
public sealed class Sandbox(IGatewayApi gatewayApi, ICatalogPartsStorage? catalogPartsStorage = null, IHttpDownloader? http = null)
{
    private readonly IGatewayApi _api = Ensure.NotNull(gatewayApi, nameof(gatewayApi));
    private readonly SandboxCatalogStorage _catalog = new(gatewayApi, catalogPartsStorage, http);
    private readonly LocalPlayer _player = new();
    /// <summary>
    /// Null until the first time request is answered. Threads read and replace it without a lock,
    /// hence volatile.
    /// </summary>
    private volatile ServerTimeFactory? _serverTime;

    public Task<ICatalog> GetCatalogAsync(bool reloadFromServer) => _catalog.Get(reloadFromServer);

    /// <inheritdoc cref="SandboxCatalogStorage.Forget"/>
    public void ForgetCatalog() => _catalog.Forget();

    /// <param name="reloadFromServer">Otherwise the time of the last answer goes on by itself.</param>
    public Task<DateTimeOffset> GetCurrentTimeAsync(bool reloadFromServer) => _serverTime is { } known && !reloadFromServer
        ? Task.FromResult(new DateTimeOffset(known.UtcNow))
        : SandboxContext.Run(nameof(GetCurrentTimeAsync), async context =>
        {
            var answer = await Wait(_api.GetCurrentTimeF(context.GetNextRequestIdForTrack)).ConfigureAwait(false);
            // The result is read from the new factory, so this call and later ones without a
            // reload go by the same clock.
            return new DateTimeOffset((_serverTime = new ServerTimeFactory(answer.UtcDateTime)).UtcNow);
        });

    public Task<IAuthResult> AuthAsync(Factors factors, IReadonlyBundle parameters, ProfileAttributes? profileAttributes) =>
        SandboxContext.Run(nameof(AuthAsync), async context =>
        {
            var answer = _api.AuthF(factors, parameters, profileAttributes, bindDisabled: false, context.GetNextRequestIdForTrack);
            var result = await Wait(answer).ConfigureAwait(false);
            // Only this result carries a player; after another one the copy stays as it was.
            // Replace ignores versions, because those of two different players can't be compared:
            // Update would keep the former player at version 9 over a new one at 3.
            if (result is AuthResult.Authenticated signedIn) _player.Replace(context, signedIn.PlayerVersion, signedIn.PlayerSnapshot);

            return result;
        });

    /// <summary>
    /// Even with a reload the snapshot may be the local one: Update keeps the copy if its version
    /// is equal to or above that of the answer.
    /// </summary>
    public Task<PlayerSnapshotVersioned> GetPlayerAsync(bool reloadFromServer) =>
        SandboxContext.Run(nameof(GetPlayerAsync), async context =>
        {
            await EnsurePlayer(context, reloadFromServer).ConfigureAwait(false);
            return _player.CreateSnapshot();
        });

    /// <param name="transactionId">Null for a new one. A command that is sent again under its old one is carried out once.</param>
    public Task<SandboxCommandExecutionResult> ExecuteAsync(ICommand command, TransactionId? transactionId = null) =>
        SandboxContext.Run(Ensure.NotNull(command, nameof(command)).GetType().Name, async context =>
        {
            // Without a copy there is nothing to replay the events on, and Apply would have to
            // load the whole player after the command.
            await EnsurePlayer(context, false).ConfigureAwait(false);
            var answer = _api.ExecuteF(command, transactionId ?? TransactionId.Generate(), context.GetNextRequestIdForTrack);
            var transaction = await Wait(answer).ConfigureAwait(false);
            await Apply(context, transaction).ConfigureAwait(false);
            // Taken under a lock of its own after Apply, so the player may already include a later
            // transaction that another thread applied in between.
            return new SandboxCommandExecutionResult(transaction, _player.CreateSnapshot());
        });

    public Task<SandboxHandleReceiptResult> HandleReceiptAsync(IReceipt receipt, IReadonlyBundle extraPayload) =>
        SandboxContext.Run("HandleReceipt", async context =>
        {
            Ensure.NotNull(receipt, nameof(receipt));
            await EnsurePlayer(context, false).ConfigureAwait(false);
            var result = await Wait(_api.HandleReceiptF(receipt, extraPayload, context.GetNextRequestIdForTrack)).ConfigureAwait(false);
            // One after another, since each transaction must start at the version the copy has
            // reached. With a copy at 4, going 4 to 5 and then 5 to 6 replays both; 5 to 6 first
            // would look like a gap and load the player. After such a load, those already
            // contained in it are skipped.
            foreach (var purchase in result.Purchases) await Apply(context, purchase.Transaction).ConfigureAwait(false);

            return new SandboxHandleReceiptResult(_player.CreateSnapshot(), result.Purchases);
        });

    public Task<GameResult> GetGameResultForPostCombatAsync(GameId gameId) => SandboxContext.Run(
        nameof(GetGameResultForPostCombatAsync),
        context => GetResult(context, () => _api.GetGameResultForPostCombatF(gameId, context.GetNextRequestIdForTrack)));

    /// <summary>Reports a match that ran on this machine.</summary>
    public Task<GameResult> SaveGameResultAsync(
        GameId gameId, IReadOnlyDictionary<PlayerId, PlayerSnapshot> participants, object statistics) =>
        SandboxContext.Run(
            nameof(SaveGameResultAsync),
            context => GetResult(
                context, () => _api.SaveGameResultF(gameId, participants, statistics, context.GetNextRequestIdForTrack)));

    public Task<IReadOnlyCollection<NewsItem>> GetNews(Locale locale) =>
        SandboxContext.Run(nameof(GetNews), context => _api.GetNews(locale, context.GetNextRequestIdForTrack));

    public Task<SquadSandbox> CreateAndJoinSquadAsync(LobbyId lobbyId, IReadonlyBundle? attributes) => SandboxContext.Run(
        nameof(CreateAndJoinSquadAsync),
        async context =>
        {
            // The id comes from the answer here, whereas a caller who joins or gets a squad
            // already knows it.
            var created = await _api.CreateAndJoinSquadAsync(lobbyId, attributes, context.GetNextRequestIdForTrack).ConfigureAwait(false);
            return new SquadSandbox(_api, created.SquadId, created.Squad);
        });

    public Task<SquadSandbox> JoinSquadAsync(SquadId squadId, LobbyId lobbyId, IReadonlyBundle? attributes) => SandboxContext.Run(
        nameof(JoinSquadAsync),
        async context => new SquadSandbox(
            _api,
            squadId,
            await _api.JoinSquadAsync(squadId, lobbyId, attributes, context.GetNextRequestIdForTrack).ConfigureAwait(false)));

    public Task<SquadSandbox> GetSquadAsync(SquadId squadId) => SandboxContext.Run(
        nameof(GetSquadAsync),
        async context => new SquadSandbox(
            _api, squadId, await _api.GetSquadAsync(squadId, context.GetNextRequestIdForTrack).ConfigureAwait(false)));

    /// <summary>Off the thread that completes the answer: it holds the client's lock.</summary>
    internal static Task<T> Wait<T>(Future<T> answer) => answer.ToTask(Execute.OnSystemThreadPool);

    /// <summary>
    /// The request comes as a function so that it is sent, and takes its request id, only after the
    /// player is loaded.
    /// </summary>
    private async Task<GameResult> GetResult(SandboxContext context, Func<Future<GameResultWithProcessingTransactionResults>> ask)
    {
        await EnsurePlayer(context, false).ConfigureAwait(false);
        var answer = await Wait(ask()).ConfigureAwait(false);
        await Apply(context, answer.Transaction).ConfigureAwait(false);
        return answer.GameResult;
    }

    private async Task Apply(SandboxContext context, Transaction transaction)
    {
        // With the copy at version 7, a transaction that starts at 7 is replayed, one that starts
        // at 5 is taken as already contained, and one that starts at 9 makes TryApply return
        // false. So does a failed replay, which also drops the copy.
        if (!_player.TryApply(context, transaction)) await EnsurePlayer(context, true).ConfigureAwait(false);
    }

    private async Task EnsurePlayer(SandboxContext context, bool reloadFromServer)
    {
        // Two callers may both pass this check and load the player. That does no harm, as Update
        // lets the older answer go.
        if (_player.IsLoaded && !reloadFromServer) return;

        context.Lifecycle.Debug("LoadPlayerDataFromServer");
        var (version, snapshot) = await Wait(_api.GetPlayerF(context.GetNextRequestIdForTrack)).ConfigureAwait(false);
        _player.Update(context, version, snapshot);
    }
}
