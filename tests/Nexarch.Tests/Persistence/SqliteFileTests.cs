using System.Text;
using Microsoft.Data.Sqlite;
using Nexarch.Common;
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

    /// <summary>A backup of many players takes minutes, and the process may be killed meanwhile.</summary>
    [Fact]
    public void WhoReadsMeanwhileKeepsNoDeletedNameForLong()
    {
        using var storage = new SqlStorage(File);
        storage.InstallTokens.Bind("token", new PlayerId("Hildegard"));
        var killed = _folder["killed.db"];
        using (var backup = new SqliteConnection($"Data Source={File};Pooling=False"))
        {
            backup.Open();
            using var reading = backup.BeginTransaction(deferred: true);
            new SqliteCommand("SELECT count(*) FROM install_tokens", backup, reading).ExecuteScalar();
            storage.Database.Write(session => session.Execute("DELETE FROM install_tokens"));
            storage.Database.EraseDeleted();
            Assert.Contains("Hildegard", ReadFiles());
            foreach (var part in (string[])["", "-wal"]) System.IO.File.Copy(File + part, killed + part);
        }

        using var restarted = new SqlStorage(killed);
        Waiting.Until(() => !ReadFiles().Contains("Hildegard"));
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

    /// <summary>Backups, and tools that write into the database as SQLite does.</summary>
    [Fact]
    public void OthersMayUseTheDatabaseMeanwhile()
    {
        using var storage = new SqlStorage(File);
        for (var round = 0; round < 5; round++)
        {
            storage.InstallTokens.Bind($"{round}", new PlayerId("Ann"));
            Execute($"VACUUM INTO '{_folder[$"{round}.db"]}'; CREATE TABLE other{round} (x); VACUUM; PRAGMA wal_checkpoint(TRUNCATE)");
            if (round % 2 == 0) storage.Database.EraseDeleted();
        }

        Assert.All(Enumerable.Range(0, 5), round => Assert.True(storage.InstallTokens.FindPlayer($"{round}").IsExists));
    }

    /// <summary>A container may have no other folder that can be written.</summary>
    [Fact]
    public void ALargeChangeNeedsNoTemporaryFile()
    {
        if (!OperatingSystem.IsLinux()) return;
        using var storage = new SqlStorage(File);
        storage.Database.Write(session => session.Execute(
            """
            WITH RECURSIVE numbers(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < 5000)
            INSERT INTO install_tokens SELECT randomblob(100), 'Ann', n FROM numbers
            """));
        var open = storage.Database.Write(session =>
        {
            session.Execute("UPDATE install_tokens SET created_at = 0");
            return new DirectoryInfo("/proc/self/fd").GetFiles().Select(file => file.LinkTarget).ToList();
        });
        Assert.DoesNotContain(open, file => file?.Contains("etilqs") == true);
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
