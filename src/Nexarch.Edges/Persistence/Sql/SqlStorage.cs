namespace Nexarch.Persistence.Sql;

/// <summary>Everything that a backend stores. An operation's changes are written in one database transaction.</summary>
public sealed class SqlStorage : IDisposable
{
    private readonly SqlDatabase _database;

    /// <summary>One backend's own database: a SQLite file, which is created if there is none.</summary>
    public SqlStorage(string path)
        : this(new SqliteDatabase(path))
    {
    }

    private SqlStorage(SqlDatabase database)
    {
        _database = database;
        Players = new SqlPlayerDataRepository(_database);
        Purchases = new SqlPlayerPurchaseRepository(_database);
        GameResults = new SqlPlayerGameResultsRepository(_database);
        Tasks = new SqlPlayerTasksRepository(_database);
        Catalog = new SqlCatalogRepository(_database);
        InstallTokens = new SqlInstallTokens(_database);
        PlatformAccounts = new SqlPlatformAccounts(_database);
        Squads = new SqlSquadRepository(_database);
        Games = new SqlGameRepository(_database);
        Requests = new SqlRequests(_database);
        Queries = new SqlQueries(_database);
    }

    public IPlayerDataRepository Players { get; }

    public IPlayerPurchaseRepository Purchases { get; }

    public IPlayerGameResultsRepository GameResults { get; }

    public SqlPlayerTasksRepository Tasks { get; }

    public SqlCatalogRepository Catalog { get; }

    public SqlInstallTokens InstallTokens { get; }

    public SqlPlatformAccounts PlatformAccounts { get; }

    public SqlSquadRepository Squads { get; }

    public SqlGameRepository Games { get; }

    public SqlRequests Requests { get; }

    public SqlQueries Queries { get; }

    /// <summary>A database that several backends share. The first of them creates its tables.</summary>
    public static SqlStorage Connect(string connectionString) => new(new PostgresDatabase(connectionString));

    public void Dispose() => _database.Dispose();
}
