using Nexarch.Common.Logging;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Gateway.Client;
using Nexarch.Gateways;

namespace Nexarch.Sandbox;

/// <summary>The client's catalog: what the device has kept, and whatever changed since then.</summary>
internal sealed class SandboxCatalogStorage(IGatewayApi api, ICatalogPartsStorage? storage, IHttpDownloader? http)
{
    private static readonly ILog Log = LastingLog.Of<SandboxCatalogStorage>();

    private readonly ICatalogPartsStorage _storage = storage ?? NullCatalogPartsStorage.Instance;
    private readonly Lock _lock = new();
    private Task<ICatalog>? _loading;
    private volatile bool _isUnreadable;

    // Only the one load that is running changes these.
    private ICatalog _catalog = Catalog.Empty;
    private bool _loadedFromStorage;
    private bool _loadedFromServer;
    private bool _cameWhole;

    /// <summary>Whoever asks during a load waits for it.</summary>
    /// <param name="reloadFromServer">Otherwise one successful load is enough for good.</param>
    public Task<ICatalog> Get(bool reloadFromServer)
    {
        lock (_lock)
        {
            return _loading is { IsCompleted: false }
                ? _loading
                : _loading = Task.Run(() => SandboxContext.Run("GetCatalogAsync", context => Load(context, reloadFromServer)));
        }
    }

    /// <summary>
    /// The game can't read what it got: the next load asks for everything anew. What has just come whole would only come again.
    /// </summary>
    public void Forget() => _isUnreadable = true;

    private async Task<ICatalog> Load(SandboxContext context, bool reloadFromServer)
    {
        if (!_loadedFromStorage)
        {
            context.Lifecycle.Debug("LoadCatalogFromStorage");
            _catalog = Join(_storage.LoadAll());
            _loadedFromStorage = true;
        }

        if (_loadedFromServer && !reloadFromServer) return _catalog;

        if (_isUnreadable && !_cameWhole) _catalog = Catalog.Empty;
        _isUnreadable = false;
        context.Lifecycle.Debug("LoadCatalogFromServer");
        var parts = await GetChangedParts(context).ConfigureAwait(false);
        Log.Debug($"{parts.Count} new catalog parts loaded.");
        if (parts.Count > 0)
        {
            _cameWhole = _catalog.Parts.Count == 0;
            _catalog = Merge(parts);
            context.Lifecycle.Debug("SaveCatalogToStorage");
            _storage.StoreAll(_catalog.Parts);
        }

        _loadedFromServer = true;
        return _catalog;
    }

    /// <summary>What can't be downloaded elsewhere still comes through the gateway.</summary>
    private async Task<IReadOnlyCollection<ICatalogPart>> GetChangedParts(SandboxContext context)
    {
        var known = _catalog.Parts.Select(part => new KnownCatalogPart(part.Id, part.Version)).ToArray();
        if (http is not null)
        {
            try
            {
                Log.Debug("Try load catalog parts via CDN.");
                var knownVersion = known.Select(part => part.Version).DefaultIfEmpty(new CatalogVersion(0)).Max()!;
                Log.Debug($"Known catalog version: {knownVersion}");
                var listed = await Sandbox.Wait(api.GetCatalogUpdatesF(knownVersion, context.GetNextRequestIdForTrack))
                    .ConfigureAwait(false);
                return await CdnCatalogDownloader.DownloadParts(http, listed).ConfigureAwait(false);
            }
            catch (Exception error)
            {
                Log.Error("Error on get list of CDN parts. Fallback to gateway method.", error);
            }
        }

        return await Sandbox.Wait(api.GetCatalogPartsF(known, context.GetNextRequestIdForTrack)).ConfigureAwait(false);
    }

    private Catalog Merge(IEnumerable<ICatalogPart> changed)
    {
        var parts = new Dictionary<CatalogPartId, ICatalogPart>();
        foreach (var part in _catalog.Parts.Concat(changed)) parts[part.Id] = part;

        return Join(parts.Values);
    }

    /// <summary>In the backend's order, whenever each part came: what the game lists has no other.</summary>
    private static Catalog Join(IEnumerable<ICatalogPart> parts) =>
        Catalog.FromParts(parts.OrderBy(part => part.Id.Value, StringComparer.Ordinal));
}
