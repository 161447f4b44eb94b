/*
 * Runs one player against an engine kept in memory and times its operations. The constructor hands
 * this object to the engine as both clock and catalog repository, so the engine gets its time from
 * UtcNow, which the caller moves by hand. SignIn, Send and Finish all work on the one _state and
 * go through Measure, which adds to a table shared by all games. SignIn comes first, because
 * Player needs a player in that state to take a snapshot of.
 */
using System.Diagnostics;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Analytics;
using Nexarch.Infrastructure.PushNotification;
using Nexarch.Infrastructure.Time;
using Nexarch.Persistence;
using Nexarch.Protocol;
using Nexarch.Sandbox;
using Tharn.Meta.Setup;

namespace Tharn.Meta.Bench;

using Engine = global::Nexarch.Sandbox.Engine;

/// <summary>The game for one player, with a clock that jumps from match to match. It counts what each kind of operation takes.</summary>
internal sealed class SimulatedGame : ITimeFactory, ICatalogRepository
{
    private const string Id = "player";

    private readonly ICatalog _catalog;
    private readonly Engine _engine;
    /// <summary>
    /// Every call gives the engine this same object, and Player reads from it afterwards; that is
    /// how a change becomes visible here.
    /// </summary>
    private readonly PlayerState _state = new(new Session(new PlayerId(Id)));

    public SimulatedGame(ICatalog catalog)
    {
        // Set before this object is handed to the engine, so GetLatest can answer as soon as it is
        // asked.
        _catalog = catalog;
        var storage = new MemoryStorage();
        _engine = new Engine(
            new UnitOfWorkFactory(this),
            storage,
            storage,
            storage,
            this,
            new DummyAnalyticsService(),
            new CompositeNotificationService(new Dictionary<PushTokenType, IPushNotificationService>()),
            isTestEnvironment: false).AddTharnModel();
        Catalog = TharnCatalog.Create(catalog);
    }

    /// <summary>Of all games: the name of a command, how often it ran, and for how long.</summary>
    public static Dictionary<string, (int Count, TimeSpan Time)> Operations { get; } = [];

    public TharnCatalog Catalog { get; }

    public DateTime UtcNow { get; set; }

    /// <summary>
    /// The offset follows the Kind of UtcNow: zero for Utc, the machine's own for Local or
    /// Unspecified.
    /// </summary>
    public DateTimeOffset Now => new(UtcNow);

    /// <summary>The player as he is now.</summary>
    public TharnPlayerSnapshot Player => new(_state.Player!.CreateSnapshot(), PlayerDataVersion.Initial, Catalog);

    public ICatalog GetLatest() => _catalog;

    public void SignIn() => Measure("sign in", () => _engine.GetOrCreatePlayer(
        _state,
        OperationSource.ClientApi,
        RequestId.Generate(),
        TransactionId.Generate(),
        ReadonlyBundle.Empty,
        ProfileAttributes.Empty,
        isAuthServiceRequest: true));

    public void Send(ICommand command) => Measure(command.GetType().Name, () => _engine.Handle(
        _state, OperationSource.ClientApi, RequestId.Generate(), TransactionId.Generate(), command));

    public void Finish(PlayedMatches matches, Random random, SpawnType mode, bool won)
    {
        var player = Player;
        var statistics = matches.Draw(random, mode, won, Id, [.. player.DropTeam.FindAllInstalledTharn()]);
        // Everyone named in the statistics enters with this player's own snapshot, so no other
        // players have to exist. An id that came twice would throw. All this is done before
        // Measure, so the drawing is not timed.
        var participants = statistics.Players!.ToDictionary(one => new PlayerId(one.PlayerId!), _ => player.Raw);
        Measure("finished match", () => _engine.HandleFinishedGameResults(
            _state,
            OperationSource.GameServerApi,
            RequestId.Generate(),
            new FinishedGame<DirezIrorodedGameStatistics>(GameId.Generate(), participants, statistics)));
    }

    /// <summary>
    /// An operation seen for the first time starts from (0, zero). One that throws is not counted,
    /// since the table is written after the action. The table has no lock.
    /// </summary>
    private static void Measure(string operation, Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        var (count, time) = Operations.GetValueOrDefault(operation);
        Operations[operation] = (count + 1, time + Stopwatch.GetElapsedTime(start));
    }

    private sealed record Session(PlayerId PlayerId) : IPlayerSession;
}
