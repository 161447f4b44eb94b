/*
 * Runs SQL text over one connection and keeps a prepared command for each text until Dispose.
 * Execute, Find and FindAll go through Bind, which looks up or creates the command and sets its
 * arguments. Nothing here locks, and the commands are shared state, so a session serves one thread
 * at a time; SqliteDatabase sees to that with a lock for its reader and a thread for its writer.
 */
using Microsoft.Data.Sqlite;
using Nexarch.Common;

namespace Nexarch.Persistence.Sqlite;

/// <summary>A connection that prepares each statement once. Values are its arguments (?1, ?2 ...), never part of its text.</summary>
internal sealed class SqliteSession : IDisposable
{
    private readonly SqliteConnection _connection;
    private readonly Dictionary<string, SqliteCommand> _commands = new(StringComparer.Ordinal);

    public SqliteSession(string path)
    {
        _connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        _connection.Open();
    }

    /// <summary>
    /// SQLite turns autocommit off between BEGIN and the end of the transaction, so 0 means that
    /// one is open.
    /// </summary>
    public bool IsInTransaction => SQLitePCL.raw.sqlite3_get_autocommit(_connection.Handle) == 0;

    /// <summary>Returns the number of rows that were changed.</summary>
    public int Execute(string sql, params ReadOnlySpan<object?> arguments) => Bind(sql, arguments).ExecuteNonQuery();

    public Option<T> Find<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> arguments)
    {
        // Closing the rows frees the cached command for its next run; until then read must not run
        // the same text.
        using var rows = Bind(sql, arguments).ExecuteReader();
        return rows.Read() ? Option.Some(read(rows)) : default;
    }

    public List<T> FindAll<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> arguments)
    {
        using var rows = Bind(sql, arguments).ExecuteReader();
        var found = new List<T>();
        while (rows.Read())
        {
            found.Add(read(rows));
        }

        return found;
    }

    /// <summary>After some errors, such as a full disk, SQLite has already ended the transaction.</summary>
    public void EndTransaction(string end)
    {
        // COMMIT or ROLLBACK without a transaction is itself an error, and would hide the one that
        // the caller is handling.
        if (IsInTransaction)
        {
            Execute(end);
        }
    }

    public void Dispose()
    {
        foreach (var command in _commands.Values)
        {
            command.Dispose();
        }

        _connection.Dispose();
    }

    private SqliteCommand Bind(string sql, ReadOnlySpan<object?> arguments)
    {
        if (!_commands.TryGetValue(sql, out var command))
        {
            command = new SqliteCommand(sql, _connection);
            // The first call fixes how many parameters a text has, so later calls must pass as
            // many arguments.
            for (var number = 1; number <= arguments.Length; number++)
            {
                command.Parameters.Add(new SqliteParameter { ParameterName = $"?{number}" });
            }

            _commands.Add(sql, command);
        }

        for (var position = 0; position < arguments.Length; position++)
        {
            command.Parameters[position].Value = arguments[position] ?? DBNull.Value;
        }

        return command;
    }
}

/// <summary>Reads columns as the types that the domain has.</summary>
internal static class SqliteRowExtensions
{
    public static byte[] GetBytes(this SqliteDataReader row, int column) => row.GetFieldValue<byte[]>(column);

    /// <summary>
    /// The column holds ticks that are already UTC; nothing is converted.
    /// </summary>
    public static DateTime GetTime(this SqliteDataReader row, int column) => new(row.GetInt64(column), DateTimeKind.Utc);

    public static Option<T> GetOptional<T>(this SqliteDataReader row, int column, Func<int, T> read) =>
        row.IsDBNull(column) ? default : Option.Some(read(column));
}
