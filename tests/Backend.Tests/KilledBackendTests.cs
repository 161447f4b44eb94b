using System.Diagnostics;
using Nexarch.TestGame;

namespace Backend.Tests;

/// <summary>Runs where a PostgreSQL server can be started, and says so elsewhere.</summary>
internal sealed class PostgresFactAttribute : FactAttribute
{
    public PostgresFactAttribute() => Skip = PostgresServer.IsInstalled ? null : "PostgreSQL is not installed: apt-get install postgresql";
}

/// <summary>Players who repeat what was not answered, while backends die under them.</summary>
public sealed class KilledBackendTests : IDisposable
{
    private const int Players = 8;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("backend-tests-");

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public async Task A_killed_backend_loses_nothing_and_doubles_nothing()
    {
        using var database = new TestDatabase();
        var backend = new BackendProcess(database.Address, _folder.FullName);
        var connections = new Connections(log => Volatile.Read(ref backend).Connect(log));
        using var over = new CancellationTokenSource();
        var clients = Enumerable.Range(0, Players).Select(_ => new TestClient(connections)).ToList();
        var playing = Task.WhenAll(clients.Select(client => Play(client, over.Token)));
        var random = new Random(1);
        for (var kill = 0; kill < 10; kill++)
        {
            await Task.Delay(random.Next(100, 1500));
            backend.Dispose();
            Volatile.Write(ref backend, new BackendProcess(database.Address, _folder.FullName));
        }

        await over.CancelAsync();
        Assert.All(await playing, steps => Assert.True(steps > 10, $"Only {steps} steps"));
        clients.ForEach(client => client.Dispose());
        backend.Dispose();
    }

    [PostgresFact]
    public async Task Players_go_on_elsewhere_when_one_of_two_backends_dies_or_freezes()
    {
        var database = PostgresServer.Instance.CreateDatabase() + ";Options=-c idle_in_transaction_session_timeout=5s";
        var first = new BackendProcess(database, _folder.FullName, "127.0.0.2");
        using var second = new BackendProcess(database, _folder.FullName, "127.0.0.3");
        using var over = new CancellationTokenSource();
        var clients = Enumerable.Range(0, Players).Select(number => new TestClient(new Connections(log =>
        {
            try
            {
                return (number % 2 == 0 ? Volatile.Read(ref first) : second).Connect(log);
            }
            catch (Exception)
            {
                return (number % 2 == 0 ? second : Volatile.Read(ref first)).Connect(log);
            }
        }))).ToList();
        var playing = Task.WhenAll(clients.Select(client => Play(client, over.Token)));
        await Task.Delay(2000);
        first.Dispose();
        await Task.Delay(7000);

        // All players live in the second process now. Half of them come in through the other one when it freezes.
        Volatile.Write(ref first, new BackendProcess(database, _folder.FullName, "127.0.0.4"));
        clients.Where((_, number) => number % 2 == 0).ToList().ForEach(client => client.Disconnect());
        await Task.Delay(2000);
        second.Signal("STOP");
        await Task.Delay(25_000);
        second.Signal("CONT");
        await Task.Delay(2000);
        await over.CancelAsync();
        Assert.All(await playing, steps => Assert.True(steps > 10, $"Only {steps} steps"));
        clients.ForEach(client => client.Dispose());
        first.Dispose();
    }

    /// <summary>Goes through the script until it is over, checks what the player has then, and returns how far they came.</summary>
    private static async Task<int> Play(TestClient client, CancellationToken over)
    {
        await Insist(() => client.SignIn(client.Token.Length == 0 ? $"{Guid.NewGuid():N}" : client.Token));
        var step = 0;
        for (; !over.IsCancellationRequested; step++)
        {
            await Insist(async () =>
            {
                if (!client.IsConnected)
                {
                    await client.SignIn(client.Token);
                }

                return await client.Execute(Script.CommandOf(step), $"step{step}");
            });
        }

        var stored = await Insist(() => client.SignIn(client.Token));
        Assert.Equal(Script.CountSwords(step), stored.PlayerSnapshot.Inventory.Items.Count);
        Assert.Equal(Game.InitialGold - Script.CountSwords(step), stored.PlayerSnapshot.Wallet.GetAmountOf(Game.Gold));
        return step;
    }

    private static async Task<T> Insist<T>(Func<Task<T>> ask)
    {
        var patience = Stopwatch.StartNew();
        while (true)
        {
            try
            {
                return await ask();
            }
            catch (Exception) when (patience.Elapsed < TimeSpan.FromSeconds(60))
            {
                await Task.Delay(50);
            }
        }
    }
}
