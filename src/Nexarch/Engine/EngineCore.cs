/*
 * Runs operations on a player inside units of work, and holds the settings and handler registries
 * that those units use. Execute brackets a run between BeginOperation and EndOperation, UnitOfWork
 * builds the function that opens a unit on the latest catalog, and DoWith opens it, runs the
 * operation, registers its analytics and logs how it went. DoWith saves nothing by itself: an
 * operation that changes data has to call Save or SaveTransaction before it returns. When an
 * operation throws, the loaded player is detached and the exception goes on to the caller.
 */
using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Domain.PersonalData;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Analytics;
using Nexarch.Infrastructure.Events;
using Nexarch.Persistence;

namespace Nexarch.Sandbox;

/// <summary>What all operations of the engine share: its settings, and the steps that they are made of.</summary>
internal sealed partial class EngineCore(
    IUnitOfWorkFactory uowFactory,
    IPlayerDataRepository playerDataRepository,
    IPlayerGameResultsRepository playerGameResultsRepository,
    ICatalogRepository catalogRepository,
    IAnalyticsService analyticsService)
{
    private static readonly ILog Log = LastingLog.Of<EngineCore>();

    private readonly IUnitOfWorkFactory _uowFactory = Ensure.NotNull(uowFactory, nameof(uowFactory));
    private readonly ICatalogRepository _catalogRepository = Ensure.NotNull(catalogRepository, nameof(catalogRepository));

    public IPlayerDataRepository PlayerDataRepository { get; } = Ensure.NotNull(playerDataRepository, nameof(playerDataRepository));

    public IPlayerGameResultsRepository PlayerGameResultsRepository { get; } =
        Ensure.NotNull(playerGameResultsRepository, nameof(playerGameResultsRepository));

    public IAnalyticsService AnalyticsService { get; } = Ensure.NotNull(analyticsService, nameof(analyticsService));

    public Handlers Handlers { get; } = new();

    /// <summary>Attributes that a storage may keep an index of, and for how long an entry is worth keeping.</summary>
    public Dictionary<BundlePath, TimeSpan> IndexedAttributes { get; } = [];

    // Hooks are made anew for every use.

    public List<Func<IAfterItemAddedToInventoryHook>> ItemAddedHooks { get; } = [];

    public List<Func<ICustomThingAddsToInventoryHook>> CustomThingHooks { get; } = [];

    public List<Func<IBeforeCommandExecuteHook>> BeforeCommandHooks { get; } = [];

    public List<Func<IAfterCommandExecuteHook>> AfterCommandHooks { get; } = [];

    public ModelBindersCollection ModelBinders { get; } = new();

    public IPersonalDataProvider? PersonalDataProvider { get; set; }

    /// <summary>What takes longer is logged step by step.</summary>
    public TimeSpan SlowOperation { get; set; } = TimeSpan.FromMilliseconds(100);

    /// <summary>
    /// Read each time a unit of work is opened, so a new value counts from the next operation on.
    /// </summary>
    public IComparer<CurrencySource> CurrencySourceWithdrawPriority { get; set; } = CurrencySourcePriority.Default;

    public Func<PlayerId, bool>? DetermineBot { get; set; }

    public Func<IMatchmakingInfoProvider>? MatchmakingInfoProvider { get; set; }

    /// <summary>
    /// As long as DetermineBot is not set, everybody counts as a person.
    /// </summary>
    public bool IsBot(PlayerId playerId) => DetermineBot?.Invoke(playerId) ?? false;

    /// <summary>
    /// The unit is opened inside DoWith, so EndOperation is reached even when opening it fails.
    /// </summary>
    public T Execute<T>(PlayerState playerState, OperationSource source, string description, Func<IUnitOfWork, T> operation)
    {
        playerState.BeginOperation();
        try
        {
            return DoWith(UnitOfWork(playerState, source, description), operation);
        }
        finally
        {
            playerState.EndOperation();
        }
    }

    /// <summary>
    /// Nothing is read until the returned function is called. DoWith calls it within its try block,
    /// so a catalog that can't be loaded is logged there as a failure to create the unit.
    /// </summary>
    public Func<IUnitOfWork> UnitOfWork(PlayerState playerState, OperationSource source, string description) => () =>
    {
        var catalog = _catalogRepository.GetLatest();
        // A player loaded under another catalog version is dropped before the unit is created, and
        // the new version is remembered so that the next operation on the same catalog keeps the
        // player in memory.
        if (!playerState.LastUsedCatalog.Match(catalog.Version))
        {
            playerState.DetachPlayer();
            playerState.LastUsedCatalog = Option.Some(catalog.Version);
        }

        return _uowFactory.Create(
            playerState,
            IsBot(playerState.PlayerId),
            source,
            description,
            catalog,
            Handlers.KnownTaskIds,
            CurrencySourceWithdrawPriority);
    };

    /// <summary>
    /// Runs one operation. If it fails, what it did to the player in memory is forgotten, and the next one loads them again.
    /// </summary>
    public T DoWith<T>(Func<IUnitOfWork> open, Func<IUnitOfWork, T> operation)
    {
        // Stays null until the unit is open, which is how the handlers below tell a failed opening
        // from a failed operation.
        IUnitOfWork? unit = null;
        try
        {
            unit = open();
            unit.Lifecycle.Begin();
            var result = operation(unit);
            // Has to follow the operation, whose events it reads, and precede the registration
            // below, because it may add an action of its own.
            TrackWalletChange(unit);
            unit.Lifecycle.SendAnalytics();
            // Reached only when the operation returned, so the actions of a failed one are not
            // registered.
            if (unit.Analytics.RegisteredActions is { Count: > 0 } actions) AnalyticsService.RegisterActions(actions);

            unit.Lifecycle.End();
            DumpUnitOfWorkLifecycle(unit, default);
            return result;
        }
        catch (Exception error)
        {
            // Without a unit there is neither a player state to detach nor a lifecycle to print.
            if (unit is null)
            {
                Log.Error("Failed creating unit of work", error);
                throw;
            }

            unit.PlayerState.DetachPlayer();
            // Comes before the dump, which asks Refusal about the same error to choose the log
            // level.
            Refusal.Judge(error);
            DumpUnitOfWorkLifecycle(unit, Option.Some(error));
            throw;
        }
        finally
        {
            unit?.PlayerState.DetachOperationContext();
        }
    }

    public ISaveDataResult Save(IUnitOfWork unit, IDataToSave data)
    {
        unit.Lifecycle.SavePlayerData();
        var result = PlayerDataRepository.Save(unit, data);
        // The version in memory follows the stored one only when the save raised it; after any
        // other result it stays as it was.
        if (result is PlayerDataVersionIncreased increased) unit.PlayerState.UpdatePlayerVersion(increased.NewVersion);

        return result;
    }

    /// <summary>Stores everything that the operation recorded as one transaction.</summary>
    public Transaction SaveTransaction(
        IUnitOfWork unit,
        PlayerDataVersion before,
        Func<IReadOnlyCollection<EventEnvelope>, IReadonlyBundle, IDataToSave> createData)
    {
        var events = unit.RegisteredEvents;
        var attributes = unit.TransactionAttributes.ToReadonly();
        // A save that raises no version gives a transaction that ends where it began: from version
        // 7 it is 7 to 8 after an increase, and 7 to 7 otherwise.
        var after = Save(unit, createData(events, attributes)) is PlayerDataVersionIncreased increased ? increased.NewVersion : before;
        return new Transaction(before, after, unit.CreatedAt, events, attributes);
    }

    public Option<StoredPlayerGameResult> LoadPlayerGameResult(IUnitOfWork unit, GameId gameId)
    {
        unit.Lifecycle.LoadPlayerGameResult();
        return PlayerGameResultsRepository.LoadPlayerGameResult(unit, gameId);
    }

    /// <summary>Analytics keeps the player's latest balances of the currencies that the operation moved.</summary>
    private static void TrackWalletChange(IUnitOfWork unit)
    {
        if (unit.IsBot) return;

        // A set, because one currency may move several times: 50 received and 20 spent of the same
        // one are reported once, with the balance after both.
        var changed = new HashSet<Currency>();
        foreach (var envelope in unit.RegisteredEvents)
        {
            if (envelope.Event is MoneyReceived received) changed.Add(received.Currency);
            else if (envelope.Event is MoneySpent spent) changed.Add(spent.Currency);
        }

        // Attached at the first tracked currency and shared by the rest, so an operation that
        // moved none of them adds no action.
        IAnalyticsAction? action = null;
        foreach (var currency in changed)
        {
            if (currency.IsContextTracked(unit.Catalog, out var tracked))
            {
                // The balance is taken from the player as the operation left them, not summed up
                // from the events.
                var wallet = unit.PlayerState.LoadedPlayer.Wallet;
                action ??= unit.Analytics.AttachProperties();
                // A currency tracked as "gold" sets gold_context to the whole amount and
                // gold_paid_context to the part from the paid source.
                action.Properties
                    .Set($"{tracked.Name}_context", wallet.GetAmountOf(currency))
                    .Set($"{tracked.Name}_paid_context", wallet.GetAmountOf(CurrencySource.Paid, currency));
            }
        }
    }

    /// <summary>
    /// The first case that fits decides: a refusal is logged as information with its message only,
    /// another error with the whole lifecycle, then a slow success as a warning. With the default
    /// limit a success of 150 ms warns, while one of exactly 100 ms goes to the debug log, if that
    /// is enabled.
    /// </summary>
    private void DumpUnitOfWorkLifecycle(IUnitOfWork unit, Option<Exception> error)
    {
        if (error.TryGetValue(out var reason) && Refusal.Is(reason))
            Log.Info($"{unit.OperationDescription} Refused (player_id={unit.PlayerId}): {LogQuote.Of(reason.Message)}");
        else if (reason is not null) Log.Error(unit.Lifecycle.ToString()!, reason);
        else if (unit.Lifecycle.ElapsedTime > SlowOperation) Log.Warn($"Unit of work was to long.{Environment.NewLine}{unit.Lifecycle}");
        else if (Log.IsDebugEnabled) Log.Debug(unit.Lifecycle.ToString()!);
    }
}
