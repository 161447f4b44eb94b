using System.Security.Cryptography;
using System.Text;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Serialization;

namespace Nexarch.Persistence.Sql;

/// <summary>
/// Stores the catalog part by part. Each change gives its part a later version than the catalog had; a deleted part stays, empty, so that
/// clients hear of it.
/// </summary>
public sealed class SqlCatalogRepository : ICatalogRepository
{
    /// <summary>Every operation asks for the catalog. What another process changed is seen after so long.</summary>
    private const long MaxAgeMs = 1000;

    private static readonly DateTime FirstVersion = new(2020, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    private readonly SqlDatabase _database;

    private volatile ICatalog _latest = Catalog.Empty;
    private long _checkedAt = -MaxAgeMs;

    internal SqlCatalogRepository(SqlDatabase database) => _database = database;

    /// <summary>Builds the catalog only when a part has changed since, whichever program changed it.</summary>
    public ICatalog GetLatest()
    {
        var now = Environment.TickCount64;
        if (now - Volatile.Read(ref _checkedAt) >= MaxAgeMs)
        {
            if (_latest.Version != _database.Read(FindVersion)) _latest = Load();

            Volatile.Write(ref _checkedAt, now);
        }

        return _latest;
    }

    public CatalogVersion Save(CatalogPartId id, ICatalogData data) => Change(id, data, deleted: false);

    public CatalogVersion Delete(CatalogPartId id) => Change(id, CatalogData.Empty, deleted: true);

    /// <summary>
    /// What the catalog would be if it consisted of exactly these parts. Those that are stored alike keep their version, and parts that
    /// can't be joined are refused.
    /// </summary>
    public CatalogDraft Prepare(IReadOnlyDictionary<CatalogPartId, ICatalogData> authored)
    {
        // As they would come back from here: an author may say in two ways what is stored in one.
        var parts = authored.ToDictionary(
            part => part.Key, part => (ICatalogData)Serializer.CatalogFromBytes(Serializer.CatalogToBytes(part.Value)));
        var (stored, outdatedSince) = _database.Read(session => (LoadParts(session), session.Find(
            "SELECT (SELECT max(published_at) FROM published_catalogs) FROM published_catalogs WHERE digest = $1",
            row => row.GetTime(0),
            Digest(parts.Select(part => (part.Key, part.Value))))));
        var newest = stored.Select(part => part.Version).DefaultIfEmpty(CatalogVersion.Initial).Max();
        var version = After(newest);
        // One part may hide what another one sets: clients have to get that one again.
        var turned = FindHidden(parts.Values).ToHashSet();
        turned.SymmetricExceptWith(FindHidden(stored.Select(old => old.Data)));
        var changes = parts
            .Where(part => !stored.Any(old => old.Id == part.Key && !old.Deleted && IsSame(old.Data, part.Value))
                || part.Value.Settings.Any(setting => turned.Contains(setting.Key)))
            .Select(part => new CatalogPart(part.Key, version = version.Increment(), part.Value, deleted: false))
            .Concat(stored
                .Where(old => !old.Deleted && !parts.ContainsKey(old.Id))
                .Select(old => new CatalogPart(old.Id, version = version.Increment(), CatalogData.Empty, deleted: true)))
            .ToList();
        if (changes.Count == 0) return new(GetLatest(), newest, changes, default);
        var kept = stored.ExceptBy(changes.Select(change => change.Id), old => old.Id);
        return new(Join(kept.Concat(changes)), newest, changes, outdatedSince);
    }

    /// <summary>
    /// Everybody gets all changes of a draft at once. False if the catalog is another one by now: then a new draft is needed.
    /// </summary>
    public bool Publish(CatalogDraft draft)
    {
        var isPublished = draft.Changes.Count == 0 || _database.WriteAlone(session =>
        {
            if (FindVersion(session) != draft.Base) return false;

            // What makes room is older from now on.
            NotePublished(session, LoadParts(session));
            foreach (var part in draft.Changes) Store(session, part);
            NotePublished(session, LoadParts(session));
            return true;
        });
        if (isPublished && draft.Changes.Count > 0) _latest = draft.Catalog;
        return isPublished;
    }

    /// <summary>Makes the catalog consist of exactly these parts, whatever it was.</summary>
    public CatalogVersion Publish(IReadOnlyDictionary<CatalogPartId, ICatalogData> parts)
    {
        while (true)
        {
            var draft = Prepare(parts);
            if (Publish(draft)) return draft.Catalog.Version;
        }
    }

    private static CatalogVersion FindVersion(SqlSession session) =>
        session.Find("SELECT coalesce(max(version), 0) FROM catalog_parts", row => CatalogVersion.ValueOf(row.GetInt32(0))).Value;

    /// <summary>
    /// Versions follow the clock. Clients and match servers keep what they have by its version, so none may come again with another
    /// content, not even after an older database was restored or an empty one took its place. Where the clock was ahead and has not come as
    /// far again, chance keeps them apart.
    /// </summary>
    private static CatalogVersion After(CatalogVersion version)
    {
        var now = (int)Math.Min((DateTime.UtcNow - FirstVersion).TotalSeconds, int.MaxValue / 2);
        return CatalogVersion.ValueOf(version.Value < now ? now : version.Value + Random.Shared.Next(1, 1 << 16));
    }

    private static void Store(SqlSession session, ICatalogPart part) => session.Execute(
        """
        INSERT INTO catalog_parts VALUES ($1, $2, $3, $4) ON CONFLICT (part_id)
        DO UPDATE SET version = excluded.version, deleted = excluded.deleted, data = excluded.data
        """,
        part.Id.Value,
        part.Version.Value,
        part.Deleted,
        Serializer.CatalogToBytes(part));

    private static void NotePublished(SqlSession session, IEnumerable<CatalogPart> parts) => session.Execute(
        "INSERT INTO published_catalogs VALUES ($1, $2) ON CONFLICT (digest) DO UPDATE SET published_at = excluded.published_at",
        Digest(parts.Where(part => !part.Deleted).Select(part => (part.Id, (ICatalogData)part))),
        DateTime.UtcNow.Ticks);

    /// <summary>Tells one content from another, whoever brings it and whenever.</summary>
    private static byte[] Digest(IEnumerable<(CatalogPartId Id, ICatalogData Data)> parts)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var (id, data) in parts.OrderBy(part => part.Id.Value, StringComparer.Ordinal))
        {
            hash.AppendData(SHA256.HashData(Encoding.UTF8.GetBytes(id.Value)));
            hash.AppendData(SHA256.HashData(Serializer.CatalogToBytes(data)));
        }

        return hash.GetHashAndReset();
    }

    private static IEnumerable<BundlePath> FindHidden(IEnumerable<ICatalogData> parts) =>
        parts.SelectMany(part => part.SettingsHiddenFromClient);

    private static bool IsSame(ICatalogData left, ICatalogData right) =>
        Serializer.CatalogToBytes(left).AsSpan().SequenceEqual(Serializer.CatalogToBytes(right));

    private static List<CatalogPart> LoadParts(SqlSession session) => session.FindAll(
        "SELECT part_id, version, data, deleted FROM catalog_parts",
        row => new CatalogPart(
            CatalogPartId.ValueOf(row.GetString(0)),
            CatalogVersion.ValueOf(row.GetInt32(1)),
            Serializer.CatalogFromBytes(row.GetBytes(2)),
            row.GetInt32(3) != 0));

    /// <summary>A part that can't be joined with the others is refused here: stored, it would stop every player.</summary>
    private CatalogVersion Change(CatalogPartId id, ICatalogData data, bool deleted)
    {
        var changed = _database.WriteAlone(session =>
        {
            var version = After(FindVersion(session));
            Store(session, new CatalogPart(id, version, data, deleted));
            Join(LoadParts(session));
            return version;
        });
        Volatile.Write(ref _checkedAt, -MaxAgeMs);
        return changed;
    }

    private Catalog Load() => Join(_database.Read(LoadParts));

    /// <summary>Databases sort in their own ways, and the order of the parts is that of the things in the store.</summary>
    private static Catalog Join(IEnumerable<CatalogPart> parts) =>
        Catalog.FromParts(parts.OrderBy(part => part.Id.Value, StringComparer.Ordinal));
}
