using Nexarch.TestGame;

namespace Backend.Tests;

/// <summary>Everybody gets what was answered, once, while the backend dies under them.</summary>
public sealed class KilledBackendTests : IDisposable
{
    private const int Players = 8;

    /// <summary>TEST_KILLS=100 makes a proof of the test.</summary>
    private static readonly int Kills = int.Parse(Environment.GetEnvironmentVariable("TEST_KILLS") ?? "10");

    private readonly TemporaryFolder _folder = new();

    public void Dispose() => _folder.Dispose();

    [Fact]
    public async Task AKilledBackendLosesNothingAndDoublesNothing()
    {
        using var database = new TestDatabase();
        var backend = new BackendProcess(database.Address, _folder.Path);
        var service = new PlayedService(
            Players,
            _ => new Connections(log => Volatile.Read(ref backend).Connect(log)),
            new Connections(log => Volatile.Read(ref backend).ConnectMatchServer(log)));
        service.Start();
        var random = new Random(1);
        for (var kill = 0; kill < Kills; kill++)
        {
            // Where a start takes half a minute, nobody would wait through all of them. Every other backend dies whatever it has done.
            if (kill % 2 == 0) await service.Serve(1);
            await Task.Delay(random.Next(100, 1500));
            backend.Dispose();
            Volatile.Write(ref backend, new BackendProcess(database.Address, _folder.Path));
        }

        await service.Check();
        backend.Dispose();
    }
}
