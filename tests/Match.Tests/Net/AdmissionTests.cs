using Engine;
using Match.Testing;
using Nexarch.Domain.Model;
using Tharn.Common;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Net.Metrics;
using Tharn.Sim;

namespace Match.Tests.Net;

/// <summary>Players come to a match that expects four of them, named a to d.</summary>
public sealed class AdmissionTests : IDisposable
{
    private const int TicksPerSecond = 20;

    private readonly Runtime _runtime = new();
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly SpeedUpTimeService _time = new();
    private readonly GameInstance _game;
    private LineUp _lineUp = null!;
    private bool _hasCreatures = true;

    public AdmissionTests() =>
        _game = ArenaGame.Create(MatchMode.Conquest, 1, players: 0, time: _time, teams: state => _lineUp = new LineUp(state),
            weapon: member =>
        {
            if (!_hasCreatures) throw new InvalidOperationException("The player has no creature.");
            member.AddDropTeamWeapon();
        });

    public void Dispose()
    {
        _game.Dispose();
        _log.Dispose();
        _runtime.Dispose();
    }

    /// <summary>Each time he would get all that there is to know of the match.</summary>
    [Fact]
    public void WhoComesBackAgainAndAgainIsLetInOnceASecond()
    {
        var welcomed = 0;
        Guest client = null!;
        for (var i = 0; i < 3 * TicksPerSecond; i++)
        {
            client = Connect("a");
            Tick();
            welcomed += client.Answers.Count;
        }

        Assert.InRange(welcomed, 3, 5);
        Tick(TicksPerSecond);
        Assert.Equal([true], client.Answers);
        Assert.Equal("a", Playing);
    }

    /// <summary>Whoever knows it takes the player's seat.</summary>
    [Fact]
    public void ThePlayersDeviceIsNotToldToTheLog()
    {
        Assert.ThrowsAny<Exception>(() => new Tharn.Sim.Systems.TharnBuilder()
            .InitConnectedClient(_game.CurrentGameState, 9999, "a", "Ann", "secret", isBotOwner: false, isBotControl: false));
        Assert.Contains("Name:Ann, DeviceId:", Assert.Single(_log.Errors));
        Assert.DoesNotContain("secret", Assert.Single(_log.Errors));
    }

    [Fact]
    public void PlayersEnterOneByOneWhenAllKnowTheNewcomer()
    {
        var clients = "abc".Select(id => Connect(id.ToString())).ToArray();
        clients[1].Confirms = false;
        clients[2].IsInitialGameStateRequested = false;
        Tick();
        Assert.Equal([true], clients[0].Answers);
        Assert.Empty(clients[1].Answers);
        Tick(5);
        Assert.All(clients, client => Assert.Equal([true], client.Answers));
        Assert.Equal("a", Playing);

        // Asking late, the third waits for the second's confirmation only once that one plays.
        clients[2].IsInitialGameStateRequested = true;
        Tick(2);
        Assert.Equal("ac", Playing);
        clients[1].Confirms = true;
        clients[1].Confirm();
        Tick(2);
        Assert.Equal("acb", Playing);
        Assert.All(clients, client => Assert.True(client.States > 0));
    }

    [Fact]
    public void StrangersAndPlayersWithoutCreaturesAreRefused()
    {
        var book = _game.CurrentGameState.RuleBook;
        var (version, members) = (book.Version[1]!.Version, book.DropTeamMember.Count);
        _hasCreatures = false;
        Guest[] guests = [Connect("x"), Connect("a")];
        Tick(3);
        Assert.All(guests, guest => Assert.Equal([false], guest.Answers));
        Assert.Equal(0, _game.ClientManager.Stats.TotalClientCount);
        Assert.Equal((version, members), (book.Version[1]!.Version, book.DropTeamMember.Count));
        Assert.Contains(_log.Lines, line => line.Text.Contains("attempts to connect to the wrong room arena"));

        // Once the creatures are there the same player gets in.
        _hasCreatures = true;
        Connect("a");
        Tick(3);
        Assert.Equal("a", Playing);
    }

    [Fact]
    public void ABotPlaysForASilentPlayerUntilThePlayerReturns()
    {
        var first = Connect("a");
        Tick(5);
        var avatarId = first.EntityId;
        var rows = _game.CurrentGameState.WorldState;
        var version = _game.CurrentGameState.RuleBook.Version[1]!.Version;
        first.IsConnected = false;
        Tick();
        var left = rows.Avatar[avatarId]!.GameLeaveTick;
        Assert.Equal(_game.CurrentGameState.Time - 1, left);
        Tick(9 * TicksPerSecond);
        Assert.Same(first, Assert.Single(_game.ClientManager.ConnectedClients));
        Tick(2 * TicksPerSecond);
        var bot = Assert.Single(_game.ClientManager.ConnectedClients);
        Assert.True(bot.IsBotControl && rows.Client[avatarId]!.IsBotControl);
        Assert.Equal((left, 1), (rows.Avatar[avatarId]!.GameLeaveTick, _game.ClientManager.Stats.BotCount));
        Assert.True(rows.AvatarStatisticVolatile[avatarId]!.BotTimeTicks > 0);

        var second = Connect("a");
        Tick(5);
        Assert.Same(second, Assert.Single(_game.ClientManager.ConnectedClients));
        Assert.Equal((avatarId, -1, false), (second.EntityId, rows.Avatar[avatarId]!.GameLeaveTick, rows.Client[avatarId]!.IsBotControl));
        Assert.Equal(version, _game.CurrentGameState.RuleBook.Version[1]!.Version);
        Assert.Equal((1, 0), (_game.ClientManager.Stats.PlayerCount, _game.ClientManager.Stats.BotCount));
    }

    [Fact]
    public void ASeatIsForTheDeviceThatTookItWhoeverLosesTheLine()
    {
        var owner = Connect("a");
        Tick(5);
        owner.IsConnected = false;
        Tick();
        var thief = Connect("a", "thief");
        Tick(12 * TicksPerSecond);
        thief = Connect("a", "thief");
        Assert.Equal([false], thief.Answers);
        Assert.True(Assert.Single(_game.ClientManager.ConnectedClients).IsBotControl);
        var back = Connect("a");
        Tick(5);
        Assert.Same(back, Assert.Single(_game.ClientManager.ConnectedClients));
    }

    [Fact]
    public void ASeatThatNobodyTookYetIsForTheDeviceThatTheLineUpNames()
    {
        var thief = Connect("d", "thief");
        Tick(5);
        Assert.Equal([false], thief.Answers);
        Connect("d", "device of d");
        Tick(5);
        Assert.Equal("d", Playing);
    }

    [Fact]
    public void NobodyTakesTheSeatOfABotThatBelongsToTheMatch()
    {
        using var game = ArenaGame.Create(MatchMode.Conquest, 1, players: 0, time: _time, teams: state => new DebugTeams(state, bots: 1));
        for (var i = 0; i < 5; i++) game.Tick();
        var thief = new Guest(_time, game.ClientManager.ConnectedClients.Single().Id, "thief");
        game.ClientManager.Connect(thief);
        game.Tick();
        Assert.Equal([false], thief.Answers);
        Assert.True(game.ClientManager.ConnectedClients.Single().IsBotOwner);
    }

    [Fact]
    public void NobodyWaitsForTheWordOfSomebodyWhoHasLeft()
    {
        var leaver = Connect("a");
        Tick(5);
        leaver.IsConnected = false;
        Connect("b");
        Tick(3);
        Assert.Equal("ab", Playing);
    }

    /// <summary>Confirming late notes the absence, but nobody takes the place of somebody who goes on playing.</summary>
    [Fact]
    public void WhoConfirmsLateKeepsThePlace()
    {
        var slow = Connect("a");
        Tick(5);
        slow.Confirms = false;
        Connect("b");
        Tick(7 * TicksPerSecond);
        Assert.Equal("a", Playing);
        slow.Confirms = true;
        slow.Confirm();
        Tick(10 * TicksPerSecond);
        Assert.Equal("ab", Playing);
        Assert.Equal(0, _game.ClientManager.Stats.BotCount);
        Assert.True(_game.CurrentGameState.WorldState.Avatar[slow.EntityId]!.GameLeaveTick > 0);
    }

    /// <summary>Whoever has no life left may leave, and once having been slow to confirm doesn't make a deserter of him.</summary>
    /// <param name="slowS">Up to five seconds nobody minds.</param>
    /// <param name="isOut">When he says goodbye. His bot loses the last life in any case.</param>
    [Theory]
    [InlineData(4, true, EndType.surrender)]
    [InlineData(7, true, EndType.surrender)]
    [InlineData(7, false, EndType.leave)]
    public void WhoIsOutMayLeave(int slowS, bool isOut, EndType told)
    {
        var slow = Connect("a");
        Tick(5);
        slow.Confirms = false;
        Connect("b");
        Tick(slowS * TicksPerSecond);
        slow.Confirms = true;
        slow.Confirm();
        Tick(10 * TicksPerSecond);

        var gs = _game.CurrentGameState;
        if (isOut) LoseLastLife();
        Tick(TicksPerSecond);
        (slow.HasSaidGoodbye, slow.IsConnected) = (true, false);
        Tick(TicksPerSecond);
        if (!isOut) LoseLastLife();
        Tick(20 * TicksPerSecond);
        Assert.Equal(told, PlayerAnalyticsHelper.GetGameLeaveReason(slow.EntityId, gs, out _));

        void LoseLastLife() => gs.WorldState.Eliminated.Insert(slow.EntityId).EliminationTick = gs.Time;
    }

    [Fact]
    public void BotsPlayForThoseWhoNeverCome()
    {
        _lineUp.Expect("c");
        _lineUp.Expect("d");
        Tick(29 * TicksPerSecond);
        Assert.Equal("", Playing);
        Tick(2 * TicksPerSecond);
        Assert.Equal("cd", Playing);
        Assert.All(_game.ClientManager.ConnectedClients, client => Assert.True(client is { IsBotControl: true, IsBotOwner: false }));
    }

    [Fact]
    public void WhoSendsTheBotAwayAndLosesTheLineAtOnceLeavesNoEmptySeat()
    {
        _lineUp.Expect("c");
        for (var i = 0; i < 31 * TicksPerSecond && _game.ClientManager.NewClients.Count == 0; i++) Tick();
        Connect("c").IsConnected = false;
        Tick(TicksPerSecond);
        Assert.Equal("c", Playing);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoIsLetInAndNeverEntersLeavesNoEmptySeat(bool asksForTheMatch)
    {
        _lineUp.Expect("c");
        var idle = Connect("c");
        (idle.Confirms, idle.IsInitialGameStateRequested) = (false, asksForTheMatch);
        Tick(17 * TicksPerSecond);
        Assert.Equal("c", Playing);
        Assert.False(idle.IsConnected);
    }

    [Theory]
    [InlineData(9)]
    [InlineData(12)]
    public void WhoOnlyLooksInNowAndThenLeavesNoCreatureStanding(int pause)
    {
        var standing = 0;
        for (var visit = 0; visit < 10; visit++)
        {
            var guest = Connect("a");
            Tick(5);
            guest.IsConnected = false;
            for (var tick = 0; tick < pause * TicksPerSecond; tick++)
            {
                Tick();
                if (_game.ClientManager.Stats.BotCount == 0) standing++;
            }
        }

        Assert.InRange(standing, 1, 11 * TicksPerSecond);

        // Whoever stays has all the time again when his line breaks.
        var back = Connect("a");
        Tick(12 * TicksPerSecond);
        back.IsConnected = false;
        Tick(8 * TicksPerSecond);
        Assert.Equal(0, _game.ClientManager.Stats.BotCount);
    }

    /// <summary>As on a server that doesn't know the newest creature yet.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ASeatWhoseCreaturesCannotBeBuiltStaysEmptyWithOneLineInTheLog(bool comesHimself)
    {
        _hasCreatures = false;
        _lineUp.Expect("c");
        for (var i = 0; i < 2 && comesHimself; i++)
        {
            Connect("c");
            Tick(2);
        }

        Tick(40 * TicksPerSecond);
        Assert.Contains("failed to add player 'c:c' to rulebook.", Assert.Single(_log.Errors));
        Assert.Equal(0, _game.ClientManager.Stats.TotalClientCount);
    }

    /// <summary>Players come, lose the line, quit and come again, some in the same second, others without ever getting in.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void WhateverPlayersAndLinesDoEverySeatIsPlayedAndOnlyTheirReturnMakesThemPresent(int seed)
    {
        const string Seats = "abc";
        var random = new Random(seed);
        var lines = new Dictionary<string, Guest>();
        var sitting = new Dictionary<string, IConnectedClient>();
        var quitters = new HashSet<string>();
        var world = _game.CurrentGameState.WorldState;
        foreach (var seat in Seats) _lineUp.Expect(seat.ToString());
        for (var tick = 0; tick < 240 * TicksPerSecond; tick++)
        {
            foreach (var seat in Seats)
            {
                // About once in two seconds, and in bursts: some of them between two ticks.
                if (random.Next(tick / 200 % 2 == 0 ? 80 : 20) != 0) continue;
                do Act(seat.ToString());
                while (random.Next(3) == 0);
            }

            Tick();
            CheckSeats();
        }

        // In the end nobody is left.
        foreach (var line in lines.Values) line.IsConnected = false;
        Tick(20 * TicksPerSecond);
        Assert.Equal(Seats, string.Concat(Playing.Order()));
        Assert.All(_game.ClientManager.ConnectedClients, client => Assert.True(client.IsBotControl));

        void Act(string id)
        {
            var line = lines.GetValueOrDefault(id);
            switch (random.Next(6))
            {
                case 0 when line is { IsConnected: true }:
                    (line.HasSaidGoodbye, line.IsConnected) = (true, false);
                    if (world.Client.FindByAccount(id).Id != 0) quitters.Add(id);
                    break;
                case 1 or 2 when line is { IsConnected: true }:
                    line.IsConnected = false;
                    break;
                case 3 when line is { IsConnected: true }:
                    line.Confirms = line.IsInitialGameStateRequested = true;
                    line.Confirm();
                    break;
                default:
                    line = lines[id] = Connect(id);
                    (line.Confirms, line.IsInitialGameStateRequested) = (random.Next(4) > 0, random.Next(4) > 0);
                    if (random.Next(4) == 0) line.IsConnected = false;
                    break;
            }
        }

        void CheckSeats()
        {
            var clients = _game.ClientManager;
            var all = new[] { clients.NewClients, clients.UnauthorizedClients, clients.PendingClients, clients.ConnectedClients };
            Assert.Equal(all.Sum(list => list.Count), clients.Stats.TotalClientCount);
            Assert.Equal(world.Client.Count, clients.ConnectedClients.Count);
            foreach (var (entity, row) in world.Client)
            {
                var id = row.AccountId!;
                var player = clients.ConnectedClients.Single(client => client.Id == id);
                Assert.Equal(player.IsBotControl, row.IsBotControl);
                Assert.True(player.IsBotControl || _time.UnscaledTime - player.LastActiveS < 10.1);
                if (sitting.GetValueOrDefault(id) != player && !player.IsBotControl) quitters.Remove(id);
                if (player.HasSaidGoodbye) quitters.Add(id);
                sitting[id] = player;
                var avatar = world.Avatar[entity]!;
                Assert.True(player is { IsBotControl: false, IsConnected: true } || avatar.GameLeaveTick >= 0);
                Assert.Equal(quitters.Contains(id), avatar.GoodbyeTick >= 0);
            }
        }
    }

    private string Playing => string.Concat(_game.ClientManager.ConnectedClients.Select(client => client.Id));

    private Guest Connect(string id, string device = "device")
    {
        var client = new Guest(_time, id, device);
        _game.ClientManager.Connect(client);
        return client;
    }

    private void Tick(int times = 1)
    {
        for (var i = 0; i < times; i++)
        {
            _time.UpdateCurrentTime();
            _game.ClientManager.Update(0);
            _game.Tick();
        }
    }

    private sealed class LineUp(GameState gs) : IMetaTeams
    {
        private readonly List<IPlayerProfile> _expected = [];

        public int ReservedPlayerCount => 4;
        public IReadOnlyList<IPlayerProfile> Profiles => [];
        public IReadOnlyList<IPlayerProfile> NotConnectedPlayers => _expected;

        public void Expect(string id) => _expected.Add(new Profile(id));

        public bool IsFor(string playerId, string deviceId) => playerId != "d" || deviceId == "device of d";

        public TeamAuthResult Authenticate(string playerId) =>
            "abcd".IndexOf(playerId, StringComparison.Ordinal) is var place and >= 0
                ? new TeamAuthResult(true, gs.WorldState.TeamScore.IdAt(place % 2), null)
                : default;

        public bool IsProfileReady(string playerId) => true;
        public PlayerProfile? FindProfile(string playerId) => null;
        public void RemoveNotConnected(string playerId) => _expected.RemoveAll(profile => profile.PlayerId == playerId);

        public void Extend(Team newPlayers)
        {
        }

        private sealed record Profile(string PlayerId) : IPlayerProfile
        {
            public string Name => PlayerId;
            public bool IsBotOrigin => false;
            public double CreationTimeS => 0;
        }
    }
}
