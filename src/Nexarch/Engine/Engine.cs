using System.Reflection;
using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Domain.PersonalData;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Analytics;
using Nexarch.Infrastructure.PushNotification;
using Nexarch.Persistence;
using Nexarch.Protocol;

namespace Nexarch.Sandbox;

/// <summary>
/// The backend's way to a player's data: every command, purchase, task and question about one player is an operation here. Set it up
/// with the game's handlers first; after that, operations of different players may run at the same time, those of one player one after
/// the other. A change is stored as one transaction, and asking again with the same transaction id gives the stored one.
/// </summary>
public sealed partial class Engine
{
    /// <summary>The job that runs the migrations of players who do not come by themselves.</summary>
    public const string MigrationJobHandlerId = "nexarch-migration-job-handler";

    private static readonly ILog Log = LastingLog.Of<Engine>();

    private readonly IPlayerPurchaseRepository _playerPurchaseRepository;
    private readonly IPushNotificationService _pushNotificationService;
    private readonly EngineCore _core;
    private readonly FinishedGameHandler _finishedGameHandler;
    private readonly bool _isTestEnvironment;

    public Engine(
        IUnitOfWorkFactory uowFactory,
        IPlayerDataRepository playerDataRepository,
        IPlayerGameResultsRepository playerGameResultsRepository,
        IPlayerPurchaseRepository playerPurchaseRepository,
        ICatalogRepository catalogRepository,
        IAnalyticsService analyticsService,
        IPushNotificationService pushNotificationService,
        bool isTestEnvironment)
    {
        _playerPurchaseRepository = Ensure.NotNull(playerPurchaseRepository, nameof(playerPurchaseRepository));
        _pushNotificationService = pushNotificationService;
        _core = new EngineCore(
            uowFactory,
            playerDataRepository,
            playerGameResultsRepository,
            catalogRepository,
            analyticsService);
        AddHandlers(handlers => handlers
            .RegisterCommandHandler<AddCurrencyCommandHandler, AddCurrencyCommand>()
            .RegisterCommandHandler<AddManyCurrenciesCommandHandler, AddManyCurrenciesCommand>()
            .RegisterCommandHandler<TrackMatchedGameHandler, TrackMatchedGameCommand>()
            .RegisterCommandHandler<AskOperatorsCommandHandler, AskOperatorsCommand>()
            .RegisterCommandHandler<AnswerRequestCommandHandler, AnswerRequestCommand>()
            .RegisterPlayerNameGenerator<DefaultPlayerNameGenerator>());
        _finishedGameHandler = new FinishedGameHandler(_core);
        _isTestEnvironment = isTestEnvironment;
    }

    public IReadOnlyCollection<Type> RegisteredCommands => [.. _core.Handlers.CommandHandlers.Keys];

    public IReadOnlyCollection<JobHandlerId> RegisteredJobs => [new(MigrationJobHandlerId), .. _core.Handlers.JobHandlers.Keys];

    public IReadOnlyDictionary<string, Type> RegisteredGameStatistics => _core.Handlers.GameStatisticsTypes;

    public Option<Type> FindFinishedGameStatisticsTypeByName(string name) => _core.Handlers.FindFinishedGameStatisticsTypeByName(name);

    /// <summary>
    /// Throws when a class of the game was meant to be a handler and can't be one. A backend calls it before anybody comes.
    /// </summary>
    public void CheckHandlers()
    {
        if (_core.Handlers.Mistakes is { Count: > 0 } mistakes)
            throw new NexarchException($"Some handlers can't work:{Environment.NewLine}{string.Join(Environment.NewLine, mistakes)}");
    }

    public bool IsBot(PlayerId playerId) => _core.IsBot(playerId);

    /// <summary>Adds all handlers of the assembly that the type belongs to.</summary>
    public Engine AddHandlersFrom<T>() => AddHandlersFrom(typeof(T).Assembly);

    public Engine AddHandlersFrom(Assembly module)
    {
        _core.Handlers.AddFrom(HandlersLoader.LoadFrom(module, _core.ModelBinders));
        return this;
    }

    public Engine AddHandlers(Action<HandlersConfig> configure)
    {
        var handlers = new Handlers();
        configure(new HandlersConfig(_core.ModelBinders, handlers));
        _core.Handlers.AddFrom(handlers);
        return this;
    }

    /// <summary>Handlers that take the model in their constructor must be added after it.</summary>
    public Engine AddModelBinder<T>(Func<ModelBindingContext, T> bind)
        where T : notnull
    {
        _core.ModelBinders.Bind(bind);
        return this;
    }

    public Engine AddIndexedAttribute(BundlePath path, TimeSpan ttl)
    {
        Ensure.NotNull(path, "attr");
        Ensure.That(
            !_core.IndexedAttributes.ContainsKey(path), nameof(path), $"The attribute '{path}' has already been marked as indexed.");
        Ensure.That(ttl >= TimeSpan.Zero, nameof(ttl), "TTL of indexed attribute must be positive value");
        _core.IndexedAttributes.Add(path, ttl);
        return this;
    }

    public Engine AddHook(Func<IAfterItemAddedToInventoryHook> hook) => AddHook(_core.ItemAddedHooks, hook);

    public Engine AddHook(Func<ICustomThingAddsToInventoryHook> hook) => AddHook(_core.CustomThingHooks, hook);

    public Engine AddHook(Func<IBeforeCommandExecuteHook> hook) => AddHook(_core.BeforeCommandHooks, hook);

    public Engine AddHook(Func<IAfterCommandExecuteHook> hook) => AddHook(_core.AfterCommandHooks, hook);

    /// <summary>
    /// Leaves hooks out while they would do nothing. They must depend on nothing but the player, the catalog and the time, and ask for the
    /// time as <see cref="ObservedTime"/> has it.
    /// </summary>
    public Engine LetHooksRest()
    {
        _core.HooksCanRest = true;
        return this;
    }

    /// <summary>Operations that take longer are logged step by step; without this, those above 100 ms.</summary>
    public Engine SetSlowOperation(TimeSpan limit)
    {
        _core.SlowOperation = limit;
        return this;
    }

    public Engine SetPersonalDataProvider(IPersonalDataProvider personalDataProvider)
    {
        _core.PersonalDataProvider = Ensure.NotNull(personalDataProvider, nameof(personalDataProvider));
        return this;
    }

    public Engine SetDetermineBotStrategy(Func<PlayerId, bool>? strategy)
    {
        _core.DetermineBot = strategy;
        return this;
    }

    public Engine SetCurrencySourcePriority(IComparer<CurrencySource> comparer)
    {
        _core.CurrencySourceWithdrawPriority = comparer;
        return this;
    }

    public Engine SetMatchmakingInfoProvider(Func<IMatchmakingInfoProvider> factory)
    {
        _core.MatchmakingInfoProvider = factory;
        return this;
    }

    /// <summary>Signs a player in, who is created if they are new. Every sign-in needs a transaction id of its own.</summary>
    public GetPlayerResult GetOrCreatePlayer(
        PlayerState playerState,
        OperationSource source,
        RequestId requestId,
        TransactionId transactionId,
        IReadonlyBundle parameters,
        ProfileAttributes profileAttributes,
        bool isAuthServiceRequest) => _core.Execute(
            playerState,
            source,
            "Get or create new player.",
            unit => GetOrCreateInternal(unit, transactionId, parameters, profileAttributes, isAuthServiceRequest));

    /// <summary>Reads a player without bringing them up to date, which nobody may do on behalf of the player.</summary>
    public GetPlayerResult GetPlayerWithTriggersAvoiding(PlayerState playerState, OperationSource source)
    {
        Ensure.That(
            source is OperationSource.Matchmaking or OperationSource.AdministrationPanel,
            "GetPlayerWithTriggersAvoiding method can be executed only from administration panel or mm service.");
        return _core.Execute(playerState, source, "Get player without triggers", GetPlayerWithTriggersAvoidingInternal);
    }

    public Transaction Handle(
        PlayerState playerState, OperationSource source, RequestId requestId, TransactionId transactionId, ICommand command)
    {
        if (source != OperationSource.AdministrationPanel
            && (command is IAdminPanelCommand || (command is ICheatCommand && !_isTestEnvironment)))
        {
            throw new NexarchException("Command execution was restricted.");
        }

        Ensure.NotNull(command, nameof(command));
        var description = _core.Handlers.GetCommandHandlerDescription(command.GetType());
        return _core.Execute(
            playerState,
            source,
            $"Execute {command.GetType().Name}.",
            unit => HandleInternal(unit, transactionId, description, command));
    }

    /// <summary>Grants a purchase that was verified. The same purchase may come again: it is granted once.</summary>
    public Transaction HandlePurchase(
        PlayerState playerState, OperationSource source, RequestId requestId, IPurchase purchase, IReadonlyBundle extraPayload)
    {
        var handler = _core.Handlers.PurchaseHandler.GetOrThrow(() => new NexarchException("Purchase handler is not configured."));
        return _core.Execute(
            playerState,
            source,
            $"Handle purchase {purchase.ProductId}",
            unit => HandlePurchaseInternal(unit, handler, purchase, extraPayload));
    }

    public Transaction HandleRefund(PlayerState playerState, OperationSource source, PurchaseId purchaseId, DateTime refundDate)
    {
        var handler = _core.Handlers.RefundHandler.GetOrThrow(() => new NexarchException("Refund handler is not configured."));
        return _core.Execute(
            playerState, source, $"Handle refund {purchaseId}", unit => HandleRefundInternal(unit, handler, purchaseId, refundDate));
    }

    public Transaction HandleResetName(PlayerState playerState, OperationSource source)
    {
        var generator = _core.Handlers.PlayerNameGenerator
            ?? throw new NexarchException("Player name generator is not configured.");
        return _core.Execute(playerState, source, "Reset name", unit => HandleResetNameInternal(unit, generator));
    }

    public Transaction Execute(
        PlayerState playerState,
        OperationSource source,
        RequestId requestId,
        TransactionId transactionId,
        Action<ICatalog, ExecutionScope, PlayerScope> action) =>
        _core.Execute(playerState, source, "Execute custom action.", unit => ExecuteInternal(unit, transactionId, action));

    public Transaction ExecuteBackgroundTask(PlayerState playerState, OperationSource source, TransactionId transactionId, TaskId taskId) =>
        _core.Execute(
            playerState, source, "Execute background task.", unit => ExecuteBackgroundTaskInternal(unit, transactionId, taskId));

    public Transaction ExecuteJobHandler(
        PlayerState playerState, JobId jobId, JobHandlerId handlerId, Option<JobParameter> parameter) =>
        _core.Execute(
            playerState,
            OperationSource.Job,
            "Execute job handler.",
            unit => ExecuteJobHandlerInternal(unit, jobId, handlerId, parameter));

    /// <summary>Notes a device that the player may be reached at. Whoever signs in brings his along anyway.</summary>
    public Transaction RegisterPushToken(
        PlayerState playerState, OperationSource source, TransactionId transactionId, PushTokenId pushTokenId) =>
        _core.Execute(
            playerState, source, "Register push token.", unit => RegisterPushTokenInternal(unit, transactionId, pushTokenId));

    /// <summary>Sends a push message of the catalog to all devices of the player.</summary>
    public void SendPushNotification(
        PlayerState playerState,
        OperationSource source,
        PushNotificationDescriptionId descriptionId,
        IReadOnlyDictionary<string, string> payload) =>
        _core.Execute(
            playerState, source, "Send push notification.", unit => SendPushNotificationInternal(unit, descriptionId, payload));

    public IReadOnlyCollection<Transaction> FindTransactions(
        PlayerState playerState, OperationSource source, PlayerDataVersion from, PlayerDataVersion to) =>
        _core.Execute(
            playerState, source, "Find transactions", unit => _core.PlayerDataRepository.FindTransactions(unit, from, to));

    /// <summary>Counts one more match that the player was found for, and returns how many there are.</summary>
    public int TrackMatchedGame(PlayerState playerState) =>
        _core.Execute(playerState, OperationSource.Matchmaking, "Track matched game", TrackMatchedGameInternal);

    public MatchmakingInfo GetMatchmakingInfo(PlayerState playerState) =>
        _core.Execute(playerState, OperationSource.Matchmaking, "Get MM info", GetMatchmakingInfoInternal);

    /// <summary>The news in the given language, or else in the player's.</summary>
    public IReadOnlyCollection<Domain.Model.News.NewsItem> GetNews(PlayerState playerState, Option<Locale> locale) =>
        _core.Execute(playerState, OperationSource.ClientApi, "Get news list", unit => GetNewsInternal(unit, locale));

    /// <summary>Replaces the player's personal data by hashes, for good.</summary>
    public void ProtectPersonalData(PlayerState playerState) =>
        _core.Execute(playerState, OperationSource.AdministrationPanel, "Protect personal data", ProtectPersonalDataInternal);

    /// <summary>Gives the player everything that another one has; only the name stays.</summary>
    public void ReplacePlayer(PlayerState playerState, PlayerSnapshot newPlayer) => _core.Execute(
        playerState, OperationSource.AdministrationPanel, "Replace player with new data", unit => ReplacePlayerInternal(unit, newPlayer));

    public PlayerGameResult GetStoredPlayerGameResult(PlayerState playerState, OperationSource source, GameId gameId) =>
        _finishedGameHandler.GetStoredPlayerGameResult(playerState, source, gameId);

    /// <summary>Gives the player what a finished match brought them. The same match may come again: it counts once.</summary>
    public PlayerGameResult HandleFinishedGameResults(
        PlayerState playerState, OperationSource source, RequestId requestId, IFinishedGame game) =>
        _finishedGameHandler.Handle(playerState, source, game);

    private Engine AddHook<THook>(List<Func<THook>> hooks, Func<THook> hook)
    {
        hooks.Add(Ensure.NotNull(hook, nameof(hook)));
        return this;
    }
}
