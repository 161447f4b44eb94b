using Engine;
using Match.Testing;
using Tharn.Common;
using Tharn.Net;

namespace Match.Tests.Net;

public sealed class MatchMakerTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly List<IGameInstance> _games = [];

    public void Dispose()
    {
        foreach (var game in _games) game.Dispose();
        _log.Dispose();
        _runtime.Dispose();
    }

    [Theory]
    [InlineData(1, 2, 12, "", 1)]
    [InlineData(3, 3, 5, "3", 0)]
    [InlineData(3, 3, 2, "2", 1)]
    [InlineData(5, 1, 2, "2 2 1", 0)]
    public void ANewMatchNeedsEnoughPlayersToBeginWith(int waiting, int min, int max, string expectedSizes, int left)
    {
        var clients = CreateClients(waiting, "");
        MatchMaker.DispatchClientsToNewInstances(CreateGame, _games, clients, min, max);
        Assert.Equal(expectedSizes, string.Join(' ', _games.Select(game => game.ClientManager.Stats.TotalClientCount)));
        Assert.Equal(left, clients.Count);
    }

    [Fact]
    public void PlayersGoWhereTheyBelongAndTheOthersWhereRoomIs()
    {
        _games.Add(CreateGame());
        var clients = CreateClients(3, "");
        clients.AddRange([.. CreateClients(2, "arena"), .. CreateClients(1, "gone")]);

        MatchMaker.ReconnectClientsToExistingInstances(_games, clients);
        Assert.Equal(2, _games[0].ClientManager.Stats.TotalClientCount);
        Assert.Equal(3, clients.Count);
        Assert.Contains(_log.Lines, line => line.Text == "Failed to reconnect client gone0 to GameInstance gone");

        MatchMaker.DispatchClientsToExistingInstances(_games, clients, 4);
        Assert.Equal(4, _games[0].ClientManager.Stats.TotalClientCount);
        Assert.Single(clients);
    }

    [Fact]
    public void WhoeverComesAndGoesUntilAMatchTakesNobodyMoreKeepsNoNewcomerOut()
    {
        _games.Add(CreateGame());
        for (var visit = 0; !_games[0].Teams.IsUsedUp; visit++) _games[0].Teams.Authenticate("visitor" + visit);

        var clients = CreateClients(1, "");
        MatchMaker.DispatchClientsToExistingInstances(_games, clients, 12);
        Assert.Single(clients);
    }

    /// <summary>The same player comes from the lobby, and names no match. His is full, and another has room for one.</summary>
    [Theory]
    [InlineData(false, "1", 0)]
    [InlineData(true, "0", 1)]
    public void WhoComesBackTakesHisSeatUnlessHeHasNoLifeLeft(bool isOut, string other, int left)
    {
        var own = CreateGame();
        _games.Add(own);
        var clients = CreateClients(1, "");
        var player = clients[0];
        MatchMaker.DispatchClientsToExistingInstances(_games, clients, 12);
        for (var tick = 0; player.EntityId == 0 && tick < 100; tick++) own.Update(0.05f);
        if (isOut) own.CurrentGameState.WorldState.Eliminated.Insert(player.EntityId);

        _games.Insert(0, CreateGame());
        clients = CreateClients(2, "");
        MatchMaker.DispatchClientsToExistingInstances(_games, clients, 1);
        Assert.Equal(other, Assert.Single(_games[0].ClientManager.NewClients).Id);
        Assert.Equal(left, clients.Count);
    }

    /// <summary>Neither does somebody who left before he had one, nor a stranger who knows a player's id.</summary>
    [Fact]
    public void OnlyWhoHasASeatComesBackToAFullMatch()
    {
        _games.Add(CreateGame());
        var clients = CreateClients(2, "");
        MatchMaker.DispatchClientsToExistingInstances(_games, [.. clients], 2);
        Until(() => _games[0].ClientManager.UnauthorizedClients.Contains(clients[1]));
        clients[1].Disconnect();
        Until(() => _games[0].ClientManager.Stats.TotalClientCount == 1);

        MatchMaker.DispatchClientsToExistingInstances(_games, CreateClients(3, "")[2..], 2);
        clients = [new LocalClient(new SpeedUpTimeService(), "0", "", "another device"), .. CreateClients(2, "")];
        MatchMaker.DispatchClientsToExistingInstances(_games, clients, 2);
        Assert.Equal([("0", "another device"), ("1", "device")], clients.Select(client => (client.Id, client.DeviceId)));

        void Until(Func<bool> condition)
        {
            for (var frame = 0; frame < 100 && !condition(); frame++) _games[0].Update(0.05f);
        }
    }

    private static List<IConnectedClient> CreateClients(int count, string gameId) =>
        [.. Enumerable.Range(0, count).Select(i => new LocalClient(new SpeedUpTimeService(), gameId + i, gameId, "device"))];

    private static IGameInstance CreateGame() => ArenaGame.Create(MatchMode.Conquest, seed: 1, players: 0);
}
