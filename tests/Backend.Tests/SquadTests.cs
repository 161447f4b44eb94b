using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Squads.Events;
using Nexarch.Domain.Model.Squads.Exceptions;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.TestGame;

namespace Backend.Tests;

public sealed class SquadTests
{
    [Fact]
    public async Task Members_follow_their_squad_and_play_with_one_ticket()
    {
        await using var backend = new TestBackend(isService: true);
        using var ann = backend.ConnectFromOutside();
        using var bob = backend.ConnectFromOutside();
        using var eve = backend.ConnectFromOutside();
        var ids = new List<PlayerId>();
        foreach (var client in new[] { ann, bob, eve })
        {
            ids.Add((await client.SignIn()).PlayerId);
        }

        var created = await ann.Api.CreateAndJoinSquadAsync(new(TestClient.Lobby), ReadonlyBundle.Empty);
        await Assert.ThrowsAsync<SquadCreationOnCooldownException>(
            () => ann.Api.CreateAndJoinSquadAsync(new(TestClient.Lobby), ReadonlyBundle.Empty));
        var joined = await bob.Api.JoinSquadAsync(created.SquadId, new(TestClient.Lobby), ReadonlyBundle.Empty);
        Assert.Equal(ids[..2], joined.Snapshot.Players.Select(member => member.PlayerId));
        Assert.All(joined.Snapshot.Players, member => Assert.Empty(member.PlayerSnapshot.Snapshot.Wallet.Money));

        var news = await ann.Api.GetSquadEventsAsync(created.SquadId, created.Squad.Version);
        Assert.Equal(ids[1], Assert.IsType<PlayerJoined>(Assert.Single(news.Events)).PlayerId);
        await Assert.ThrowsAsync<PlayerIsNotSquadMemberException>(() => eve.Api.GetSquadAsync(created.SquadId));
        await Assert.ThrowsAsync<SquadNotExistException>(() => eve.Api.GetSquadAsync(new("nobody")));

        // They fill one team, which is too large for a duel: whoever waits too long plays without the other.
        var ticket = await ann.Api.CreateSquadMatchmakingTicketAsync(created.SquadId);
        using var server = backend.ConnectMatchServer();
        var hosting = server.Host();
        Assert.IsType<ServerGameFoundResult>(await ann.FindGame(ticket.Value));
        Assert.Equal(ids[0], (await hosting).Teams.SelectMany(team => team.Members).First().Id);

        await bob.Api.LeaveSquadAsync(created.SquadId);
        Assert.Single((await ann.Api.GetSquadAsync(created.SquadId)).Snapshot.Players);
    }

    [Fact]
    public async Task Who_only_looks_at_a_squad_during_a_long_match_keeps_it()
    {
        await using var backend = new TestBackend();
        using var ann = backend.Connect();
        await ann.SignIn();
        var squad = await ann.Api.CreateAndJoinSquadAsync(new(TestClient.Lobby), ReadonlyBundle.Empty);
        backend.Storage.Squads.Touch(squad.SquadId, DateTime.UtcNow.AddMinutes(-9));

        // Activity is written down once a minute, and by a process that has just begun at once.
        await backend.Restart();
        using var again = backend.Connect();
        await again.SignIn(ann.Token);
        await again.Api.GetSquadEventsAsync(squad.SquadId, squad.Squad.Version);
        Assert.Equal(0, backend.Storage.Squads.DeleteInactive(DateTime.UtcNow.AddMinutes(-5)));
        Assert.Single((await again.Api.GetSquadAsync(squad.SquadId)).Snapshot.Players);
    }
}
