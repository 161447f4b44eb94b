using Nexarch.Domain.Model.Catalogs;
using Nexarch.Serialization;

namespace Nexarch.Persistence.Sqlite;

/// <summary>
/// Stores the catalog part by part. Each change gives its part the next version of the catalog; a deleted part stays, empty, so that
/// clients hear of it.
/// </summary>
public sealed class SqliteCatalogRepository : ICatalogRepository
{
    private readonly SqliteDatabase _database;
    private volatile Catalog _latest = Catalog.Empty;

    internal SqliteCatalogRepository(SqliteDatabase database) => _database = database;

    /// <summary>Builds the catalog only when a part has changed since, whichever program changed it.</summary>
    public ICatalog GetLatest()
    {
        var latest = _latest;
        return latest.Version == _database.Read(FindVersion) ? latest : _latest = Load();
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

    private static CatalogVersion FindVersion(SqliteSession session) =>
        session.Find("SELECT ifnull(max(version), 0) FROM catalog_parts", row => CatalogVersion.ValueOf(row.GetInt32(0))).Value;

    private static bool IsSame(ICatalogData left, ICatalogData right) =>
        Serializer.CatalogToBytes(left).AsSpan().SequenceEqual(Serializer.CatalogToBytes(right));

    private static List<CatalogPart> LoadParts(SqliteSession session) => session.FindAll(
        "SELECT part_id, version, data, deleted FROM catalog_parts ORDER BY part_id",
        row => new CatalogPart(
            CatalogPartId.ValueOf(row.GetString(0)),
            CatalogVersion.ValueOf(row.GetInt32(1)),
            Serializer.CatalogFromBytes(row.GetBytes(2)),
            row.GetBoolean(3)));

    /// <summary>All changes or none. Parts that can't be joined are refused here: stored, they would stop every player.</summary>
    private CatalogVersion Change(
        Func<IReadOnlyCollection<CatalogPart>, IReadOnlyCollection<(CatalogPartId Id, ICatalogData Data, bool Deleted)>> findChanges) =>
        _database.Write(session =>
        {
            var version = FindVersion(session);
            foreach (var (id, data, deleted) in findChanges(LoadParts(session)))
            {
                version = version.Increment();
                session.Execute(
                    "INSERT OR REPLACE INTO catalog_parts VALUES (?1, ?2, ?3, ?4)",
                    id.Value,
                    version.Value,
                    deleted,
                    Serializer.CatalogToBytes(data));
            }

            Catalog.FromParts(LoadParts(session));
            return version;
        });

    private Catalog Load() => Catalog.FromParts(_database.Read(LoadParts));
}
