/*
 * Builds an Engine over SQL storage and acts itself as the services around it: unit of work
 * factory, clock, analytics and push sender. Tests drive it through SignIn and Do, which fill in
 * request and transaction ids, and then read what the engine handed to it in Units, Analytics and
 * PushedTo. The constructor opens the storage on the test database and saves a catalog before it
 * creates the engine. Dispose releases both storage and database.
 */
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Analytics;
using Nexarch.Infrastructure.PushNotification;
using Nexarch.Infrastructure.Time;
using Nexarch.Persistence.Sql;
using Nexarch.Protocol;
using Nexarch.Sandbox;
using Nexarch.TestGame;
using Nexarch.Tests.Domain;
using Message = Nexarch.Domain.PushNotification.PushNotification;

namespace Nexarch.Tests.Engines;

/// <summary>An engine with a database of its own, a clock that tests turn, and analytics and push messages that they read.</summary>
internal sealed class TestBackend : IUnitOfWorkFactory, ITimeFactory, IAnalyticsService, IPushNotificationService, IDisposable
{
    private readonly TestDatabase _database = new();
    private readonly UnitOfWorkFactory _units;

    public TestBackend(ICatalogData? catalog = null, bool isTestEnvironment = false)
    {
        // The property initialisers have already run, so the clock and the lists can be used
        // through this; Storage and Engine are still null at this point.
        _units = new UnitOfWorkFactory(this);
        Storage = SqlStorage.Open(Database);
        SetCatalog(catalog ?? TestCatalog.Instance);
        Engine = new Engine(
            this, Storage.Players, Storage.GameResults, Storage.Purchases, Storage.Catalog, new AnalyticsOnceStored(this), this,
            isTestEnvironment);
    }

    /// <summary>By which another process finds it.</summary>
    public string Database => _database.Address;

    public SqlStorage Storage { get; }

    public Engine Engine { get; }

    public string Name => nameof(TestBackend);

    /// <summary>
    /// Stands still until a test sets it, so times can be compared exactly.
    /// </summary>
    public DateTime UtcNow { get; set; } = new(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// Grows by one unit for each Create and is not cleared here; Steps reads the last entry, so it
    /// fails while no operation has run.
    /// </summary>
    public List<IUnitOfWork> Units { get; } = [];

    public List<IAnalyticsAction> Analytics { get; } = [];

    public List<string> PushedTo { get; } = [];

    public HashSet<string> DeadDevices { get; } = [];

    /// <summary>The steps that the last operation reached.</summary>
    public IEnumerable<string> Steps => ((UnitOfWorkLifecycle)Units[^1].Lifecycle).Steps.Select(step => step.Step);

    public void SetCatalog(ICatalogData catalog) => Storage.Catalog.Save(CatalogPartId.ValueOf("main"), catalog);

    public PlayerState SignIn(
        string player, ProfileAttributes? attributes = null, bool isAuth = true, OperationSource source = OperationSource.ClientApi)
    {
        var state = Game.CreateState(player);
        SignIn(state, attributes, isAuth, source);
        return state;
    }

    public GetPlayerResult SignIn(
        PlayerState state, ProfileAttributes? attributes = null, bool isAuth = true, OperationSource source = OperationSource.ClientApi) =>
        Engine.GetOrCreatePlayer(
            state,
            source,
            RequestId.Generate(),
            TransactionId.Generate(),
            new DetachedBundle { [AuthParameters.DeviceId] = "phone" }.ToReadonly(),
            attributes ?? ProfileAttributes.Empty,
            isAuth);

    /// <summary>
    /// Passing transactionId lets a test send the same transaction twice; without it each call gets
    /// a new id. The callback ignores its first two arguments and works on the player's scope
    /// alone.
    /// </summary>
    public Transaction Do(PlayerState state, Action<PlayerScope> action, string? transactionId = null) => Engine.Execute(
        state,
        OperationSource.ClientApi,
        RequestId.Generate(),
        transactionId is null ? TransactionId.Generate() : new TransactionId(transactionId),
        (_, _, player) => action(player));

    /// <summary>The player as somebody else finds them in the database.</summary>
    public PlayerSnapshot Load(PlayerState state) => Engine.Load(state.PlayerId.Value).Player;

    public IUnitOfWork Create(
        PlayerState playerState,
        bool isBot,
        OperationSource operationSource,
        string operationDescription,
        ICatalog catalog,
        IReadOnlyCollection<Nexarch.Domain.Model.Schedule.TaskId> knownTaskIds,
        IComparer<Nexarch.Domain.Model.Wallets.CurrencySource> currencySourceWithdrawPriority)
    {
        // UnitOfWorkFactory builds the unit; this method only keeps it, so tests can look into its
        // lifecycle afterwards.
        Units.Add(_units.Create(
            playerState, isBot, operationSource, operationDescription, catalog, knownTaskIds, currencySourceWithdrawPriority));
        return Units[^1];
    }

    public void RegisterActions(IEnumerable<IAnalyticsAction> actions) => Analytics.AddRange(actions);

    public void Send(PushTokenId token, Message message)
    {
        // Recorded before the check, so a dead device also appears in PushedTo even though the
        // send then fails.
        PushedTo.Add(token.DeviceRegistrationToken);
        if (DeadDevices.Contains(token.DeviceRegistrationToken)) throw new InvalidPushTokenException("gone");
    }

    public void Start()
    {
    }

    public void Stop()
    {
    }

    public void Dispose()
    {
        // The storage uses the database, so it is closed first.
        Storage.Dispose();
        _database.Dispose();
    }
}
