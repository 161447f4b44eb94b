using Backend.Players;
using Nexarch.Common.Logging;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Persistence.Sql;

namespace Backend;

/// <summary>
/// Brings the game's catalog to everybody when a backend starts: after it has proved good here, and never in the place of a newer one.
/// </summary>
internal sealed class CatalogPublication(BackendSettings settings, SqlStorage storage, Rehearsal rehearsal)
{
    private static readonly ILog Log = LogManager.Create<CatalogPublication>();

    /// <summary>Who plays alone has the catalog that his game has, and doesn't wait until somebody else has tried it.</summary>
    private bool IsForMany => settings.Clients is not null;

    public async Task Run()
    {
        while (!await TryPublish())
        {
            // Another backend was faster, and its catalog may be newer than this one.
        }
    }

    private async Task<bool> TryPublish()
    {
        var draft = storage.Catalog.Prepare(settings.Game.Catalog);
        if (!IsForMany) return storage.Catalog.Publish(draft);
        if (draft.OutdatedSince.TryGetValue(out var time) && !settings.PublishesOlderCatalog)
        {
            Log.Warn($"The catalog of this backend is older than the one that came on {time:yyyy-MM-dd HH:mm} UTC, which stays: --older-catalog would bring it back");
            await rehearsal.Run(storage.Catalog.GetLatest());
            return true;
        }

        var before = storage.Catalog.GetLatest();
        if (draft.Changes.Count > 0) settings.Game.CheckCatalog();
        await rehearsal.Run(draft.Catalog);
        if (!storage.Catalog.Publish(draft)) return false;
        if (draft.Changes.Count > 0) Tell(before, draft);
        return true;
    }

    private void Tell(ICatalog before, CatalogDraft draft)
    {
        Log.Info($"A new catalog was published (version={draft.Catalog.Version},parts={string.Join(' ', draft.Changes.Select(part => part.Id))})");
        var losses = settings.Game.FindLosses(before, draft.Catalog).ToList();
        if (losses.Count > 0) Log.Warn($"Players may own what the new catalog lacks: {string.Join(", ", losses)}");
    }
}
