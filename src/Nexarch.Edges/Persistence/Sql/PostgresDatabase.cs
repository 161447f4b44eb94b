using System.Collections.Concurrent;
using System.Data;
using Npgsql;

namespace Nexarch.Persistence.Sql;

/// <summary>A PostgreSQL database, which several backends share. Its server commits together what comes at once.</summary>
internal sealed class PostgresDatabase : SqlDatabase
{
    private const int Connections = 40;

    private const string LockOthersOut = $"SELECT pg_advisory_xact_lock({PostgresLocks.Change})";

    /// <summary>What the server says to whom it has ended for idle_in_transaction_session_timeout.</summary>
    private const string IdleTooLong = "25P03";

    private readonly string _connectionString;
    private readonly SemaphoreSlim _free = new(Connections);
    private readonly ConcurrentBag<Connection> _idle = [];

    public PostgresDatabase(string connectionString)
    {
        _connectionString = new NpgsqlConnectionStringBuilder(connectionString) { Pooling = false, MaxAutoPrepare = 64 }.ToString();
        WriteAlone(UpdateSchema);
    }

    public override T Read<T>(Func<SqlSession, T> read) => Run("BEGIN ISOLATION LEVEL REPEATABLE READ READ ONLY", read);

    public override T Write<T>(Func<SqlSession, T> write) => Run("BEGIN", write);

    public override T WriteAlone<T>(Func<SqlSession, T> write) => Write(session =>
    {
        session.Execute(LockOthersOut);
        return write(session);
    });

    /// <summary>The server's own clean-up does that in time.</summary>
    public override void EraseDeleted()
    {
    }

    public override void Dispose()
    {
        while (_idle.TryTake(out var connection)) connection.Session.Dispose();
    }

    /// <summary>What SQLite's schema says in the words of PostgreSQL. Where rows have an order of their own, a column keeps it.</summary>
    private static string Translate(string schema) => schema
        .Replace(") STRICT, WITHOUT ROWID;", ");")
        .Replace("\n) STRICT;", ",\n  rowid BIGINT GENERATED ALWAYS AS IDENTITY\n);")
        .Replace(" INTEGER", " BIGINT")
        .Replace(" BLOB", " BYTEA");

    private static bool UpdateSchema(SqlSession session)
    {
        session.Execute("CREATE TABLE IF NOT EXISTS schema_version (version INTEGER NOT NULL)");
        var version = session.Find("SELECT version FROM schema_version", row => row.GetInt32(0)).GetOrElse(0);
        foreach (var step in SqlSchema.StepsFrom(version)) session.Execute(Translate(step));

        session.Execute("DELETE FROM schema_version");
        session.Execute("INSERT INTO schema_version VALUES ($1)", SqlSchema.Version);
        return true;
    }

    private T Run<T>(string begin, Func<SqlSession, T> body)
    {
        _free.Wait();
        try
        {
            var connection = _idle.TryTake(out var idle) ? idle : Open();
            try
            {
                connection.Session.Execute(begin);
                var result = body(connection.Session);
                connection.Session.Execute("COMMIT");
                _idle.Add(connection);
                return result;
            }
            catch (PostgresException error) when (error.SqlState == IdleTooLong)
            {
                GiveBack(connection);
                // This process was frozen for a while. Nothing has changed, and the operation can be repeated, which its type does not say.
                throw new NpgsqlException(error.MessageText, new TimeoutException(error.MessageText, error));
            }
            catch
            {
                GiveBack(connection);
                throw;
            }
        }
        finally
        {
            _free.Release();
        }
    }

    /// <summary>A connection that was cut can't be told to forget its transaction; the server does that by itself.</summary>
    private void GiveBack(Connection connection)
    {
        try
        {
            if (connection.Link.State == ConnectionState.Open)
            {
                connection.Session.Execute("ROLLBACK");
                _idle.Add(connection);
                return;
            }
        }
        catch (NpgsqlException)
        {
            // It was cut just now.
        }

        // Most often the server has gone, and the idle ones were cut too: each would cost somebody a failure.
        connection.Session.Dispose();
        Dispose();
    }

    private Connection Open()
    {
        var link = new NpgsqlConnection(_connectionString);
        link.Open();
        return new(link, new SqlSession(link, _ => new NpgsqlParameter()));
    }

    private sealed record Connection(NpgsqlConnection Link, SqlSession Session);
}
