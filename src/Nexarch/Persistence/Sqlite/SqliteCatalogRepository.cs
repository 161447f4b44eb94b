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

    public CatalogVersion Save(CatalogPartId id, ICatalogData data) => Save(id, data, deleted: false);

    public CatalogVersion Delete(CatalogPartId id) => Save(id, CatalogData.Empty, deleted: true);

    private static CatalogVersion FindVersion(SqliteSession session) =>
        session.Find("SELECT ifnull(max(version), 0) FROM catalog_parts", row => CatalogVersion.ValueOf(row.GetInt32(0))).Value;

    private CatalogVersion Save(CatalogPartId id, ICatalogData data, bool deleted) => _database.Write(session =>
    {
        var version = FindVersion(session).Increment();
        session.Execute(
            "INSERT OR REPLACE INTO catalog_parts VALUES (?1, ?2, ?3, ?4)",
            id.Value,
            version.Value,
            deleted,
            Serializer.CatalogToBytes(data));
        return version;
    });

    private Catalog Load() => Catalog.FromParts(_database.Read(session => session.FindAll(
        "SELECT part_id, version, data, deleted FROM catalog_parts ORDER BY part_id",
        row => new CatalogPart(
            CatalogPartId.ValueOf(row.GetString(0)),
            CatalogVersion.ValueOf(row.GetInt32(1)),
            Serializer.CatalogFromBytes(row.GetBytes(2)),
            row.GetBoolean(3)))));
}
