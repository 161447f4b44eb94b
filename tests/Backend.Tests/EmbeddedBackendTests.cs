using LostGame;
using Nexarch.Common;
using Nexarch.Gateway.Client;
using Nexarch.Gateways;
using Nexarch.TestGame;

namespace Backend.Tests;

public sealed class EmbeddedBackendTests
{
    [Fact]
    public async Task A_player_is_known_again_after_a_restart_and_has_what_was_answered()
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

    [Fact]
    public async Task Nobody_does_anything_before_signing_in()
    {
        await using var backend = new TestBackend();
        using var client = backend.Connect();
        await client.Connect();
        var error = await Assert.ThrowsAsync<ServerException>(() => client.Execute(new BuyCommand("sword")));
        Assert.Equal(ErrorCodes.NotAuthenticated, error.ErrorCode);
        Assert.Single(await TestClient.Wait(client.Api.GetCatalogPartsF([])));
    }

    [Fact]
    public async Task A_handler_that_cannot_work_keeps_the_backend_from_starting()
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
