using System.Data.Common;
using Backend.Operators;
using Backend.Silo;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateways;
using Nexarch.Persistence.Sql;
using Nexarch.TestGame;
using Npgsql;

namespace Backend.Tests;

/// <summary>Several processes are one backend, also when one of them dies or freezes.</summary>
public sealed class SeveralBackendsTests(ITestOutputHelper output) : IDisposable
{
    private const int Players = 8;
    private const string NeedsPostgres = "PostgreSQL is not installed: apt-get install postgresql";

    private readonly TemporaryFolder _folder = new();

    public void Dispose() => _folder.Dispose();

    [Fact(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = NeedsPostgres)]
    public async Task PlayersGoOnElsewhereWhenOneOfTwoBackendsDiesOrFreezes()
    {
        var database = CreateSharedDatabase();
        var first = new BackendProcess(database, _folder.Path, AddressOf(2));
        using var second = new BackendProcess(database, _folder.Path, AddressOf(3));
        var service = new PlayedService(
            Players,
            number => new Connections(log => Enter(number % 2 == 0, backend => backend.Connect(log))),
            new Connections(log => Enter(true, backend => backend.ConnectMatchServer(log))));
        service.Start();
        await service.Serve(steps: 20);
        first.Dispose();
        await service.Serve(steps: 20);

        // All players live in the second process now. Half of them come in through the other one when it freezes.
        Volatile.Write(ref first, Insist(() => new BackendProcess(database, _folder.Path, AddressOf(4))));
        service.Disconnect(number => number % 2 == 0);
        await service.Serve(steps: 20);
        service.TakeLongestWait(_ => true);
        second.Signal("STOP");
        await service.Serve(steps: 20, number => number % 2 == 0);
        var wait = service.TakeLongestWait(number => number % 2 == 0);
        output.WriteLine($"Players of the frozen backend who come in through the other were served after {wait.TotalSeconds:0.0} s.");

        // It wakes up among others who have taken its place, and must do no harm.
        second.Signal("CONT");
        await Task.Delay(2000);
        await service.Check();
        first.Dispose();

        IGatewayConnection Enter(bool prefersFirst, Func<BackendProcess, IGatewayConnection> connect)
        {
            try
            {
                return connect(prefersFirst ? Volatile.Read(ref first) : second);
            }
            catch (Exception)
            {
                return connect(prefersFirst ? second : Volatile.Read(ref first));
            }
        }
    }

    [Fact(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = NeedsPostgres)]
    public async Task PlayersOfTwoBackendsMeetInOneSquadAndOneMatch()
    {
        var database = CreateSharedDatabase();
        using var first = new BackendProcess(database, _folder.Path, AddressOf(5));
        using var second = new BackendProcess(database, _folder.Path, AddressOf(6));
        using var ann = new TestClient(new Connections(first.Connect));
        using var bob = new TestClient(new Connections(second.Connect));
        using var server = new TestMatchServer(new Connections(second.ConnectMatchServer));
        var (annsId, bobsId) = ((await ann.SignIn()).PlayerId, (await bob.SignIn()).PlayerId);
        var squad = await ann.Api.CreateAndJoinSquadAsync(new(TestClient.Lobby), ReadonlyBundle.Empty);
        var joined = await bob.Api.JoinSquadAsync(squad.SquadId, new(TestClient.Lobby), ReadonlyBundle.Empty);
        Assert.Equal([annsId, bobsId], joined.Snapshot.Players.Select(member => member.PlayerId));

        await TestClient.Search(ann, bob);
        var finding = Task.WhenAll(ann.FindGame(), bob.FindGame());
        var duel = await server.Host();
        Assert.All(await finding, found => Assert.Equal(duel.Id, Assert.IsType<ServerGameFoundResult>(found).GameId));
        await server.Report(duel.Id, bobsId.Value);
        Assert.Equal(Game.InitialGold + 10, (await ann.SignIn(ann.Token)).PlayerSnapshot.Wallet.GetAmountOf(Game.Gold));
        Assert.Equal(Game.InitialGold + 100, (await bob.SignIn(bob.Token)).PlayerSnapshot.Wallet.GetAmountOf(Game.Gold));
    }

    [Fact(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = NeedsPostgres)]
    public async Task AnOrderFindsThePlayerAndHisConnectionWhereverTheyAre()
    {
        var database = CreateSharedDatabase();
        using var first = new BackendProcess(database, _folder.Path, AddressOf(7));
        using var second = new BackendProcess(database, _folder.Path, AddressOf(8));
        using var client = new TestClient(new Connections(first.Connect));
        var player = (await client.SignIn()).PlayerId.Value;
        // He lives in the first process, and comes in through the second one.
        using var elsewhere = new TestClient(new Connections(second.Connect));
        await elsewhere.SignIn(client.Token);
        var gift = new Dictionary<string, string> { ["currency"] = "gold", ["amount"] = "50" };
        foreach (var address in (string[])[AddressOf(7), AddressOf(8)])
        {
            var answer = OperatorSocket.Give(BackendProcess.SocketOf(_folder.Path, address), new Order("add-currency", player, gift));
            Assert.Equal("Done.", answer.Text);
            await Waiting.UntilAsync(() => !elsewhere.IsConnected);
            await elsewhere.SignIn(client.Token);
        }

        Assert.Equal(Game.InitialGold + 100, (await TestClient.Wait(elsewhere.Api.GetPlayerF())).Snapshot.Wallet.GetAmountOf(Game.Gold));
    }

    /// <summary>It was started twice by mistake, or again too soon, or without the address that joins it to the others.</summary>
    /// <param name="isAlone">The first one has no address either, and can be joined by nobody.</param>
    [Theory(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = NeedsPostgres)]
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
    [Fact(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = NeedsPostgres)]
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

    [Fact(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = NeedsPostgres)]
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
    [Fact(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = NeedsPostgres)]
    public async Task WhoHasTheDatabaseIsNotInTheWayOfHisOwnNextTry()
    {
        using var database = new SharedDatabase(new BackendSettings { Game = TestBackend.Game, Database = CreateSharedDatabase() });
        await database.Take(TestContext.Current.CancellationToken);
        Assert.True(database.Take(TestContext.Current.CancellationToken).IsCompletedSuccessfully);
    }

    /// <summary>On a busy machine it takes so long that the server thinks it frozen, or the server is started again just now.</summary>
    [Fact(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = NeedsPostgres)]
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

    [Fact(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = NeedsPostgres)]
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

    /// <summary>
    /// Processes of one backend find each other at the same port of different addresses, which another run of the tests must not have.
    /// </summary>
    private static string AddressOf(int process) =>
        $"127.{1 + ((Environment.ProcessId >> 8) % 254)}.{Environment.ProcessId % 256}.{process}";

    /// <summary>On a busy machine the others may take it for dead before it is ready. Then it ends, and is to be started again.</summary>
    private static BackendProcess Insist(Func<BackendProcess> start)
    {
        for (var tries = 1; ; tries++)
        {
            try
            {
                return start();
            }
            catch (InvalidOperationException) when (tries < 5)
            {
                // It said why on its way out.
            }
        }
    }

    private static string CreateSharedDatabase() =>
        PostgresServer.Instance.CreateDatabase() + ";Options=-c idle_in_transaction_session_timeout=3s";
}
