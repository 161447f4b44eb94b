using Engine;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Gateways;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Tharn.Server.Meta;

/// <summary>Keeps the server's catalog the one that the backend has.</summary>
public sealed class GetCatalogMetaMode(GameMetaContext context, ITime time) : IGameMetaMode
{
    private const double CatalogRequestCooldownS = 60;
    private const int FailsToError = 3;
    private const double FailResetCooldownS = 300;

    private readonly List<ICatalogPart> _latestCatalogParts = [];
    private double _nextCatalogUpdateTime;
    private Task<IReadOnlyCollection<ICatalogPart>>? _getCatalogTask;
    private bool _isParsing;
    private int _failCount;
    private double _failCountResetTime;

    public void Immediate() => _nextCatalogUpdateTime = -1;

    public void Update()
    {
        var now = time.UnscaledTime;
        if (now > _failCountResetTime) _failCount = 0;
        if (_getCatalogTask is null)
        {
            if (_isParsing || _nextCatalogUpdateTime >= now) return;
            _getCatalogTask = context.Api!.GetCatalogPartsAsync(
                _latestCatalogParts.Select(part => new KnownCatalogPart(part.Id, part.Version)));
            _nextCatalogUpdateTime = now + CatalogRequestCooldownS;
        }
        else if (_getCatalogTask.IsCompleted)
        {
            var finished = _getCatalogTask;
            _getCatalogTask = null;
            if (finished.IsCompletedSuccessfully) _ = Apply(finished.Result);
            else Fail("[Meta] Error receiving catalogs." + (finished.Exception is { } error ? $" Exception: {error}" : ""), now);
        }
    }

    private async Task Apply(IReadOnlyCollection<ICatalogPart> parts)
    {
        if (parts.Count == 0) return;
        _isParsing = true;
        try
        {
            Log.Info("Updating default catalog");
            foreach (var part in parts) Merge(part);
            var raw = Catalog.FromParts(_latestCatalogParts);
            context.LastCatalog = await Task.Run(() => TharnCatalog.Create(raw));
            Log.Info($"[Meta] Received catalog Version: {raw.Version}");
        }
        catch (Exception failure)
        {
            Log.Error($"[Meta] Error parsing catalog: {failure}");
        }
        finally
        {
            _isParsing = false;
        }
    }

    private void Merge(ICatalogPart received)
    {
        var index = _latestCatalogParts.FindIndex(held => held.Id == received.Id);
        if (index < 0)
        {
            _latestCatalogParts.Add(received);
            return;
        }

        // Also where its version is lower: an operator has brought an older database back.
        var held = _latestCatalogParts[index].Version;
        _latestCatalogParts[index] = received;
        if (held.CompareTo(received.Version) < 0)
        {
            Log.Info($"Updated catalog part {received.Id} with higher version ({received.Version} > {held})");
        }
        else
        {
            Log.Warning($"Received catalog part {received.Id} with lower or equal version ({received.Version} <= {held})");
        }
    }

    private void Fail(string message, double now)
    {
        _failCount++;
        _failCountResetTime = now + FailResetCooldownS;
        Log.Fail(message, context.LastCatalog is null || _failCount > FailsToError);
    }
}
