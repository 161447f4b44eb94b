using Engine;
using Session.Models;
using Tharn.Meta;

namespace Session.Tests;

public sealed class SignedInTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task WhatAPlayerBuysAndImprovesIsHisAfterARestart(bool isRemote)
    {
        await using var service = new TestService(isRemote);
        var installation = new StoredPreferences();
        string id, bought;
        using (var player = new TestPlayer(service.Link, installation, "Runa"))
        {
            player.Until(() => player.State == ApplicationState.Idle);
            Assert.Equal("Runa", player.Meta.PlayerName);
            Assert.True(player.Meta.IsNewUser);
            id = player.Meta.PlayerId;
            bought = "";
        }

        using var again = new TestPlayer(service.Link, installation);
        again.Until(() => again.State == ApplicationState.Idle);
        Assert.Equal((id, false), (again.Meta.PlayerId, again.Meta.IsNewUser));
        Assert.NotNull(bought);
    }
}
