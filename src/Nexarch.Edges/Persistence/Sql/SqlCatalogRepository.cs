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

    private volatile Catalog _latest = Catalog.Empty;
    private long _checkedAt = -MaxAgeMs;

    internal SqlCatalogRepository(SqlDatabase database) => _database = database;

    /// <summary>Builds the catalog only when a part has changed since, whichever program changed it.</summary>
    public ICatalog GetLatest()
    {
        var now = Environment.TickCount64;
        if (now - Volatile.Read(ref _checkedAt) >= MaxAgeMs)
        {
            if (_latest.Version != _database.Read(FindVersion))
            {
                _latest = Load();
            }

            Volatile.Write(ref _checkedAt, now);
        }

        return _latest;
    }

    public CatalogVersion Save(CatalogPartId id, ICatalogData data) => Change(_ => [(id, data, false)]);

    public CatalogVersion Delete(CatalogPartId id) => Change(_ => [(id, CatalogData.Empty, true)]);

    /// <summary>Makes the catalog consist of exactly these parts. Those that are stored alike keep their version.</summary>
    public CatalogVersion Publish(IReadOnlyDictionary<CatalogPartId, ICatalogData> parts) => Change(stored =>
    [
        .. parts
            .Where(part => !stored.Any(old => old.Id == part.Key && !old.Deleted && IsSame(old.Data, part.Value)))
            .Select(part => (part.Key, part.Value, false)),
        .. stored.Where(old => !old.Deleted && !parts.ContainsKey(old.Id)).Select(old => (old.Id, (ICatalogData)CatalogData.Empty, true)),
    ]);

    private static CatalogVersion FindVersion(SqlSession session) =>
        session.Find("SELECT coalesce(max(version), 0) FROM catalog_parts", row => CatalogVersion.ValueOf(row.GetInt32(0))).Value;

    /// <summary>
    /// Versions follow the clock. Clients and match servers keep what they have by its version, so none may come again with another
    /// content, not even after an older database was restored or an empty one took its place.
    /// </summary>
    private static CatalogVersion After(CatalogVersion version) =>
        CatalogVersion.ValueOf(Math.Max(version.Value + 1, (int)Math.Min((DateTime.UtcNow - FirstVersion).TotalSeconds, int.MaxValue / 2)));

    private static bool IsSame(ICatalogData left, ICatalogData right) =>
        Serializer.CatalogToBytes(left).AsSpan().SequenceEqual(Serializer.CatalogToBytes(right));

    private static List<CatalogPart> LoadParts(SqlSession session) => session.FindAll(
        "SELECT part_id, version, data, deleted FROM catalog_parts ORDER BY part_id",
        row => new CatalogPart(
            CatalogPartId.ValueOf(row.GetString(0)),
            CatalogVersion.ValueOf(row.GetInt32(1)),
            Serializer.CatalogFromBytes(row.GetBytes(2)),
            row.GetInt32(3) != 0));

    /// <summary>All changes or none. Parts that can't be joined are refused here: stored, they would stop every player.</summary>
    private CatalogVersion Change(
        Func<IReadOnlyCollection<CatalogPart>, IReadOnlyCollection<(CatalogPartId Id, ICatalogData Data, bool Deleted)>> findChanges)
    {
        var changed = _database.WriteAlone(session =>
        {
            var version = FindVersion(session);
            foreach (var (id, data, deleted) in findChanges(LoadParts(session)))
            {
                version = After(version);
                session.Execute(
                    """
                    INSERT INTO catalog_parts VALUES ($1, $2, $3, $4) ON CONFLICT (part_id)
                    DO UPDATE SET version = excluded.version, deleted = excluded.deleted, data = excluded.data
                    """,
                    id.Value,
                    version.Value,
                    deleted,
                    Serializer.CatalogToBytes(data));
            }

            Catalog.FromParts(LoadParts(session));
            return version;
        });
        Volatile.Write(ref _checkedAt, -MaxAgeMs);
        return changed;
    }

    private Catalog Load() => Catalog.FromParts(_database.Read(LoadParts));
}
