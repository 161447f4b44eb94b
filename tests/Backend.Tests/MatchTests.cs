using Backend.Matches;
using Backend.Players;
using Google.Protobuf;
using Microsoft.Extensions.DependencyInjection;
using Nexarch.Domain;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Matchmaking.Exceptions;
using Nexarch.Domain.Model.Players;
using Nexarch.GameGateway.Client.Exceptions;
using Nexarch.Gateway.Client;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateways;
using Nexarch.Infrastructure;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;
using Nexarch.TestGame;
using Orleans;

namespace Backend.Tests;

public sealed class MatchTests
{
    private static readonly Dictionary<PlayerId, PlayerSnapshot> Nobody = [];

    [Fact]
    public async Task APlayerAloneRunsAMatchAgainstBotsAndIsRewardedOnce()
    {
        await using var backend = new TestBackend();
        using var client = backend.Connect();
        var player = await client.SignIn();
        var game = (LocalGameFoundResult)await client.FindGame();
        Assert.Equal([player.PlayerId], game.Teams.First().Members.Select(member => member.Id));
        Assert.StartsWith("bot:", game.Teams.Last().Members.Single().Id.Value);

        // A command under the match's own id must not stand in the way of its result.
        await client.Execute(new RenameCommand("Ann"), game.Id.Value);
        for (var report = 0; report < 3; report++)
        {
            var result = await TestClient.Wait(client.Api.SaveGameResultF(game.Id, Nobody, new DuelStatistics(player.PlayerId.Value)));
            Assert.Equal(2, result.GameResult.Participants.Count);
            Assert.NotEmpty(result.Transaction.Events);
        }

        await backend.Restart();
        using var again = backend.Connect();
        Assert.Equal(Game.InitialGold + 100, (await again.SignIn(client.Token)).PlayerSnapshot.Wallet.GetAmountOf(Game.Gold));

        // Only who was given the match can report it.
        using var cheat = backend.Connect();
        await cheat.SignIn();
        await Assert.ThrowsAsync<ServerException>(() =>
            TestClient.Wait(cheat.Api.SaveGameResultF(game.Id, Nobody, new DuelStatistics("x"))));
        await Assert.ThrowsAsync<ServerException>(() => TestClient.Wait(cheat.Api.GetGameResultForPostCombatF(game.Id)));
    }

    /// <summary>His result screen counts from what he had before.</summary>
    [Fact]
    public async Task WhoBeginsAMatchWhileAnotherGoesOnIsToldWhatEachHasBrought()
    {
        await using var backend = new TestBackend();
        using var client = backend.Connect();
        var player = await client.SignIn();
        var first = (LocalGameFoundResult)await client.FindGame();
        backend.Clock.Turn(100);
        var second = (LocalGameFoundResult)await client.FindGame();
        Assert.Equal((Game.InitialGold, Game.InitialGold + 100), (await WinAndFindBefore(first.Id), await WinAndFindBefore(second.Id)));

        async Task<int> WinAndFindBefore(GameId game)
        {
            var result = await TestClient.Wait(client.Api.SaveGameResultF(game, Nobody, new DuelStatistics(player.PlayerId.Value)));
            return result.GameResult.Participants.Single(one => one.Id == player.PlayerId).Snapshot.Wallet.GetAmountOf(Game.Gold);
        }
    }

    [Fact]
    public async Task TwoPlayersMeetOnAMatchServerAndBothGetTheirResult()
    {
        await using var backend = new TestBackend(isService: true);
        using var ann = backend.ConnectFromOutside();
        using var bob = backend.ConnectFromOutside();
        using var server = backend.ConnectMatchServer();
        var (annsId, bobsId) = ((await ann.SignIn()).PlayerId, (await bob.SignIn()).PlayerId);
        await TestClient.Search(ann, bob);
        var hosting = server.Host();
        var found = await Task.WhenAll(ann.FindGame(), bob.FindGame());
        var game = await hosting;
        Assert.All(found, result => Assert.Equal(
            new ServerGameFoundResult(game.Id, new HostAndPort("arena", 7777), game.CatalogVersion),
            Assert.IsType<ServerGameFoundResult>(result)));
        Assert.Equal(new[] { annsId, bobsId }.ToHashSet(),
            game.Teams.SelectMany(team => team.Members).Select(member => member.Id).ToHashSet());
        Assert.All(game.Teams.SelectMany(team => team.Members),
            member => Assert.Equal(1, member.Attributes.GetInt(Counters.GamesStarted, 0)));

        // The match server may come back from another address than the one that it had.
        backend.Storage.Games.ChangeState(game.Id, "10.0.0.99 server arena 7777", FoundGameState.Ready);
        await server.Report(game.Id, bobsId.Value);
        await server.Report(game.Id, annsId.Value);
        var result = await TestClient.Wait(ann.Api.GetGameResultForPostCombatF(game.Id));
        var rewards = result.GameResult.Participants.ToDictionary(player => player.Id, player => player.Scoreline.Data["reward"].AsInt());
        Assert.Equal((10, 100), (rewards[annsId], rewards[bobsId]));

        // Nobody sees what somebody else owns.
        Assert.Empty(result.GameResult.Participants.Single(player => player.Id == bobsId).Snapshot.Wallet.Money);
        Assert.NotEmpty(result.GameResult.Participants.Single(player => player.Id == annsId).Snapshot.Wallet.Money);
        var refusal = await Assert.ThrowsAsync<ServerException>(() => server.Report(new(Guid.NewGuid().ToString("N")), annsId.Value));
        Assert.Equal(ErrorCodes.InvalidRequest, refusal.ErrorCode);
    }

    [Fact]
    public async Task AMatchServerGetsAsManyMatchesAsItHasRoomFor()
    {
        await using var backend = new TestBackend(isService: true);
        using var server = backend.ConnectMatchServer();
        var players = Enumerable.Range(0, 6).Select(_ => backend.ConnectFromOutside()).ToList();
        await Task.WhenAll(players.Select(player => player.SignIn()));
        var searches = players.ConvertAll(player => player.FindGame());
        var games = await server.Find(2);

        // The third match waits until one of them has begun.
        Assert.Equal(games.Select(game => game.Id), (await server.Offer(room: 2)).Select(game => game.Id));
        await server.Accept(games[0].Id);
        foreach (var game in await server.Find(2)) await server.Accept(game.Id);
        await Task.WhenAll(searches);
        players.ForEach(player => player.Dispose());
    }

    /// <summary>He may have closed the game while it was found. The others want their result all the same.</summary>
    [Fact]
    public async Task WhoNeverCameHasNoResultAndKeepsNobodyElseFromHis()
    {
        await using var backend = new TestBackend(isService: true);
        using var ann = backend.ConnectFromOutside();
        using var bob = backend.ConnectFromOutside();
        using var server = backend.ConnectMatchServer();
        var (annsId, bobsId) = ((await ann.SignIn()).PlayerId, (await bob.SignIn()).PlayerId);
        await TestClient.Search(ann, bob);
        var hosting = server.Host();
        await Task.WhenAll(ann.FindGame(), bob.FindGame());
        var game = await hosting;
        await server.Report(game.Id, annsId.Value, missing: bobsId.Value);
        var result = await TestClient.Wait(ann.Api.GetGameResultForPostCombatF(game.Id));
        Assert.Equal([annsId], result.GameResult.Participants.Select(player => player.Id));
        await Assert.ThrowsAsync<ServerException>(() => TestClient.Wait(bob.Api.GetGameResultForPostCombatF(game.Id)));
    }

    /// <summary>
    /// A backend that froze wakes up with matches that others have dealt with since. Here the database tells it, as if one had.
    /// </summary>
    [Fact]
    public async Task NobodyTakesAMatchBackThatHasBegun()
    {
        await using var backend = new TestBackend(isService: true);
        using var ann = backend.ConnectFromOutside();
        using var server = backend.ConnectMatchServer();
        var annsId = (await ann.SignIn()).PlayerId;
        var finding = ann.FindGame();
        var game = (await server.Find())[0].Id;
        backend.Storage.Games.ChangeState(game, backend.Storage.Games.Find(game).Value.Host, FoundGameState.Ready);
        await server.StopOffering();
        Assert.Equal(game, Assert.IsType<ServerGameFoundResult>(await finding).GameId);
        await server.Report(game, annsId.Value);
        Assert.Equal(Game.InitialGold + 100, (await ann.SignIn(ann.Token)).PlayerSnapshot.Wallet.GetAmountOf(Game.Gold));
    }

    /// <summary>
    /// A match without anybody would keep others from theirs: it is over at once, and whoever goes on like that has to wait.
    /// </summary>
    [Fact]
    public async Task WhoLeavesMatchAfterMatchWaitsAndNobodyElseDoes()
    {
        await using var backend = new TestBackend(isService: true);
        using var server = backend.ConnectMatchServer();
        using var restless = backend.ConnectFromOutside();
        await restless.SignIn();
        for (var match = 0; match < 3; match++)
        {
            var found = await PlayAlone(restless);
            await server.AskForPlayers(found.GameId);
            await restless.Api.CancelFindGameAsync();
            await Assert.ThrowsAsync<InvalidMatchmakingMembersStateException>(() => server.AskForPlayers(found.GameId));
        }

        using var again = backend.ConnectFromOutside();
        await again.SignIn(restless.Token);
        await Assert.ThrowsAsync<MatchmakingOnCooldownException>(() => again.FindGame());
        using var honest = backend.ConnectFromOutside();
        await honest.SignIn();
        await PlayAlone(honest);
        backend.Clock.Turn(10);
        await PlayAlone(again);

        // Whoever goes after a while has played, also where nobody else was heard meanwhile.
        for (var match = 0; match < 4; match++, backend.Clock.Turn(100)) await PlayAlone(honest);

        async Task<ServerGameFoundResult> PlayAlone(TestClient player)
        {
            await TestClient.Search(player);
            backend.Clock.Turn(1);
            var hosting = server.Host();
            var found = Assert.IsType<ServerGameFoundResult>(await player.FindGame());
            var game = await hosting;
            Assert.Equal(game.Id, found.GameId);
            Assert.Single(game.Teams.SelectMany(team => team.Members), member => !member.Id.Value.StartsWith("bot:"));
            return found;
        }
    }

    /// <summary>Somebody presses Play and calls off again, before his client has asked how his search stands.</summary>
    [Fact]
    public async Task WhoCallsOffBeforeHeHearsOfAMatchHasLeftNone()
    {
        await using var backend = new TestBackend(isService: true);
        using var server = backend.ConnectMatchServer();
        using var impatient = backend.ConnectFromOutside();
        await impatient.SignIn();
        for (var match = 0; match < 4; match++)
        {
            await TestClient.Search(impatient);
            backend.Clock.Turn(1);
            await server.Host();
            await impatient.Api.CancelFindGameAsync();
        }

        await TestClient.Search(impatient);
    }

    /// <summary>And the first two cost nothing, also where he left them by the very question that is being answered.</summary>
    [Fact]
    public void HoweverManyMatchesSomebodyHasLeftHisWaitHasAnEnd()
    {
        var (deserters, asked) = (new Deserters(), DateTime.UtcNow);
        var left = asked.AddMilliseconds(1);
        for (var match = 1; match <= 2000; match++)
        {
            deserters.Note("restless", left);
            var end = deserters.FindEnd("restless");
            if (match <= 2) Assert.InRange(end, DateTime.MinValue, asked);
            else Assert.InRange(end - left, TimeSpan.Zero, TimeSpan.FromMinutes(5));
        }
    }

    /// <summary>The rules choke on one who waits, and on what is stored of another one.</summary>
    [Fact]
    public async Task WhoIsInTheWayOfAMatchKeepsNobodyElseFromHis()
    {
        var rules = new ChokingMatchmaker();
        await using var backend = new TestBackend(
            isService: true, settings => settings with { Game = settings.Game with { Matchmaker = rules } });
        using var eve = backend.ConnectFromOutside();
        using var ann = backend.ConnectFromOutside();
        using var bob = backend.ConnectFromOutside();
        using var server = backend.ConnectMatchServer();
        rules.Culprit = (await eve.SignIn()).PlayerId;
        await TestClient.Search(eve);
        PlayerId[] ids = [(await ann.SignIn()).PlayerId, (await bob.SignIn()).PlayerId];
        await TestClient.Search(ann, bob);
        backend.Storage.Database.Write(session =>
            session.Execute("UPDATE player_snapshots SET player = $1 WHERE player_id = $2", new byte[] { 1 }, ids[1].Value));

        var hosting = server.Host();
        await Task.WhenAll(ann.FindGame(), bob.FindGame()).WaitAsync(TimeSpan.FromSeconds(30));
        Assert.Equal(ids.ToHashSet(), (await hosting).Teams.SelectMany(team => team.Members).Select(member => member.Id).ToHashSet());
    }

    /// <summary>Players cost nothing, and the matches of many would leave no room for those of others.</summary>
    [Fact]
    public async Task WhoBringsPlayersByTheHundredGetsWhatOthersLeave()
    {
        await using var backend = new TestBackend(isService: true);
        using var server = backend.ConnectMatchServer();
        var matchmaker = backend.Host.Services.GetRequiredService<IGrainFactory>().GetGrain<IMatchmakerGrain>(TestClient.Lobby);
        using var first = backend.Connect();
        var player = new PlayerState(new PlayerSession((await first.SignIn()).PlayerId));
        var member = backend.Host.Services.GetRequiredService<PlayerOperations>().Introduce(player, new());

        var games = 0;
        while (games < Crowds.Share.AtOnce + 5)
        {
            for (var i = 0; i < 20; i++) await Search($"{games}-{i}", "127.0.0.1");
            games = (await server.Find(games + 10)).Count;
        }

        using var greedy = backend.ConnectFromOutside();
        await greedy.SignIn();
        await TestClient.Search(greedy);
        await Search("greedier", "127.0.0.1");
        backend.Clock.Turn(0.5);
        await Search("ann", "home");
        await Search("bob", "school");
        var last = await server.Find(games + 1);
        Assert.Equal(["ann", "bob"], last[^1].Teams.SelectMany(team => team.Members).Select(one => one.Id.Value).Order());

        async Task Search(string id, string network)
        {
            Crowds.Name(network);
            member.Player.Id.Value = id;
            await matchmaker.Find(id, "", member.ToByteArray());
        }
    }

    [Fact]
    public async Task NobodyWaitsInTwoLobbies()
    {
        await using var backend = new TestBackend(isService: true);
        using var ann = backend.ConnectFromOutside();
        using var bob = backend.ConnectFromOutside();
        using var server = backend.ConnectMatchServer();
        await ann.SignIn();
        var bobsId = (await bob.SignIn()).PlayerId;
        await ann.Api.FindGameAsync(new LobbyId(TestClient.Lobby), ReadonlyBundle.Empty);
        await ann.Api.FindGameAsync(new LobbyId("elsewhere"), ReadonlyBundle.Empty);
        var hosting = server.Host();
        await bob.FindGame();
        var people = (await hosting).Teams.SelectMany(team => team.Members).Select(member => member.Id)
            .Where(id => !id.Value.StartsWith("bot:"));
        Assert.Equal([bobsId], people);
    }

    [Fact]
    public async Task WhoGoesOnSearchingOnAnotherDeviceIsMatchedWithThatOne()
    {
        await using var backend = new TestBackend(isService: true);
        using var phone = backend.ConnectFromOutside();
        using var desktop = backend.ConnectFromOutside();
        using var other = backend.ConnectFromOutside();
        using var server = backend.ConnectMatchServer();
        var player = (await phone.SignIn()).PlayerId;
        await phone.Api.FindGameAsync(new LobbyId(TestClient.Lobby), Describe("phone"));
        await desktop.SignIn(phone.Token);
        await desktop.Api.FindGameAsync(new LobbyId(TestClient.Lobby), Describe("desktop"));
        await other.SignIn();
        await TestClient.Search(other);
        var hosting = server.Host();
        await Task.WhenAll(desktop.FindGame(), other.FindGame());
        var member = (await hosting).Teams.SelectMany(team => team.Members).Single(member => member.Id == player);
        Assert.Equal("desktop", member.Attributes.GetStringOptional("device").GetOrElse(""));

        static ReadonlyBundle Describe(string device) =>
            new(new Dictionary<BundlePath, BundleValue> { ["device"] = device }, copyOnWrite: true);
    }

    [Fact]
    public async Task WhoeverWaitsTooLongGetsABotAndAServerThatDiesHoldsNobodyUp()
    {
        await using var backend = new TestBackend(isService: true);
        using var ann = backend.ConnectFromOutside();
        using var server = backend.ConnectMatchServer();
        await ann.SignIn();
        var finding = ann.FindGame();
        var game = await server.Host();
        Assert.Equal(game.Id, Assert.IsType<ServerGameFoundResult>(await finding).GameId);
        Assert.Single(game.Teams.SelectMany(team => team.Members), member => member.Id.Value.StartsWith("bot:"));

        // The server has not heard the answer, and asks again.
        await server.Accept(game.Id);

        // She has left for another match. What was found last is known after a restart too.
        await ann.Api.CancelFindGameAsync();
        finding = ann.FindGame();
        game = await server.Host();
        await finding;
        await backend.Restart();
        using var again = backend.ConnectFromOutside();
        await again.SignIn(ann.Token);
        Assert.Equal(game.Id, Assert.IsType<ServerGameFoundResult>(await again.FindGame()).GameId);
    }

    private sealed class ChokingMatchmaker : IMatchmaker
    {
        private readonly DuelMatchmaker _duels = new();

        public PlayerId? Culprit { get; set; }

        public IReadonlyBundle Heed(IReadonlyBundle said) => _duels.Heed(said);

        public void Check(ICatalog catalog, GameMemberPlayer player) => _duels.Check(catalog, player);

        public PlannedGame? Plan(ICatalog catalog, IReadOnlyList<Searcher> searchers, IReadonlyBundle? server) =>
            searchers.Any(searcher => searcher.Member.Id == Culprit)
                ? throw new InvalidOperationException("He has minus one creature.")
                : _duels.Plan(catalog, searchers, server);
    }
}
