namespace Nexarch.Persistence.Sql;

/// <summary>Everything that a backend stores. An operation's changes are written in one database transaction.</summary>
public sealed class SqlStorage : IDisposable
{
    /// <summary>One backend's own database: a SQLite file, which is created if there is none.</summary>
    public SqlStorage(string path)
        : this(new SqliteDatabase(path))
    {
    }

    private SqlStorage(SqlDatabase database)
    {
        Database = database;
        Players = new SqlPlayerDataRepository(database);
        Purchases = new SqlPlayerPurchaseRepository(database);
        GameResults = new SqlPlayerGameResultsRepository(database);
        Tasks = new SqlPlayerTasksRepository(database);
        Catalog = new SqlCatalogRepository(database);
        InstallTokens = new SqlInstallTokens(database);
        PlatformAccounts = new SqlPlatformAccounts(database);
        Squads = new SqlSquadRepository(database);
        Games = new SqlGameRepository(database);
        Requests = new SqlRequests(database);
        Orders = new SqlOrders(database);
        Queries = new SqlQueries(database);
        History = new SqlHistory(database);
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

    public SqlOrders Orders { get; }

    public SqlQueries Queries { get; }

    public SqlHistory History { get; }

    /// <summary>A database that several backends share. The first of them creates its tables.</summary>
    public static SqlStorage Connect(string connectionString) => new(new PostgresDatabase(connectionString));

    /// <param name="address">The whole path of a file, or a connection string.</param>
    public static SqlStorage Open(string address) => FindFile(address) is { } file ? new(file) : Connect(address);

    /// <summary>Null for a connection string.</summary>
    public static string? FindFile(string address) => Path.IsPathRooted(address) ? address : null;

    /// <summary>
    /// Runs an operation whose changes to a player may still be on their way to the disk when it is over: its thread is free for the next
    /// one meanwhile. Nobody may hear of the result before the task is done. If that fails, nothing has changed.
    /// </summary>
    public static (T Result, Task IsStored) WithoutWaiting<T>(Func<T> operation) => Promises.Collect(operation);

    internal SqlDatabase Database { get; }

    public void Dispose() => Database.Dispose();
}
