using System.Data.Common;
using Backend.Clients;
using Backend.Matches;
using Backend.Operators;
using Backend.Players;
using Backend.Silo;
using Backend.Squads;
using Backend.Tasks;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Nexarch.Common.Logging;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Gateways;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.PushNotification;
using Nexarch.Infrastructure.Time;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;
using Orleans.Configuration;

namespace Backend;

/// <summary>
/// A running backend. It starts in the background: whoever connects waits until it is ready, and nobody else has to.
/// </summary>
public sealed class BackendHost : IAsyncDisposable
{
    private static readonly ILog Log = LastingLog.Of<BackendHost>();

    /// <summary>PostgreSQL is asked so often whether it is back.</summary>
    private static readonly TimeSpan DatabasePause = TimeSpan.FromSeconds(1);

    private readonly Task<IHost> _host;
    private readonly CancellationTokenSource _stopping = new();

    private BackendHost(BackendSettings settings)
    {
        _host = Task.Run(() => Open(settings, _stopping.Token));
        Connections = new EmbeddedConnections(_host);
    }

    /// <summary>Done when the backend answers; fails with the reason if it can't start.</summary>
    public Task Ready => _host;

    /// <summary>Leads a client in this process straight to its player, without a network.</summary>
    public IGatewayConnectionFactory Connections { get; }

    /// <summary>Where clients come in from the network.</summary>
    public int ClientPort => Services.GetRequiredService<ClientGateway>().Port;

    /// <summary>Where match servers come in.</summary>
    public int MatchPort => Services.GetRequiredService<MatchGateway>().Port;

    internal IServiceProvider Services => _host.GetAwaiter().GetResult().Services;

    public static BackendHost Start(BackendSettings settings) => new(settings);

    /// <summary>Everything that was answered is stored by then. A game's main thread may wait for it.</summary>
    public ValueTask DisposeAsync() => new(Task.Run(async () =>
    {
        await _stopping.CancelAsync();
        if (await _host.ContinueWith(started => started.IsCompletedSuccessfully ? started.Result : null) is { } host)
        {
            await host.StopAsync();
            host.Dispose();
        }
    }));

    private static async Task<IHost> Open(BackendSettings settings, CancellationToken stopping)
    {
        // The process's signals and settings are the program's: the host gets none of them.
        var builder = Host.CreateEmptyApplicationBuilder(new HostApplicationBuilderSettings { DisableDefaults = true });
        builder.Services
            .AddSingleton(settings)
            .AddSingleton<IHostLifetime, ProgramLifetime>()
            .AddSingleton<TimeProvider, EvenTime>()
            .AddSingleton<Claims>()
            .AddSingleton<SharedDatabase>()
            .AddSingleton(_ => SqlStorage.Open(settings.Database))
            .AddSingleton(CreateEngine)
            .AddSingleton<OperationThreads>()
            .AddSingleton<TrialSignIn>()
            .AddSingleton<Protection>()
            .AddSingleton<CatalogPublication>()
            .AddSingleton<PlayerOperations>()
            .AddSingleton<OrderBook>()
            .AddSingleton<AccountProofs>()
            .AddSingleton<SignIn>()
            .AddSingleton<CatalogAnswers>()
            .AddSingleton<ClientRequests>()
            .AddSingleton<Receipts>()
            .AddSingleton<MatchResults>()
            .AddSingleton<SquadRules>()
            .AddSingleton<MatchGateway>()
            .AddSingleton<ClientGateway>()
            .AddSingleton<IPlaces>(services => services.GetRequiredService<ClientGateway>());
        builder.UseOrleans(silo => _ = settings.Address is { } address ? silo.UseSeveralProcesses(address) : silo.UseOneProcess());
        if (settings.Clients is not null)
        {
            // Players stay in memory for a while after they left. Where it grows scarce, those who have rested longest go first.
            builder.Services.Configure<GrainCollectionOptions>(options => options.EnableActivationSheddingOnMemoryPressure = true);
        }

        // Players get a new catalog last of all, when nothing can keep this backend from serving them any more. To stop, the order is the
        // reverse one: the connections end first, so that players go on elsewhere at once.
        builder.Services
            .AddHostedService(services => services.GetRequiredService<CatalogPublication>())
            .AddHostedService<DueTasksClock>()
            .AddHostedService(services => services.GetRequiredService<MatchGateway>())
            .AddHostedService(services => services.GetRequiredService<ClientGateway>())
            .AddHostedService<OperatorGateway>();
        var host = builder.Build();
        try
        {
            host.Services.GetRequiredService<Claims>().Take();
            await AwaitDatabase(host.Services, stopping);
            host.Services.GetRequiredService<Engine>().CheckHandlers();
            await host.Services.GetRequiredService<CatalogPublication>().Try();
            await host.StartAsync();
            Log.Info($"The backend is ready (database={settings.DatabaseFile ?? "PostgreSQL"})");
            return host;
        }
        catch
        {
            host.Dispose();
            throw;
        }
    }

    /// <summary>
    /// After a power cut all machines start at once, and PostgreSQL takes longest. What waiting can't mend, such as a wrong password, ends
    /// the start.
    /// </summary>
    private static async Task AwaitDatabase(IServiceProvider services, CancellationToken stopping)
    {
        for (var hasWaited = false; ; hasWaited = true)
        {
            try
            {
                if (services.GetRequiredService<BackendSettings>().DatabaseFile is null)
                    await services.GetRequiredService<SharedDatabase>().Take(stopping);
                services.GetRequiredService<SqlStorage>();
                if (hasWaited) Log.Warn("The database is there, and the backend starts");
                return;
            }
            catch (DbException error) when (error.IsTransient)
            {
                Log.Warn($"The backend waits for its database: {error.Message}");
                await Task.Delay(DatabasePause, stopping);
            }
            catch (DbException error) when (services.GetRequiredService<BackendSettings>().DatabaseFile is { } file)
            {
                throw new IOException($"The database {file} can't be opened by the user who runs the backend: {error.Message}", error);
            }
        }
    }

    private static Engine CreateEngine(IServiceProvider services)
    {
        var settings = services.GetRequiredService<BackendSettings>();
        var storage = services.GetRequiredService<SqlStorage>();
        var engine = new Engine(
            new UnitOfWorkFactory(SystemTimeFactory.Instance),
            storage.Players,
            storage.GameResults,
            storage.Purchases,
            storage.Catalog,
            new AnalyticsOnceStored(settings.Analytics),
            new CompositeNotificationService(
                new Dictionary<PushTokenType, IPushNotificationService>
                {
                    [PushTokenType.Firebase] = new LoggedNotifications(),
                }),
            settings.IsTestEnvironment).SetDetermineBotStrategy(id =>
                id.Value.StartsWith(TwoTeamsMatchmaker.BotPrefix, StringComparison.Ordinal));
        settings.Game.AddTo(engine);
        return engine;
    }
}
