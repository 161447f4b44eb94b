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
