using System.Globalization;
using System.Text;
using Backend.Players;
using Microsoft.Extensions.Hosting;
using Nexarch.Common.Logging;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Persistence.Sql;

namespace Backend;

/// <summary>
/// Brings the game's catalog to everybody when a backend starts: after it has proved good here, and never in the place of a newer one.
/// </summary>
internal sealed class CatalogPublication(BackendSettings settings, SqlStorage storage, TrialSignIn trial) : IHostedService
{
    private static readonly ILog Log = LastingLog.Of<CatalogPublication>();

    /// <summary>Null where the catalog that everybody has stays.</summary>
    private CatalogDraft? _draft;

    /// <summary>Who plays alone has the catalog that his game has, and doesn't wait until somebody else has tried it.</summary>
    private bool IsForMany => settings.Clients is not null;

    /// <summary>Throws if players could not play with the catalog, which nobody gets yet.</summary>
    public async Task Try() => _draft = await Draw();

    public async Task StartAsync(CancellationToken cancellationToken)
    {
        // Another backend may have been faster, and its catalog be newer than this one.
        while (_draft is { } draft && !PlayerOperations.Repeat(() => Publish(draft))) await Try();
    }

    public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;

    private async Task<CatalogDraft?> Draw()
    {
        var draft = PlayerOperations.Repeat(() => storage.Catalog.Prepare(settings.Game.Catalog));
        if (!IsForMany) return draft;
        if (draft.OutdatedSince.TryGetValue(out var time) && !settings.PublishesOlderCatalog)
        {
            if (!HadInCommon(draft.Base))
            {
                Log.Warn($"The catalog of this backend is older than the one that came on {time:yyyy-MM-dd HH:mm} UTC, which stays. "
                    + "Bring this machine's files up to date; or, if everybody is to have its catalog back, start it once with --older-catalog");
                await trial.Run(storage.Catalog.GetLatest());
                return null;
            }

            Log.Warn("The catalog is again what it was before: the files of this machine, which were up to date, have been changed back");
        }

        if (draft.Changes.Count > 0)
        {
            var warnings = string.Join(
                Environment.NewLine, settings.Game.CheckCatalog(PlayerOperations.Repeat(storage.Catalog.GetLatest)));
            if (warnings.Length > 0) Log.Warn($"The new catalog can be played. Its author should know:{Environment.NewLine}{warnings}");
        }

        await trial.Run(draft.Catalog);
        return draft;
    }

    private bool Publish(CatalogDraft draft)
    {
        var before = storage.Catalog.GetLatest();
        if (!storage.Catalog.Publish(draft)) return false;
        if (!IsForMany) return true;
        if (draft.Changes.Count > 0) Tell(before, draft);
        NoteInCommon(draft.Version);
        return true;
    }

    /// <summary>
    /// Whether this machine had the catalog that everybody has now. If it has another one today, somebody has changed its files since, and
    /// a price that returns is his will. Whoever was left out of an update has an older note or none.
    /// </summary>
    private bool HadInCommon(CatalogVersion version) => settings.CatalogNote is { } note && File.Exists(note)
        && int.TryParse(File.ReadAllText(note), CultureInfo.InvariantCulture, out var noted) && noted == version.Value;

    private void NoteInCommon(CatalogVersion version)
    {
        if (settings.CatalogNote is not { } note) return;
        try
        {
            WholeFile.Write(note, Encoding.UTF8.GetBytes(version.Value.ToString(CultureInfo.InvariantCulture)));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"Earlier prices will need --older-catalog, since nobody can note which catalog this machine has: {error.Message}");
        }
    }

    private void Tell(ICatalog before, CatalogDraft draft)
    {
        Log.Info($"A new catalog was published (version={draft.Catalog.Version},parts={string.Join(' ', draft.Changes.Select(part => part.Id))})");
        var losses = settings.Game.FindLosses(before, draft.Catalog).ToList();
        if (losses.Count > 0) Log.Warn($"With the new catalog players may lose: {string.Join(", ", losses)}");
    }
}
