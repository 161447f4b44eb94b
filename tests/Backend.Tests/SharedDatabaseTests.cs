using System.Data.Common;
using Backend.Silo;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Persistence.Sql;
using Nexarch.TestGame;
using Npgsql;
using static Backend.Tests.BackendProcess;

namespace Backend.Tests;

/// <summary>One backend at a time has a database, and whatever happened to either, it finds it again.</summary>
public sealed class SharedDatabaseTests : IDisposable
{
    private readonly TemporaryFolder _folder = new();

    public void Dispose() => _folder.Dispose();

    /// <summary>It was started twice by mistake, or again too soon, or without the address that joins it to the others.</summary>
    /// <param name="isAlone">The first one has no address either, and can be joined by nobody.</param>
    [Theory(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = PostgresServer.Missing)]
    [InlineData(false)]
    [InlineData(true)]
    public async Task WhoComesToATakenDatabaseDoesNoHarm(bool isAlone)
    {
        var database = CreateSharedDatabase();
        using (var first = new BackendProcess(database, _folder.Path, isAlone ? null : AddressOf(9)))
        {
            using var client = new TestClient(new Connections(first.Connect));
            await client.SignIn();
            foreach (var address in (string?[])[AddressOf(9), null])
                Assert.Throws<InvalidOperationException>(() => new BackendProcess(database, _folder.Path, address));
            // So soon the others would have found out that one of them is dead.
            await Task.Delay(TimeSpan.FromSeconds(3));
            await client.Execute(new RenameCommand("Ann"));
        }

        // Who was killed has nothing any more.
        using var next = new BackendProcess(database, _folder.Path);
    }

    /// <summary>It was killed while the clocks were a day ahead, and so was another one, which stays away.</summary>
    [Fact(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = PostgresServer.Missing)]
    public async Task ABackendStartsAgainAfterItsClockWasPutBack()
    {
        var database = CreateSharedDatabase();
        using (new BackendProcess(database, _folder.Path, AddressOf(10)))
        using (Insist(() => new BackendProcess(database, _folder.Path, AddressOf(11))))
        {
        }

        await using (var source = NpgsqlDataSource.Create(database))
        await using (var aDayLater = source.CreateCommand(
            """
            UPDATE membership SET members = (
              SELECT jsonb_object_agg(split_part(key, '@', 1) || '@' || split_part(key, '@', 2)::int + 86400, value || (
                SELECT jsonb_object_agg(name, (value ->> name)::timestamptz + interval '1 day')
                FROM unnest(ARRAY['StartTime', 'IAmAliveTime']) name))
              FROM jsonb_each(members))
            """))
        {
            Assert.Equal(1, await aDayLater.ExecuteNonQueryAsync());
        }

        using var next = new BackendProcess(database, _folder.Path, AddressOf(10));
        using var client = new TestClient(new Connections(next.Connect));
        await client.SignIn();
    }

    [Fact(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = PostgresServer.Missing)]
    public async Task ABackendWaitsForItsDatabase()
    {
        // PostgreSQL answers at a socket in a folder, which is not there yet.
        var socket = _folder["socket"];
        var database = CreateSharedDatabase();
        var server = new NpgsqlConnectionStringBuilder(database).Host!;
        database = database.Replace(server, socket);
        await using var host = BackendHost.Start(new BackendSettings { Game = TestBackend.Game, Database = database });
        await Assert.ThrowsAsync<TimeoutException>(() => host.Ready.WaitAsync(TimeSpan.FromSeconds(3)));
        Directory.CreateSymbolicLink(socket, server);
        await Waiting.UntilAsync(() => host.Ready.IsCompleted);
        await host.Ready;
    }

    /// <summary>A start that was cut off begins anew. Who keeps the database for it uses the only connection meanwhile.</summary>
    [Fact(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = PostgresServer.Missing)]
    public async Task WhoHasTheDatabaseIsNotInTheWayOfHisOwnNextTry()
    {
        using var database = new SharedDatabase(new BackendSettings { Game = TestBackend.Game, Database = CreateSharedDatabase() });
        await database.Take(TestContext.Current.CancellationToken);
        Assert.True(database.Take(TestContext.Current.CancellationToken).IsCompletedSuccessfully);
    }

    /// <summary>On a busy machine it takes so long that the server thinks it frozen, or the server is started again just now.</summary>
    [Fact(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = PostgresServer.Missing)]
    public async Task ABackendStartsAlthoughItsDatabaseCutsItOffMeanwhile()
    {
        var database = CreateSharedDatabase();
        var isCut = false;
        await using var backend = new TestBackend(isService: true, settings => settings with
        {
            Database = database,
            Game = settings.Game with { CheckCatalog = CutOff },
        });
        await backend.Host.Ready;
        Assert.True(isCut);

        IEnumerable<string> CutOff(ICatalog published)
        {
            isCut = true;
            using var source = NpgsqlDataSource.Create(database);
            using var cut = source.CreateCommand(
                """
                SELECT pg_terminate_backend(pid) FROM pg_stat_activity
                WHERE datname = current_database() AND pid <> pg_backend_pid()
                """);
            cut.ExecuteNonQuery();
            return [];
        }
    }

    [Fact(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = PostgresServer.Missing)]
    public void WhatABackendDidWhenItFrozeCanBeRepeated()
    {
        using var storage = SqlStorage.Connect(PostgresServer.Instance.CreateDatabase());
        var error = Assert.ThrowsAny<DbException>(() => storage.Database.Write(session =>
        {
            session.Execute("SET LOCAL idle_in_transaction_session_timeout = 1");
            Thread.Sleep(1000);
            return session.Execute("SELECT 1");
        }));
        Assert.True(error.IsTransient, error.Message);
    }
}
