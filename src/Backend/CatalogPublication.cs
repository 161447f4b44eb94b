using Backend.Players;
using Nexarch.Common.Logging;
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
        if (draft.OutdatedSince.TryGetValue(out var time) && IsForMany && !settings.PublishesOlderCatalog)
        {
            Log.Warn($"The catalog of this backend is older than the one that came on {time:yyyy-MM-dd HH:mm} UTC, which stays");
            await rehearsal.Run(storage.Catalog.GetLatest());
            return true;
        }

        if (IsForMany) await rehearsal.Run(draft.Catalog);
        if (!storage.Catalog.Publish(draft)) return false;
        if (draft.Changes.Count > 0)
            Log.Info($"A new catalog was published (version={draft.Catalog.Version},parts={string.Join(' ', draft.Changes.Select(part => part.Id))})");
        return true;
    }
}
