/*
 * Runs one throwaway PostgreSQL server for the whole process, in a temporary folder and reached by
 * a Unix socket. The first use of Instance starts it through a shell script and waits until it
 * answers. Tests should look at IsInstalled first, then call CreateDatabase for an empty database
 * of their own.
 */
using System.Diagnostics;
using Npgsql;

namespace Nexarch.TestGame;

/// <summary>A PostgreSQL server of this process's own: no port, and gone with the process, however that ends.</summary>
public sealed class PostgresServer
{
    /// <summary>Why a test is skipped.</summary>
    public const string Missing = "PostgreSQL is not installed: apt-get install postgresql";

    /// <summary>PostgreSQL refuses to run as root. The pipe closes when this process is gone.</summary>
    private const string Script =
        """
        initdb -D "$0/data" -U postgres --auth trust -E UTF8 --locale C.UTF-8 --no-sync >/dev/null
        postgres -D "$0/data" -k "$0" -c listen_addresses= -c fsync=off -c max_connections=500 2>"$0/log" & server=$!
        read -r _; kill -QUIT $server; wait $server; rm -rf "$0"
        """;

    /// <summary>
    /// Lazy starts one server even when tests ask at the same time, and rethrows the same exception
    /// later if the start failed.
    /// </summary>
    private static readonly Lazy<PostgresServer> Started = new(() => new PostgresServer());

    private readonly string _folder = Directory.CreateTempSubdirectory("postgres-").FullName;
    private readonly Process _process;
    private int _databases;

    private PostgresServer()
    {
        var programs = FindPrograms() ?? throw new InvalidOperationException("PostgreSQL is not installed.");
        var isRoot = Environment.UserName == "root";
        // The folder belongs to root, so without this the postgres user could not write into it.
        if (isRoot) Process.Start("chown", ["postgres", _folder]).WaitForExit();

        // The argument after the script becomes $0, which is how the script knows the folder.
        string[] shell = ["sh", "-c", Script, _folder];
        var start = isRoot
            ? new ProcessStartInfo("runuser", ["-u", "postgres", "--", .. shell])
            : new ProcessStartInfo(shell[0], shell[1..]);
        // The script's read waits on this pipe, so a line written to it would stop the server just
        // as closing it does.
        start.RedirectStandardInput = true;
        start.WorkingDirectory = "/";
        start.Environment["PATH"] = $"{programs}:{Environment.GetEnvironmentVariable("PATH")}";
        _process = Process.Start(start)!;
        // CanConnect pauses 50 ms after each failure, and throws at once if the process has ended.
        if (!SpinWait.SpinUntil(() => Thread.Yield() && CanConnect(), TimeSpan.FromSeconds(60)))
            throw new InvalidOperationException("PostgreSQL does not answer.");
    }

    public static PostgresServer Instance => Started.Value;

    public static bool IsInstalled => FindPrograms() is not null;

    public string CreateDatabase()
    {
        // The counter keeps names apart for parallel tests: test1, test2 and so on.
        var name = $"test{Interlocked.Increment(ref _databases)}";
        Execute($"CREATE DATABASE {name}");
        return ConnectionString(name);
    }

    /// <summary>
    /// Takes the last listed version that has initdb, or null if there is none.
    /// </summary>
    private static string? FindPrograms() => Directory.Exists("/usr/lib/postgresql")
        ? Directory.GetDirectories("/usr/lib/postgresql").Select(version => Path.Combine(version, "bin"))
            .LastOrDefault(folder => File.Exists(Path.Combine(folder, "initdb")))
        : null;

    /// <summary>
    /// A folder as host makes Npgsql use the socket that the script's -k option puts there.
    /// </summary>
    private string ConnectionString(string database) => $"Host={_folder};Username=postgres;Database={database}";

    private bool CanConnect()
    {
        try
        {
            Execute("SELECT 1");
            return true;
        }
        catch (NpgsqlException)
        {
            Thread.Sleep(50);
            return _process.HasExited ? throw new InvalidOperationException("PostgreSQL ended at once.") : false;
        }
    }

    private void Execute(string sql)
    {
        // Without pooling the connection really closes, so none stays idle on the server.
        using var connection = new NpgsqlConnection(ConnectionString("postgres") + ";Pooling=false");
        connection.Open();
        using var command = new NpgsqlCommand(sql, connection);
        command.ExecuteNonQuery();
    }
}
