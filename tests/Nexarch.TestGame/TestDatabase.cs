using Testing;

namespace Nexarch.TestGame;

/// <summary>
/// An empty database for one test. It is a SQLite file, or with TEST_DATABASE=postgres a database of a PostgreSQL server that lives as long
/// as this process: so every test that stores something runs on both.
/// </summary>
public sealed class TestDatabase : IDisposable
{
    private readonly TemporaryFolder _folder = new();

    public TestDatabase() =>
        Address = IsPostgres ? PostgresServer.Instance.CreateDatabase() : _folder["backend.db"];

    public static bool IsPostgres => Environment.GetEnvironmentVariable("TEST_DATABASE") == "postgres";

    /// <summary>A file's path, or a connection string.</summary>
    public string Address { get; }

    public void Dispose() => _folder.Dispose();
}
