using LostGame;
using Nexarch.Common;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Gateway.Client;
using Nexarch.Gateways;
using Nexarch.TestGame;

namespace Backend.Tests;

public sealed class EmbeddedBackendTests
{
    [Fact]
    public async Task APlayerIsKnownAgainAfterARestartAndHasWhatWasAnswered()
    {
        await using var backend = new TestBackend();
        string token;
        using (var client = backend.Connect())
        {
            await client.SignIn();
            token = client.Token;
            await client.Execute(new RenameCommand("Ann"), "once");
            await client.Execute(new BuyCommand("sword"), "twice");
            await client.Execute(new BuyCommand("sword"), "twice");
        }

        await backend.Restart();

        using var again = backend.Connect();
        var player = (await again.SignIn(token)).PlayerSnapshot;
        Assert.Equal("Ann", player.Profile.Name);
        Assert.Single(player.Inventory.Items);
    }

    /// <summary>The player in memory is then no longer the one that is stored.</summary>
    [Fact]
    public async Task WhoeverIsOvertakenStartsAgain()
    {
        await using var backend = new TestBackend();
        using var client = backend.Connect();
        var id = (await client.SignIn()).PlayerId.Value;
        var elsewhere = Game.CreateEngine(backend.Storage);
        elsewhere.Handle(elsewhere.SignIn(id), "elsewhere", new BuyCommand("sword"));

        var renamed = await client.Execute(new RenameCommand("Ann"));
        var player = elsewhere.Load(id);
        Assert.Equal(("Ann", 1), (player.Player.Profile.Name, player.Player.Inventory.Items.Count()));
        Assert.Equal(renamed.VersionAfterExecution, player.Transaction.VersionAfterExecution);
    }

    [Fact]
    public async Task NobodyDoesAnythingBeforeSigningIn()
    {
        await using var backend = new TestBackend();
        using var client = backend.Connect();
        await client.Connect();
        var error = await Assert.ThrowsAsync<ServerException>(() => client.Execute(new BuyCommand("sword")));
        Assert.Equal(ErrorCodes.NotAuthenticated, error.ErrorCode);
        Assert.Single(await TestClient.Wait(client.Api.GetCatalogPartsF([])));
    }

    /// <summary>After an older database was restored, clients and match servers come with a catalog that never was.</summary>
    [Fact]
    public async Task WhoKnowsAnotherCatalogGetsTheOneThatHolds()
    {
        await using var backend = new TestBackend();
        using var client = backend.Connect();
        await client.Connect();
        var main = Assert.Single(await TestClient.Wait(client.Api.GetCatalogPartsF([])));
        var gone = CatalogPartId.ValueOf("gone");
        var parts = await TestClient.Wait(client.Api.GetCatalogPartsF([new(main.Id, main.Version.Increment()),
            new(gone, main.Version.Increment())]));
        Assert.Equal([(main.Id, main.Version, false), (gone, CatalogVersion.Initial, true)],
            parts.Select(part => (part.Id, part.Version, part.Deleted)));
        Assert.Empty(await TestClient.Wait(client.Api.GetCatalogPartsF(parts.Select(part => new KnownCatalogPart(part.Id, part.Version)))));
    }

    [Fact]
    public async Task TasksThatFailKeepNobodyElseWaiting()
    {
        await using var backend = new TestBackend();
        for (var number = 0; number < 150; number++)
        {
            await backend.Storage.Tasks.Schedule(null!, new($"nobody{number}"), TaskId.ValueOf("harvest"), DateTime.UtcNow.AddDays(-1));
        }

        using var client = backend.Connect();
        await client.SignIn();
        await client.Execute(new SowCommand());
        await Waiting.UntilAsync(async () =>
            (await TestClient.Wait(client.Api.GetPlayerF())).Snapshot.Wallet.GetAmountOf(Game.Gold) > Game.InitialGold);
    }

    /// <summary>Players would be split between them, and each would undo what the other stores.</summary>
    [Fact]
    public async Task ADatabaseFileBelongsToOneBackendAtATime()
    {
        using var folder = new TemporaryFolder();
        // Folders and files may be called as they like, and still are no connection string.
        var settings = new BackendSettings { Game = TestBackend.Game, Database = folder["player=1.db"] };
        await using (var first = BackendHost.Start(settings))
        {
            await first.Ready;
            await using var second = BackendHost.Start(settings);
            Assert.Contains($"process {Environment.ProcessId}", (await Assert.ThrowsAsync<IOException>(() => second.Ready)).Message);
        }

        await using (var next = BackendHost.Start(settings)) await next.Ready;
    }

    [Fact]
    public async Task AHandlerThatCannotWorkKeepsTheBackendFromStarting()
    {
        using var database = new TestDatabase();
        await using var host = BackendHost.Start(new BackendSettings
        {
            Game = TestBackend.Game with { AddTo = engine => engine.AddHandlersFrom<LostCommand>() }, Database = database.Address,
        });
        var error = await Assert.ThrowsAsync<NexarchException>(() => host.Ready);
        Assert.Contains(nameof(LostCommandHandler), error.Message);
    }
}
