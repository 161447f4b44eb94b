using System.Net;
using System.Net.Sockets;
using Backend.Clients;
using Microsoft.Extensions.DependencyInjection;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Gateways;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;
using Nexarch.TestGame;

namespace Backend.Tests;

/// <summary>Backends of one database, each with the catalog that its machine has.</summary>
public sealed class CatalogTests : IDisposable
{
    private readonly TestDatabase _database = new();
    private readonly TemporaryFolder _folder = new();

    public void Dispose()
    {
        _folder.Dispose();
        _database.Dispose();
    }

    [Fact]
    public async Task ACatalogThatNobodyCanPlayWithReachesNobody()
    {
        Assert.Equal(100, await Start(gold: 100));
        await Assert.ThrowsAnyAsync<Exception>(() => Start(gold: -1));
        using var storage = SqlStorage.Open(_database.Address);
        Assert.Equal(100, GoldOf(storage));
    }

    [Fact]
    public async Task ABackendWithoutItsPortPublishesNothing()
    {
        Assert.Equal(100, await Start(gold: 100));
        using var other = new TcpListener(IPAddress.Loopback, 0);
        other.Start();
        var failure = await Assert.ThrowsAsync<IOException>(() => Start(gold: 200, port: ((IPEndPoint)other.LocalEndpoint).Port));
        Assert.Contains("Can't listen", failure.Message);
        using var storage = SqlStorage.Open(_database.Address);
        Assert.Equal(100, GoldOf(storage));
    }

    [Fact]
    public async Task AnOlderCatalogComesBackOnlyIfTheOperatorSaysSo()
    {
        Assert.Equal(100, await Start(gold: 100));
        Assert.Equal(200, await Start(gold: 200));
        Assert.Equal(200, await Start(gold: 100));
        Assert.Equal(100, await Start(gold: 100, isWanted: true));
        Assert.Equal(100, await Start(gold: 200));
        Assert.Equal(300, await Start(gold: 300));
    }

    /// <summary>As after a sale. A machine that was left out meanwhile has the same files, and must not do the same.</summary>
    [Fact]
    public async Task WhoHadTheNewestCatalogMayTakeAPriceBack()
    {
        Assert.Equal(100, await Start(gold: 100, machine: "left out"));
        Assert.Equal(100, await Start(gold: 100, machine: "first"));
        Assert.Equal(80, await Start(gold: 80, machine: "first"));
        Assert.Equal(80, await Start(gold: 100, machine: "left out"));
        Assert.Equal(80, await Start(gold: 100, machine: "new"));
        Assert.Equal(100, await Start(gold: 100, machine: "first"));

        // Once it is up to date again it may do the same, and the other one has been left out.
        Assert.Equal(100, await Start(gold: 100, machine: "left out"));
        Assert.Equal(80, await Start(gold: 80, machine: "left out"));
        Assert.Equal(80, await Start(gold: 100, machine: "first"));
    }

    /// <param name="isService">For many; else a player's own, whose matches run by what his client knows.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task OnlyMatchServersHearOfHiddenSettings(bool isService)
    {
        BundlePath secret = "bots/weakness";
        var settings = new ReadonlyBundle(new Dictionary<BundlePath, BundleValue> { [secret] = 7, ["shown"] = 1 }, copyOnWrite: false);
        var parts = new Dictionary<CatalogPartId, ICatalogData>
        {
            [CatalogPartId.ValueOf("main")] = Game.CreateCatalog().With(settings),
            [CatalogPartId.ValueOf("other")] = CatalogData.Empty.With(hiddenFromClient: [secret]),
        };
        await using var backend = new TestBackend(isService, changed => changed with { Game = changed.Game with { Catalog = parts } });
        using var client = isService ? backend.ConnectFromOutside() : backend.Connect();
        await client.Connect();
        var known = Catalog.FromParts(await TestClient.Wait(client.Api.GetCatalogPartsF([])));
        Assert.Equal((isService ? 1 : 2, isService ? 0 : 1), (known.Settings.Count(), known.SettingsHiddenFromClient.Count));
        Assert.Equal(1, known.Settings["shown"].AsInt());
        if (!isService) return;
        using var server = backend.ConnectMatchServer();
        await server.Connect();
        var whole = Catalog.FromParts(await server.Api.GetCatalogPartsAsync([]));
        Assert.Equal((7, known.Version), (whole.Settings[secret].AsInt(), whole.Version));

        // Who keeps all parts has to get the one with the secret again, once nothing hides it any more.
        parts[CatalogPartId.ValueOf("other")] = CatalogData.Empty;
        await backend.Restart();
        using var again = backend.ConnectFromOutside();
        await again.Connect();
        var kept = known.Parts.Select(part => new KnownCatalogPart(part.Id, part.Version)).ToArray();
        Assert.Equal(7, Catalog.FromParts(await TestClient.Wait(again.Api.GetCatalogPartsF(kept))).Settings[secret].AsInt());
    }

    [Fact]
    public async Task WhoWouldDownloadTheCatalogElsewhereGetsItAllTheSame()
    {
        await using var backend = new TestBackend();
        using var client = backend.Connect();
        await client.Connect();
        var sandbox = new Sandbox(client.Api, http: new NoDownloads());
        Assert.Equal([Game.Sword], (await sandbox.GetCatalogAsync(reloadFromServer: true)).ItemBlueprints.Select(item => item.Id));
    }

    /// <summary>Answers how much gold newcomers get once the backend runs.</summary>
    private async Task<int> Start(int gold, bool isWanted = false, string? machine = null, int port = 0)
    {
        var data = Game.CreateCatalog();
        ICatalogData catalog = new CatalogData(
            data.Settings,
            [],
            [],
            data.ItemBlueprints.ToDictionary(item => item.Id),
            [],
            [],
            [new CurrencyDescription(Game.Gold, gold, default)],
            data.PushNotificationMessages,
            [],
            data.Progressions);
        await using var host = BackendHost.Start(new BackendSettings
        {
            Game = TestBackend.Game with { Catalog = new[] { (CatalogPartId.ValueOf("main"), catalog) }.ToDictionary() },
            Database = _database.Address,
            Clients = new(IPAddress.Loopback, port, () => Certificates.LoadOrCreate(_folder.Path)),
            PublishesOlderCatalog = isWanted,
            CatalogNote = machine is null ? null : _folder[machine],
        });
        await host.Ready;
        return GoldOf(host.Services.GetRequiredService<SqlStorage>());
    }

    private static int GoldOf(SqlStorage storage) => storage.Catalog.GetLatest().Currencies.Single().InitialAmount;

    private sealed class NoDownloads : IHttpDownloader
    {
        public byte[]? Get(string url) => null;
    }
}
