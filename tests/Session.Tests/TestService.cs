using System.Net;
using Backend;
using Backend.Clients;
using Engine;
using Nexarch.Domain.Model.PushNotification;
using Session.Models;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Meta.Setup;

namespace Session.Tests;

/// <summary>A backend with the game's own rules and catalog, which a test stops and starts again.</summary>
internal sealed class TestService : IDisposable
{
    /// <summary>The game's own, in which everybody begins rich.</summary>
    private static readonly Lazy<Dictionary<CatalogPartId, ICatalogData>> Catalog = new(() =>
    {
        var library = new ContentLibrary(new TypeCatalog(typeof(GameContent).Assembly), FolderSource.FindAbove("content"));
        return library.Load<AuthoredCatalog>("catalog.asset").Compile().Parts.ToDictionary(part => part.Key, part => Enrich(part.Value));
    });

    private readonly TemporaryFolder _folder = new();
    private readonly ReservedPort? _port;
    private readonly bool _takesReceipts;
    private BackendHost _host = null!;

    /// <param name="isRemote">Clients come over TLS; otherwise they are in its process.</param>
    /// <param name="takesReceipts">Of the store that takes no money, as only a player's own backend does.</param>
    public TestService(bool isRemote = false, bool takesReceipts = true)
    {
        _takesReceipts = takesReceipts;
        if (isRemote) _port = new ReservedPort();
        Start();
    }

    /// <summary>What the backend publishes when it starts.</summary>
    private Dictionary<CatalogPartId, ICatalogData> Parts { get; } = new(Catalog.Value);

    /// <summary>Goes with the test.</summary>
    public string Folder => _folder.Path;

    /// <summary>Where remote clients come in.</summary>
    public int Port => _port!.Number;

    public BackendLink Link => _port is not null ? LinkAt(Port) : new EmbeddedBackend(_host.Connections);

    /// <param name="port">Of whatever leads to the backend.</param>
    public BackendLink LinkAt(int port) => new RemoteBackend("localhost", port, Certificates.FindAuthority(_folder.Path));

    /// <summary>Publishes a catalog with another setting, and with more items.</summary>
    public void Restart(BundlePath setting, BundleValue value, params ItemBlueprint[] items)
    {
        Stop();
        var settings = new ReadonlyBundle(new Dictionary<BundlePath, BundleValue> { [setting] = value }, copyOnWrite: false);
        Parts[CatalogPartId.ValueOf("changes")] = new CatalogData(
            settings, [], [], items.ToDictionary(item => item.Id), [], [], [],
            new Dictionary<PushNotificationDescriptionId, PushNotificationDescription>(), [], CatalogData.Empty.Progressions);
        Start();
    }

    /// <summary>At the same address as before.</summary>
    public void Start()
    {
        var settings = new BackendSettings
        {
            IsTestEnvironment = true,
            AcceptsLocalReceipts = _takesReceipts,
            Database = _folder["backend.db"],
            Game = new GameModel
            {
                AddTo = engine => engine.AddTharnModel(), Matchmaker = new TharnMatchmaker(),
                Squads = new CatalogSquadSettingsProvider(), Catalog = Parts
            },
        };
        _host = BackendHost.Start(_port is not null
            ? settings with { Clients = new(IPAddress.Loopback, Port, () => Certificates.LoadOrCreate(_folder.Path)) }
            : settings);
        // Nobody listens before, and not every client tries again.
        if (_port is not null) _host.Ready.GetAwaiter().GetResult();
    }

    /// <summary>As an operator does it before an update.</summary>
    public byte[] Copy()
    {
        Stop();
        var copy = File.ReadAllBytes(_folder["backend.db"]);
        Start();
        return copy;
    }

    /// <summary>What was done since the copy is lost.</summary>
    public void Restore(byte[] copy)
    {
        Stop();
        File.WriteAllBytes(_folder["backend.db"], copy);
        Start();
    }

    public void Stop() => Task.Run(async () => await _host.DisposeAsync()).Wait();

    public void Dispose()
    {
        Stop();
        _port?.Dispose();
        _folder.Dispose();
    }

    private static ICatalogData Enrich(ICatalogData part) => new CatalogData(
        part.Settings, part.SettingsHiddenFromClient, part.Experiments, part.ItemBlueprintsById, part.LootBoxes, part.StackableItems,
        part.Currencies.Select(money => new CurrencyDescription(money.Currency, 10000, default, money.Type)),
        part.PushNotificationMessages, part.News, part.Progressions);
}
