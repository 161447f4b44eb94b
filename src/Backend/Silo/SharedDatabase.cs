using Nexarch.Common.Logging;
using Nexarch.Persistence.Sql;
using Npgsql;

namespace Backend.Silo;

/// <summary>
/// Keeps backends that don't know of each other from one PostgreSQL database: each would find opponents for players of its own alone. One
/// that is alone has a lock for itself, and those that belong together share it. The server gives it back when its owner's connection ends.
/// </summary>
internal sealed class SharedDatabase(BackendSettings settings) : IDisposable
{
    /// <summary>Without these the server would wait for hours for a machine that has lost its power.</summary>
    private const string NoticeDeath = "SET tcp_keepalives_idle = 3; SET tcp_keepalives_interval = 1; SET tcp_keepalives_count = 3";

    private const string FindOwner =
        $"""
        SELECT coalesce('at ' || host(client_addr), 'on this machine') FROM pg_locks JOIN pg_stat_activity USING (pid)
        WHERE locktype = 'advisory' AND objid = {PostgresLocks.Ownership} AND granted AND datname = current_database() LIMIT 1
        """;

    /// <summary>In so many seconds the server has noticed that somebody is dead.</summary>
    private const int Tries = 8;

    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(1);

    private static readonly ILog Log = LastingLog.Of<SharedDatabase>();

    private readonly string _take = settings.Address is null
        ? $"SELECT pg_try_advisory_lock({PostgresLocks.Ownership})"
        : $"SELECT pg_try_advisory_lock_shared({PostgresLocks.Ownership})";

    private readonly CancellationTokenSource _disposing = new();
    private NpgsqlConnection? _connection;
    private Task? _keeping;

    /// <summary>Throws an <see cref="IOException"/> that says who has the database. May be asked again; from then on it is kept.</summary>
    public async Task Take(CancellationToken stopping)
    {
        if (_keeping is not null) return;
        for (var tries = 1; !await TryTake(); tries++)
        {
            if (tries == Tries) throw new IOException(await Describe());
            await Task.Delay(Pause, stopping);
        }

        _keeping = Keep();
    }

    public void Dispose()
    {
        _disposing.Cancel();
        _connection?.Dispose();
    }

    private async Task<bool> TryTake()
    {
        if (_connection is null)
        {
            var connection = new NpgsqlConnection(new NpgsqlConnectionStringBuilder(settings.Database) { Pooling = false }.ToString());
            try
            {
                await connection.OpenAsync(_disposing.Token);
                await Ask(connection, NoticeDeath);
            }
            catch
            {
                await connection.DisposeAsync();
                throw;
            }

            _connection = connection;
        }

        return await Ask(_connection, _take) is true;
    }

    private async Task<string> Describe() => $"The database belongs to the backend {await Ask(_connection!, FindOwner) ?? "that just ended"}. "
        + "Several share it where each was started with its own --address.";

    /// <summary>When the server was restarted, everybody has to take his lock anew, and somebody else may have been faster.</summary>
    private async Task Keep()
    {
        for (var tries = 0; !_disposing.IsCancellationRequested;)
        {
            try
            {
                await Task.Delay(Pause, _disposing.Token);
                if (_connection is not null && tries == 0) await Ask(_connection, "SELECT 1");
                else if (await TryTake()) tries = 0;
                else if (++tries == Tries) Log.Error($"{await Describe()} End one of them");
            }
            catch (Exception)
            {
                // The database is away, as others say.
                _connection?.Dispose();
                _connection = null;
            }
        }
    }

    private async Task<object?> Ask(NpgsqlConnection connection, string sql)
    {
        await using var command = new NpgsqlCommand(sql, connection);
        return await command.ExecuteScalarAsync(_disposing.Token);
    }
}
