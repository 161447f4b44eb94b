using Backend.Matches;
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.Matchmaking.Exceptions;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Squads.Events;
using Nexarch.Domain.Model.Squads.Exceptions;
using Nexarch.GameGateway.Client.Exceptions;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateways;
using Nexarch.Infrastructure.Ephemeral;
using Nexarch.Sandbox;
using Nexarch.TestGame;

namespace Backend.Tests;

public sealed class SquadTests
{
    private static readonly Catalog Catalog = Catalog.FromParts([new CatalogPart(
        CatalogPartId.ValueOf("main"), CatalogVersion.ValueOf(1), Game.CreateCatalog(), false)]);
    private static readonly PlayerSnapshot Player = EphemeralPlayer.Create(Catalog, InventorySnapshot.Empty).CreateSnapshot();

    [Fact]
    public async Task MembersFollowTheirSquadAndPlayWithOneTicket()
    {
        await using var backend = new TestBackend(isService: true);
        using var ann = backend.ConnectFromOutside();
        using var bob = backend.ConnectFromOutside();
        using var eve = backend.ConnectFromOutside();
        var ids = new List<PlayerId>();
        foreach (var client in new[] { ann, bob, eve }) ids.Add((await client.SignIn()).PlayerId);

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

        // Bob has no mind to fight. Ann hears of it, and is not sent alone.
        var ticket = await ann.Api.CreateSquadMatchmakingTicketAsync(created.SquadId);
        using var server = backend.ConnectMatchServer();
        var hosting = server.Host();
        for (var waited = 0; waited < 16; waited += 4)
        {
            Assert.IsType<InProgressResult>(await ann.Api.FindGameAsync(ticket, ReadonlyBundle.Empty));
            backend.Clock.Turn(4);
        }

        await Assert.ThrowsAsync<MatchmakingTicketNotFound>(() => ann.Api.FindGameAsync(ticket, ReadonlyBundle.Empty));
        Assert.False(hosting.IsCompleted);

        await bob.Api.LeaveSquadAsync(created.SquadId);
        Assert.Single((await ann.Api.GetSquadAsync(created.SquadId)).Snapshot.Players);
        ticket = await ann.Api.CreateSquadMatchmakingTicketAsync(created.SquadId);
        Assert.IsType<ServerGameFoundResult>(await ann.FindGame(ticket.Value));
        Assert.Equal(ids[0], (await hosting).Teams.SelectMany(team => team.Members).First().Id);
    }

    [Fact]
    public async Task WhoWasAwayWhileMuchHappenedHearsOfItBitByBit()
    {
        await using var backend = new TestBackend();
        using var ann = backend.Connect();
        using var bob = backend.Connect();
        await ann.SignIn();
        await bob.SignIn();
        var created = await ann.Api.CreateAndJoinSquadAsync(new(TestClient.Lobby), ReadonlyBundle.Empty);
        for (var visit = 0; visit < 40; visit++)
        {
            await bob.Api.JoinSquadAsync(created.SquadId, new(TestClient.Lobby), ReadonlyBundle.Empty);
            await bob.Api.LeaveSquadAsync(created.SquadId);
        }

        var (version, heard) = (created.Squad.Version, new List<int>());
        while (await ann.Api.GetSquadEventsAsync(created.SquadId, version) is { Events.Count: > 0 } news)
        {
            version = news.Version;
            heard.Add(news.Events.Count);
        }

        Assert.Equal([50, 30], heard);
    }

    /// <summary>Nobody is in the way of those who come after him, however many friends he claims to have.</summary>
    [Fact]
    public void WhatAPlayerPaidAndWhatOperatorsWroteToHimIsHisAlone()
    {
        var attributes = new DetachedBundle { ["level"] = 3, ["paid"] = 5, ["support/answers"] = new[] { "1 We have closed your account." } };
        var player = Player with { Profile = Player.Profile with { Attributes = attributes.ToReadonly() } };
        var seen = player.ForOthers(TestBackend.Game with { IsPrivate = path => path == "paid" });
        Assert.Equal("level", Assert.Single(seen.Profile.Attributes).Key.Value);
    }

    [Fact]
    public void MoreFriendsThanATeamHoldsAreMatchedInSeveral()
    {
        var friends = Enumerable.Range(0, 5).Select(number => new Searcher(
            new GameMemberPlayer(new($"friend{number}"), Option.Some(new TicketId("made up")), Player, ReadonlyBundle.Empty),
            TimeSpan.FromMinutes(5)));
        var newcomer = new Searcher(new GameMemberPlayer(new("newcomer"), default, Player, ReadonlyBundle.Empty), TimeSpan.Zero);
        var plan = new DuelMatchmaker().Plan(Catalog, [.. friends, newcomer], ReadonlyBundle.Empty);
        Assert.Equal(
            ["friend0", "friend1", "friend2", "friend3"], plan!.Teams.SelectMany(team => team.Members).Select(member => member.Id.Value));
        Assert.Null(new DuelMatchmaker().Plan(Catalog, [newcomer], ReadonlyBundle.Empty));
    }

    [Fact]
    public async Task FriendsWhoSearchOneAfterTheOtherFightOnOneSide()
    {
        await using var backend = new TestBackend(isService: true);
        using var ann = backend.ConnectFromOutside();
        using var bob = backend.ConnectFromOutside();
        PlayerId[] ids = [(await ann.SignIn()).PlayerId, (await bob.SignIn()).PlayerId];
        var created = await ann.Api.CreateAndJoinSquadAsync(new(TestClient.Lobby), ReadonlyBundle.Empty);
        await bob.Api.JoinSquadAsync(created.SquadId, new(TestClient.Lobby), ReadonlyBundle.Empty);

        // The server goes on asking for matches before anybody has shown the ticket.
        using var server = backend.ConnectMatchServer();
        await server.Connect();
        var ticket = await ann.Api.CreateSquadMatchmakingTicketAsync(created.SquadId);
        foreach (var friend in new[] { ann, bob })
        {
            backend.Clock.Turn(1.5);
            Assert.Empty(await server.Offer(room: 1));
            Assert.IsType<InProgressResult>(await friend.Api.FindGameAsync(ticket, ReadonlyBundle.Empty));
        }

        var game = (await server.Find())[0];
        Assert.Equal(ids.ToHashSet(), game.Teams.First().Members.Select(member => member.Id).ToHashSet());
    }

    /// <param name="isFound">A match server is building their match already.</param>
    /// <param name="isHeard">The match can be joined, and Ann has asked for it. Bob has not yet.</param>
    [Theory]
    [InlineData("calls off", false, false)]
    [InlineData("calls off", true, false)]
    [InlineData("calls off", true, true)]
    [InlineData("looks for a match of his own", false, false)]
    [InlineData("is gone", false, false)]
    [InlineData("is gone", true, true)]
    public async Task WhoLeavesTheSearchEndsItForHisFriends(string how, bool isFound, bool isHeard)
    {
        await using var backend = new TestBackend(isService: true);
        using var ann = backend.ConnectFromOutside();
        using var bob = backend.ConnectFromOutside();
        using var server = backend.ConnectMatchServer();
        var ticket = await Befriend(ann, bob);
        foreach (var friend in new[] { ann, bob })
            Assert.IsType<InProgressResult>(await friend.Api.FindGameAsync(ticket, ReadonlyBundle.Empty));
        backend.Clock.Turn(1);
        var game = isFound ? (await server.Find())[0].Id : null;
        if (isHeard) await server.Accept(game!);
        if (isHeard) Assert.IsType<InProgressResult>(await ann.Api.FindGameAsync(ticket, ReadonlyBundle.Empty));

        if (how == "is gone") bob.Dispose();
        else if (how == "calls off") await bob.Api.CancelFindGameAsync();
        else await TestClient.Search(bob);

        await Assert.ThrowsAsync<MatchmakingTicketNotFound>(() => Waiting.UntilAsync(async () =>
        {
            backend.Clock.Turn(1);
            return await ann.Api.FindGameAsync(ticket, ReadonlyBundle.Empty) is not InProgressResult;
        }));
        if (isHeard) await Assert.ThrowsAsync<InvalidMatchmakingMembersStateException>(() => server.AskForPlayers(game!));
        else if (isFound) await Assert.ThrowsAsync<InvalidMatchmakingMembersStateException>(() => server.Accept(game!));
    }

    /// <summary>Nobody could ask meanwhile, and nobody is gone.</summary>
    [Fact]
    public async Task ABackendThatStoodStillEndsNoSearch()
    {
        await using var backend = new TestBackend(isService: true);
        using var ann = backend.ConnectFromOutside();
        using var bob = backend.ConnectFromOutside();
        using var server = backend.ConnectMatchServer();
        var ticket = await Befriend(ann, bob);
        foreach (var pause in new[] { 1, 15, 1 })
        {
            foreach (var friend in new[] { ann, bob })
                Assert.IsType<InProgressResult>(await friend.Api.FindGameAsync(ticket, ReadonlyBundle.Empty));
            backend.Clock.Turn(pause);
        }

        Assert.Single(await server.Find());
    }

    [Fact]
    public async Task WhoCallsOffWhileHisFriendIsOnHisWayGoesWithHim()
    {
        await using var backend = new TestBackend(isService: true);
        using var ann = backend.ConnectFromOutside();
        using var bob = backend.ConnectFromOutside();
        using var server = backend.ConnectMatchServer();
        var ticket = await Befriend(ann, bob);
        var hosting = server.Host();
        var found = await Task.WhenAll(ann.FindGame(ticket.Value), bob.FindGame(ticket.Value));
        await Assert.ThrowsAsync<ServerException>(() => bob.Api.CancelFindGameAsync());
        Assert.Equal(found[0], await bob.FindGame(ticket.Value));
        Assert.Equal((await hosting).Id, ((ServerGameFoundResult)found[0]).GameId);
    }

    [Fact]
    public async Task WhoseLeaderIsGoneLeadsInHisPlace()
    {
        await using var backend = new TestBackend(isService: true);
        using var ann = backend.ConnectFromOutside();
        using var bob = backend.ConnectFromOutside();
        var leader = (await ann.SignIn()).PlayerId;
        var friend = (await bob.SignIn()).PlayerId;
        var squad = (await ann.Api.CreateAndJoinSquadAsync(new(TestClient.Lobby), ReadonlyBundle.Empty)).SquadId;
        var version = (await bob.Api.JoinSquadAsync(squad, new(TestClient.Lobby), ReadonlyBundle.Empty)).Version;

        // Where nobody was heard, nobody was away.
        backend.Clock.Turn(60);
        Assert.Empty((await bob.Api.GetSquadEventsAsync(squad, version)).Events);
        ann.Dispose();

        backend.Clock.Turn(4);
        Assert.Empty((await bob.Api.GetSquadEventsAsync(squad, version)).Events);

        // But whoever was away before that doesn't begin anew.
        backend.Clock.Turn(60);
        var news = await bob.Api.GetSquadEventsAsync(squad, version);
        Assert.Equal(leader, Assert.IsType<PlayerLeft>(Assert.Single(news.Events)).PlayerId);
        Assert.Equal(friend, Assert.Single((await bob.Api.GetSquadAsync(squad)).Snapshot.Players).PlayerId);
    }

    /// <summary>Somebody who waits for a place presses Join again and again.</summary>
    [Fact]
    public async Task WhoKnocksAtAFullSquadGetsInOnceThereIsRoom()
    {
        await using var backend = new TestBackend();
        var friends = Enumerable.Range(0, 7).Select(_ => backend.Connect()).ToList();
        foreach (var friend in friends) await friend.SignIn();
        var squad = (await friends[0].Api.CreateAndJoinSquadAsync(new(TestClient.Lobby), ReadonlyBundle.Empty)).SquadId;
        foreach (var friend in friends[1..6]) await Join(friend);
        for (var knock = 0; knock < 20; knock++) await Assert.ThrowsAsync<SquadIsFullException>(() => Join(friends[6]));
        await friends[5].Api.LeaveSquadAsync(squad);
        await Join(friends[6]);
        friends.ForEach(friend => friend.Dispose());

        Task Join(TestClient friend) => friend.Api.JoinSquadAsync(squad, new(TestClient.Lobby), ReadonlyBundle.Empty);
    }

    /// <summary>He could have been the first to be heard since the line was back. So he has to knock more than once.</summary>
    /// <param name="stays">One of the members is still there.</param>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 2)]
    public async Task WhoKnocksWhereMembersHaveVanishedGetsTheirPlace(bool stays, int members)
    {
        await using var backend = new TestBackend();
        var friends = Enumerable.Range(0, 7).Select(_ => backend.Connect()).ToList();
        foreach (var friend in friends) await friend.SignIn();
        var created = await friends[0].Api.CreateAndJoinSquadAsync(new(TestClient.Lobby), ReadonlyBundle.Empty);
        foreach (var friend in friends[1..6]) await Join(friend);
        friends[1..6].ForEach(friend => friend.Dispose());
        backend.Clock.Turn(60);
        for (var knock = 0; knock < 2; knock++, backend.Clock.Turn(3))
        {
            if (stays) await friends[0].Api.GetSquadAsync(created.SquadId);
            await Assert.ThrowsAsync<SquadIsFullException>(() => Join(friends[6]));
        }

        if (stays) await friends[0].Api.GetSquadAsync(created.SquadId);
        await Join(friends[6]);
        Assert.Equal(members, (await friends[6].Api.GetSquadAsync(created.SquadId)).Snapshot.Players.Count);

        Task Join(TestClient friend) => friend.Api.JoinSquadAsync(created.SquadId, new(TestClient.Lobby), ReadonlyBundle.Empty);
    }

    [Fact]
    public async Task WhoOnlyLooksAtASquadDuringALongMatchKeepsIt()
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

    private static async Task<TicketId> Befriend(TestClient ann, TestClient bob)
    {
        await ann.SignIn();
        await bob.SignIn();
        var squad = (await ann.Api.CreateAndJoinSquadAsync(new(TestClient.Lobby), ReadonlyBundle.Empty)).SquadId;
        await bob.Api.JoinSquadAsync(squad, new(TestClient.Lobby), ReadonlyBundle.Empty);
        return await ann.Api.CreateSquadMatchmakingTicketAsync(squad);
    }
}
