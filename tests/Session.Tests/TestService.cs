using System.Net;
using Backend;
using Backend.Clients;
using Engine;
using Session.Models;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Meta.Setup;

namespace Session.Tests;

/// <summary>A backend with the game's own rules and catalog, which a test stops and starts again.</summary>
internal sealed class TestService : IAsyncDisposable
{
    private static readonly Lazy<CompiledCatalog> Catalog = new(() =>
    {
        var library = new ContentLibrary(new TypeCatalog(typeof(GameContent).Assembly), FolderSource.FindAbove("content"));
        return library.Load<AuthoredCatalog>("catalog.asset").Compile();
    });

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("session-tests-");
    private readonly bool _isRemote;
    private BackendHost _host = null!;
    private int _port;

    /// <param name="isRemote">Clients come over TLS; otherwise they are in its process.</param>
    public TestService(bool isRemote = false)
    {
        _isRemote = isRemote;
        Start();
    }

    public BackendLink Link => _isRemote
        ? new RemoteBackend("localhost", _port, Certificates.FindAuthority(_folder.FullName))
        : new EmbeddedBackend(_host.Connections);

    /// <summary>At the same address as before.</summary>
    public void Start()
    {
        var settings = new BackendSettings
        {
            IsTestEnvironment = true,
            Database = Path.Combine(_folder.FullName, "backend.db"),
            Game = new GameModel { AddTo = engine => engine.AddTharnModel(), Matchmaker = new TharnMatchmaker(), Catalog = Catalog.Value.Parts },
        };
        _host = BackendHost.Start(_isRemote
            ? settings with { Clients = new(IPAddress.Loopback, _port, Certificates.LoadOrCreate(_folder.FullName)) }
            : settings);
        if (_isRemote) _port = _host.ClientPort;
    }

    public Task Stop() => _host.DisposeAsync().AsTask();

    public async ValueTask DisposeAsync()
    {
        await Stop();
        _folder.Delete(recursive: true);
    }
}
