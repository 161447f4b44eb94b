using Nexarch.Domain.Model.Catalogs;
using Nexarch.Sandbox;
using Tharn.Common.Logger;
using Tharn.Meta;
using Tharn.Startup;

namespace Session.Models;

public enum SimpleCatalogStatus
{
    Connecting,

    /// <summary>It stays so where the backend has no answer.</summary>
    Loading,

    Creating,
    Ready,
    Error,
}

/// <summary>
/// Fetches the catalog once for developers' tools that have nothing else of a client: start it, look at the status from time to time, then
/// take the catalog. Nothing is kept on the device.
/// </summary>
public sealed class SimpleCatalogLoader(BackendLink backend)
{
    private volatile TharnCatalog? _catalog;
    private volatile SimpleCatalogStatus _status;

    /// <param name="launchSettings">Their preset names the backend.</param>
    public SimpleCatalogLoader(LaunchSettings launchSettings) : this(
        new RemoteBackend(launchSettings.CurrentPreset().MetaAddress, launchSettings.CurrentPreset().MetaServerPort))
    {
    }

    /// <summary>Null until the status is <see cref="SimpleCatalogStatus.Ready"/>.</summary>
    public TharnCatalog? Catalog => _catalog;

    public SimpleCatalogStatus Status => _status;

    /// <summary>Returns at once.</summary>
    public void LoadCatalogAsync() => _ = Task.Run(Load);

    /// <summary>Waits on a thread of its own: the link can't be closed by the one that serves it.</summary>
    private void Load()
    {
        _status = SimpleCatalogStatus.Connecting;
        using var context = new MetaContext(backend with { CatalogStorage = NullCatalogPartsStorage.Instance }, "");
        try
        {
            context.SetProxyAddress("", 0);
            context.Initialize();
            context.ConnectAsync().GetAwaiter().GetResult();
        }
        catch (Exception mistake)
        {
            // The request below fails by itself.
            Log.Exception(mistake);
        }

        _status = SimpleCatalogStatus.Loading;
        try
        {
            Create(context.GetCatalogTask().GetAwaiter().GetResult());
        }
        catch (Exception mistake)
        {
            Engine.EngineLog.Error(mistake.ToString());
        }
    }

    private void Create(ICatalog parts)
    {
        _status = SimpleCatalogStatus.Creating;
        try
        {
            _catalog = TharnCatalog.Create(parts);
            _status = SimpleCatalogStatus.Ready;
        }
        catch (Exception mistake)
        {
            _status = SimpleCatalogStatus.Error;
            Log.Exception(mistake);
        }
    }
}
