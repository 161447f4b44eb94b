using Nexarch.Domain.Model.Catalogs;
using Nexarch.TestGame;

namespace Backend.Tests;

/// <summary>A folder of its own for a backend that serves the test game, and is started again after a stop.</summary>
internal sealed class TestBackend : IAsyncDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("backend").FullName;

    public TestBackend() => Start();

    public BackendHost Host { get; private set; } = null!;

    public static GameModel Game { get; } = new()
    {
        AddTo = engine => engine.AddHandlersFrom<BuyCommand>(),
        Catalog = new Dictionary<CatalogPartId, ICatalogData> { [CatalogPartId.ValueOf("main")] = Nexarch.TestGame.Game.CreateCatalog() },
    };

    public TestClient Connect() => new(Host.Connections);

    public async Task Restart()
    {
        await Host.DisposeAsync();
        Start();
    }

    public async ValueTask DisposeAsync()
    {
        await Host.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
    }

    private void Start() => Host = BackendHost.Start(new BackendSettings { Game = Game, Database = Path.Combine(_folder, "backend.db") });
}
