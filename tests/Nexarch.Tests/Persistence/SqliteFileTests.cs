using System.Diagnostics;
using System.Text;
using Microsoft.Data.Sqlite;
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Players;
using Nexarch.Persistence.Sql;
using Nexarch.TestGame;

namespace Nexarch.Tests.Persistence;

/// <summary>What stands in the files of a backend that has a database of its own.</summary>
public sealed class SqliteFileTests : IDisposable
{
    private readonly TemporaryFolder _folder = new();

    private string File => _folder["backend.db"];

    private FileInfo[] Files => new DirectoryInfo(_folder.Path).GetFiles();

    public void Dispose() => _folder.Dispose();

    [Fact]
    public void ProtectedNamesAndTokensAreNowhereToBeRead()
    {
        using var storage = new SqlStorage(File);
        storage.Catalog.Save(Nexarch.Domain.Model.Catalogs.CatalogPartId.ValueOf("main"), Game.CreateCatalog());
        var engine = Game.CreateEngine(storage);
        var player = engine.SignIn("someone");
        engine.Handle(player, "rename", new RenameCommand("Hildegard Examplesdottir"));
        var token = storage.InstallTokens.Create(player.PlayerId);
        Assert.Contains("Hildegard", ReadFiles());

        engine.ProtectPersonalData(player);
        Assert.DoesNotContain("Hildegard", ReadFiles());
        Assert.DoesNotContain(token, ReadFiles());
        Assert.NotEqual("Hildegard Examplesdottir", engine.Load("someone").Player.Profile.Name);
    }

    [Fact]
    public void OtherUsersOfTheMachineReadNothing()
    {
        if (OperatingSystem.IsWindows()) return;
        using var storage = new SqlStorage(File);
        Assert.All(Files, file => Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, file.UnixFileMode));
    }

    [Fact]
    public void AnOldDatabaseCatchesUpAndANewerOneIsLeftAlone()
    {
        using (var storage = new SqlStorage(File))
        {
            storage.InstallTokens.Bind("kept", new PlayerId("Ann"));
        }

        Execute(
            """
            DROP TABLE found_games; DROP TABLE platform_accounts; DROP TABLE published_catalogs; DROP TABLE player_requests;
            DROP TABLE operator_orders; DROP INDEX transactions_by_time; DROP INDEX game_results_by_time; PRAGMA user_version = 1
            """);
        using (var storage = new SqlStorage(File))
        {
            Assert.Equal(Option.Some(new PlayerId("Ann")), storage.InstallTokens.FindPlayer("kept"));
        }

        Execute("SELECT * FROM found_games, platform_accounts; PRAGMA user_version = 1000");
        Assert.Contains("schema 1000", Assert.Throws<NexarchException>(() => new SqlStorage(File)).Message);
    }

    /// <summary>As operators do who bring back a backup, and forget to stop the backend.</summary>
    [Theory]
    [InlineData("cp backup.db backend.db")]
    [InlineData("cp plain.db backend.db")]
    [InlineData("mv backup.db backend.db")]
    [InlineData("rm backend.db")]
    [InlineData("rm backend.db-wal")]
    public void NothingIsStoredInAFileThatWasReplaced(string slip)
    {
        if (OperatingSystem.IsWindows()) return;
        using (var storage = new SqlStorage(File))
        {
            storage.InstallTokens.Bind("kept", new PlayerId("Ann"));
            storage.Database.EraseDeleted();
            Execute($"VACUUM INTO '{_folder["backup.db"]}'");
            Run("cp backend.db plain.db");
            storage.InstallTokens.Bind("later", new PlayerId("Ann"));
            storage.Database.EraseDeleted();

            Run(slip);
            Assert.Throws<IOException>(() => storage.InstallTokens.Bind("lost", new PlayerId("Ann")));
            Assert.True(storage.Replaced.IsCompleted);
            Assert.Throws<IOException>(() => storage.InstallTokens.FindPlayer("kept"));
        }

        if (slip == "rm backend.db") return;
        using var next = new SqlStorage(File);
        Assert.True(next.InstallTokens.FindPlayer("kept").IsExists);
        Assert.False(next.InstallTokens.FindPlayer("lost").IsExists);
    }

    /// <summary>Backups, and tools that write into the database as SQLite does.</summary>
    [Fact]
    public void OthersMayUseTheDatabaseMeanwhile()
    {
        using var storage = new SqlStorage(File);
        for (var round = 0; round < 5; round++)
        {
            storage.InstallTokens.Bind($"{round}", new PlayerId("Ann"));
            Execute($"VACUUM INTO '{_folder[$"{round}.db"]}'; CREATE TABLE other{round} (x); PRAGMA wal_checkpoint(TRUNCATE)");
            if (round % 2 == 0) storage.Database.EraseDeleted();
        }

        storage.InstallTokens.Bind("last", new PlayerId("Ann"));
        Assert.False(storage.Replaced.IsCompleted);
    }

    private void Run(string command)
    {
        using var process = Process.Start(new ProcessStartInfo("sh", ["-c", command]) { WorkingDirectory = _folder.Path })!;
        process.WaitForExit();
        Assert.Equal(0, process.ExitCode);
    }

    private void Execute(string sql)
    {
        using var connection = new SqliteConnection($"Data Source={File};Pooling=False");
        connection.Open();
        using var command = new SqliteCommand(sql, connection);
        command.ExecuteNonQuery();
    }

    private string ReadFiles() => string.Concat(Files.Select(file =>
    {
        using var stream = file.Open(FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        using var reader = new StreamReader(stream, Encoding.Latin1);
        return reader.ReadToEnd();
    }));
}
