using System.Data.Common;
using Nexarch.Common;

namespace Nexarch.Persistence.Sql;

/// <summary>A connection that makes each command once. Values are its arguments ($1, $2 ...), never part of its text.</summary>
internal sealed class SqlSession(DbConnection connection, Func<int, DbParameter> createParameter) : IDisposable
{
    private readonly Dictionary<string, DbCommand> _commands = new(StringComparer.Ordinal);

    /// <summary>Returns the number of rows that were changed.</summary>
    public int Execute(string sql, params ReadOnlySpan<object?> arguments) => Bind(sql, arguments).ExecuteNonQuery();

    public Option<T> Find<T>(string sql, Func<DbDataReader, T> read, params ReadOnlySpan<object?> arguments)
    {
        using var rows = Bind(sql, arguments).ExecuteReader();
        return rows.Read() ? Option.Some(read(rows)) : default;
    }

    public List<T> FindAll<T>(string sql, Func<DbDataReader, T> read, params ReadOnlySpan<object?> arguments) =>
        [.. Enumerate(sql, read, arguments)];

    /// <summary>As <see cref="FindAll{T}"/>, for whoever may have enough before the last row. Nothing else may be asked meanwhile.</summary>
    public IEnumerable<T> Enumerate<T>(string sql, Func<DbDataReader, T> read, params ReadOnlySpan<object?> arguments) =>
        Enumerate(Bind(sql, arguments), read);

    public void Dispose()
    {
        foreach (var command in _commands.Values) command.Dispose();

        connection.Dispose();
    }

    private static IEnumerable<T> Enumerate<T>(DbCommand command, Func<DbDataReader, T> read)
    {
        using var rows = command.ExecuteReader();
        while (rows.Read()) yield return read(rows);
    }

    private DbCommand Bind(string sql, ReadOnlySpan<object?> arguments)
    {
        if (!_commands.TryGetValue(sql, out var command))
        {
            command = connection.CreateCommand();
            command.CommandText = sql;
            for (var number = 1; number <= arguments.Length; number++) command.Parameters.Add(createParameter(number));

            _commands.Add(sql, command);
        }

        for (var position = 0; position < arguments.Length; position++)
        {
            command.Parameters[position].Value = arguments[position] switch
            {
                null => DBNull.Value,
                bool flag => flag ? 1 : 0,

                // Such a character can be in a protected name, and PostgreSQL knows none.
                string text => text.Replace('\0', '\uFFFD'),
                var value => value,
            };
        }

        return command;
    }
}

/// <summary>Reads columns as the types that the domain has.</summary>
internal static class SqlRowExtensions
{
    public static byte[] GetBytes(this DbDataReader row, int column) => row.GetFieldValue<byte[]>(column);

    public static DateTime GetTime(this DbDataReader row, int column) => new(row.GetInt64(column), DateTimeKind.Utc);

    public static Option<T> GetOptional<T>(this DbDataReader row, int column, Func<int, T> read) =>
        row.IsDBNull(column) ? default : Option.Some(read(column));
}
