/*
 * Opens one SqliteDatabase and gives it to each repository, so that they share its connections,
 * its lock and its writer thread.
 */
namespace Nexarch.Persistence.Sqlite;

/// <summary>Everything that a backend stores, in one SQLite file. An operation's changes are written in one database transaction.</summary>
public sealed class SqliteStorage : IDisposable
{
    private readonly SqliteDatabase _database;

    /// <summary>Creates the file if there is none.</summary>
    public SqliteStorage(string path)
    {
        // This comes first, since the repositories need it. If it throws, as for an unknown schema
        // version, it has closed its connections itself and nothing is left to clean up here.
        _database = new SqliteDatabase(path);
        Players = new SqlitePlayerDataRepository(_database);
        Purchases = new SqlitePlayerPurchaseRepository(_database);
        GameResults = new SqlitePlayerGameResultsRepository(_database);
        Tasks = new SqlitePlayerTasksRepository(_database);
        Catalog = new SqliteCatalogRepository(_database);
        InstallTokens = new SqliteInstallTokens(_database);
        Squads = new SqliteSquadRepository(_database);
        Queries = new SqliteQueries(_database);
    }

    public IPlayerDataRepository Players { get; }

    public IPlayerPurchaseRepository Purchases { get; }

    public IPlayerGameResultsRepository GameResults { get; }

    public SqlitePlayerTasksRepository Tasks { get; }

    public SqliteCatalogRepository Catalog { get; }

    public SqliteInstallTokens InstallTokens { get; }

    public SqliteSquadRepository Squads { get; }

    public SqliteQueries Queries { get; }

    /// <summary>
    /// Waits for the writes already queued. The repositories can't be used afterwards, for their
    /// database is closed with it.
    /// </summary>
    public void Dispose() => _database.Dispose();
}
