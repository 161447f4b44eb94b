using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model.Players;
using Nexarch.Gateways;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Analytics;
using Nexarch.Infrastructure.PushNotification;
using Nexarch.Infrastructure.Time;
using Nexarch.Persistence;
using Nexarch.Persistence.Sql;
using Nexarch.Protocol;
using Nexarch.Sandbox;
using Tharn.Meta.Setup;
using PushToken = Nexarch.Domain.Model.PushNotification.PushTokenId;

namespace Tharn.Meta.Tests;

using Engine = global::Nexarch.Sandbox.Engine;

/// <summary>The whole game without a network: players sign in and send commands, and tests turn the clock.</summary>
internal sealed class TestGame : ICatalogRepository, ITimeFactory, IAnalyticsService, IPushNotificationService, IDisposable
{
    private readonly TemporaryFolder _folder = new();
    private readonly SqlStorage _storage;

    public TestGame(TestCatalog? catalog = null) : this((catalog ?? new TestCatalog()).Raw())
    {
    }

    public TestGame(ICatalog catalog)
    {
        Catalog = catalog;
        _storage = new SqlStorage(_folder["game.db"]);
        Engine = new Engine(
            new UnitOfWorkFactory(this),
            _storage.Players,
            _storage.GameResults,
            _storage.Purchases,
            this,
            this,
            this,
            isTestEnvironment: true).AddTharnModel();
    }

    public Engine Engine { get; }

    /// <summary>Players get a new one when they sign in.</summary>
    public ICatalog Catalog { get; set; }

    public DateTime UtcNow { get; set; } = new(2030, 1, 1, 12, 0, 0, DateTimeKind.Utc);

    public DateTimeOffset Now => new(UtcNow);

    /// <summary>What players have paid for and not got.</summary>
    public IReadOnlyList<UndeliveredPurchase> Undelivered => ((IUndeliveredPurchasesQuery)_storage.Queries).Execute(100);

    public List<IAnalyticsAction> Analytics { get; } = [];

    public string Name => nameof(TestGame);

    public ICatalog GetLatest() => Catalog;

    /// <summary>A fresh view of a player or a bot, for whom nothing is loaded yet.</summary>
    public static PlayerState Open(string player) => new(new Session(new PlayerId(player)));

    /// <summary>Signs a player in, who is created when he comes for the first time.</summary>
    public PlayerState SignIn(string player = "player", IReadonlyBundle? parameters = null)
    {
        var state = Open(player);
        Engine.GetOrCreatePlayer(
            state,
            OperationSource.ClientApi,
            RequestId.Generate(),
            TransactionId.Generate(),
            parameters ?? ReadonlyBundle.Empty,
            ProfileAttributes.Empty,
            isAuthServiceRequest: true);
        return state;
    }

    /// <summary>Sends a command as it travels: the name of its type, and JSON.</summary>
    public Transaction Send(PlayerState player, ICommand command)
    {
        var (name, json) = (command.GetType().FullName!, GatewayJson.Instance.Serialize(command));
        return Engine.Handle(
            player,
            command is IAdminPanelCommand ? OperationSource.AdministrationPanel : OperationSource.ClientApi,
            RequestId.Generate(),
            TransactionId.Generate(),
            (ICommand)GatewayJson.Instance.Deserialize(json, typeof(TharnPlayer).Assembly.GetType(name, throwOnError: true)!));
    }

    /// <summary>Does something to a player that no command does.</summary>
    public Transaction Change(PlayerState state, Action<TharnPlayer> change) => Engine.Execute(
        state,
        OperationSource.ClientApi,
        RequestId.Generate(),
        TransactionId.Generate(),
        (catalog, _, player) => change(TharnPlayerScope.Bind(new ModelBindingContext(catalog, player)).Player));

    /// <summary>A match is over, and its server reports what came of it.</summary>
    public DirezIrorodedGameSummary Finish(PlayerState player, string id, DirezIrorodedGameStatistics statistics)
    {
        // As it travels from the game server.
        var json = GatewayJson.Instance.Serialize(statistics);
        var received = (DirezIrorodedGameStatistics)GatewayJson.Instance.Deserialize(json, typeof(DirezIrorodedGameStatistics));
        var snapshot = Read(Engine.IsBot(player.PlayerId) ? Open("player") : player).Snapshot;
        var participants = received.Players!.ToDictionary(one => new PlayerId(one.PlayerId!), _ => snapshot);
        var match = new FinishedGame<DirezIrorodedGameStatistics>(new GameId(id), participants, received);
        var result = Engine.HandleFinishedGameResults(player, OperationSource.GameServerApi, RequestId.Generate(), match);
        return new DirezIrorodedGameSummary(result.Scoreline.Data);
    }

    /// <summary>The player as he is stored.</summary>
    public PlayerSnapshot Load(PlayerState player) => LoadVersioned(player).Snapshot;

    public PlayerSnapshotVersioned LoadVersioned(PlayerState player) => Read(new PlayerState(player.Session));

    /// <summary>The player as the backend has him in memory.</summary>
    public PlayerSnapshotVersioned Read(PlayerState player)
    {
        var read = Engine.GetPlayerWithTriggersAvoiding(player, OperationSource.AdministrationPanel);
        return new PlayerSnapshotVersioned(read.Player, read.Transaction.VersionAfterExecution);
    }

    public TharnPlayerSnapshot View(PlayerState player) => new(Load(player), PlayerDataVersion.Initial, TharnCatalog.Create(Catalog));

    /// <summary>What analytics were told under a name, each time with its properties.</summary>
    public IReadOnlyList<Dictionary<string, object>> Events(string name) =>
    [
        .. Analytics.OfType<TrackAnalyticsEventAction>().Where(action => action.EventName == name)
            .Select(action => action.Properties.ToDictionary()),
    ];

    public void RegisterActions(IEnumerable<IAnalyticsAction> actions) => Analytics.AddRange(actions);

    public void Send(PushToken token, Nexarch.Domain.PushNotification.PushNotification message)
    {
    }

    public void Start()
    {
    }

    public void Stop()
    {
    }

    public void Dispose()
    {
        _storage.Dispose();
        _folder.Dispose();
    }

    private sealed record Session(PlayerId PlayerId) : IPlayerSession;
}
