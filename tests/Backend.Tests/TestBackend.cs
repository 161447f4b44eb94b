using System.Net;
using Backend.Clients;
using Microsoft.Extensions.DependencyInjection;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.GameGateway.Client;
using Nexarch.Gateway.Client;
using Nexarch.Persistence.Sql;
using Nexarch.TestGame;
using Orleans;
using Orleans.Runtime;

namespace Backend.Tests;

/// <summary>A backend that serves the test game, and is started again after a stop.</summary>
internal sealed class TestBackend : IAsyncDisposable
{
    private readonly TestDatabase _database = new();
    private readonly TemporaryFolder _folder = new();
    private readonly bool _isService;
    private readonly Func<BackendSettings, BackendSettings> _change;

    /// <param name="isService">It also listens for clients and match servers, on free ports.</param>
    /// <param name="change">What is to be different.</param>
    public TestBackend(bool isService = false, Func<BackendSettings, BackendSettings>? change = null)
    {
        (_isService, _change) = (isService, change ?? (static settings => settings));
        Start();
    }

    /// <summary>By which players wait for their match: it stands still but for what they ask and a test turns.</summary>
    public TurnedClock Clock { get; } = new();

    public BackendHost Host { get; private set; } = null!;

    public SqlStorage Storage => Host.Services.GetRequiredService<SqlStorage>();

    public static GameModel Game { get; } = new()
    {
        AddTo = engine => engine.AddHandlersFrom<BuyCommand>(),
        Catalog = new Dictionary<CatalogPartId, ICatalogData> { [CatalogPartId.ValueOf("main")] = Nexarch.TestGame.Game.CreateCatalog() },
        Matchmaker = new DuelMatchmaker(),
    };

    /// <summary>Of a service.</summary>
    public string OperatorSocket => Operators.OperatorSocket.FileIn(_folder.Path);

    /// <summary>Empty where another program keeps the database. The file that locks it can't be read, and holds nothing.</summary>
    public IEnumerable<string> DatabaseFiles => TestDatabase.IsPostgres
        ? []
        : Directory.GetFiles(Path.GetDirectoryName(_database.Address)!, "backend.db*").Where(file => !file.EndsWith("-lock"));

    public TestClient Connect() => new(Host.Connections, Clock);

    /// <summary>A client as it comes over the network.</summary>
    public TestClient ConnectFromOutside() => new(new GatewayTlsConnectionFactory(
        "localhost", Host.ClientPort, Waiting.Patience, trustedRoots: Certificates.FindAuthority(_folder.Path)), Clock);

    public TestMatchServer ConnectMatchServer() =>
        new(new GameGatewayTcpConnectionFactory("127.0.0.1", Host.MatchPort, Waiting.Patience));

    /// <summary>Takes everybody who does nothing right now out of the memory, as time does.</summary>
    public Task ForgetPlayers() =>
        Host.Services.GetRequiredService<IGrainFactory>().GetGrain<IManagementGrain>(0).ForceActivationCollection(TimeSpan.Zero);

    public async Task Restart()
    {
        await Host.DisposeAsync();
        Start();
    }

    public async ValueTask DisposeAsync()
    {
        await Host.DisposeAsync();
        _folder.Dispose();
        _database.Dispose();
    }

    private void Start()
    {
        var settings = new BackendSettings { Game = Game, Database = _database.Address, Clock = Clock };
        Host = BackendHost.Start(_change(_isService
            ? settings with
            {
                Clients = new(IPAddress.Loopback, 0, () => Certificates.LoadOrCreate(_folder.Path)),
                Matches = new(IPAddress.Loopback, 0),
                OperatorSocket = OperatorSocket,
            }
            : settings));
    }
}
