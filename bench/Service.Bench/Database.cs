/*
 * Lets the same SQL run on SQLite and on PostgreSQL. Open picks the kind, and Create hides how
 * each binds its parameters, so callers need not know which one they have.
 */
using System.Data.Common;
using Microsoft.Data.Sqlite;
using Nexarch.Persistence.Sql;
using Npgsql;

namespace Service.Bench;

/// <summary>A backend's database, of whichever kind it is. Parameters are called $1, $2 and so on.</summary>
internal static class Database
{
    /// <param name="database">The whole path of a file, or a connection string.</param>
    public static DbConnection Open(string database)
    {
        // What FindFile doesn't take for a file is used as a connection string. Without pooling,
        // closing the connection also lets go of the file.
        DbConnection connection = SqlStorage.FindFile(database) is { } file
            ? new SqliteConnection($"Data Source={file};Pooling=False")
            : new NpgsqlConnection(database);
        connection.Open();
        return connection;
    }

    public static int Count(this DbConnection connection, string sql) => connection.ReadAll(sql, row => row.GetInt32(0))[0];

    /// <summary>
    /// Reads all rows before it returns, so the connection is free for another query, even inside a
    /// loop over the result.
    /// </summary>
    public static List<T> ReadAll<T>(this DbConnection connection, string sql, Func<DbDataReader, T> read, params object[] values)
    {
        using var command = Create(connection, sql, values);
        using var rows = command.ExecuteReader();
        var found = new List<T>();
        while (rows.Read()) found.Add(read(rows));
        return found;
    }

    public static void Execute(this DbConnection connection, string sql, params object[] values)
    {
        using var command = Create(connection, sql, values);
        command.ExecuteNonQuery();
    }

    private static DbCommand Create(DbConnection connection, string sql, object[] values)
    {
        var command = connection.CreateCommand();
        command.CommandText = sql;
        foreach (var (index, value) in values.Index())
        {
            // SQLite finds a parameter by its name, $1 for index 0; Npgsql takes unnamed ones by
            // position, so the order of values counts.
            command.Parameters.Add(command is SqliteCommand
                ? new SqliteParameter($"${index + 1}", value)
                : new NpgsqlParameter { Value = value });
        }

        return command;
    }
}
