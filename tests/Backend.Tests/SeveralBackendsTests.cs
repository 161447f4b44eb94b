using Backend.Operators;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateways;
using Nexarch.TestGame;
using static Backend.Tests.BackendProcess;

namespace Backend.Tests;

/// <summary>Several processes are one backend, also when one of them dies or freezes.</summary>
public sealed class SeveralBackendsTests(ITestOutputHelper output) : IDisposable
{
    private const int Players = 8;

    private readonly TemporaryFolder _folder = new();

    public void Dispose() => _folder.Dispose();

    [Fact(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = PostgresServer.Missing)]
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

    [Fact(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = PostgresServer.Missing)]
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

    [Fact(SkipUnless = nameof(PostgresServer.IsInstalled), SkipType = typeof(PostgresServer), Skip = PostgresServer.Missing)]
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
}
