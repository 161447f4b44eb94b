using Engine;
using Match.Testing;
using Match.Tests.Server;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Net.Metrics;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;
using static Tharn.Meta.DirezIrorodedGameStatistics;

namespace Match.Tests.Net;

/// <summary>What a server reports of players who don't see a match to its end. Bots end it in their names, and that must not pay.</summary>
public sealed class LeavingTests(ContentFixture content) : IClassFixture<ContentFixture>
{
    private const int MatchS = 90;

    [Fact]
    public void AMatchTellsWhoLeftAndWhatHeDidHimself()
    {
        DirezIrorodedGameStatistics? result = null;
        var events = new RecordedAnalytics();
        using var match = new OnlineMatch(createGame: time => Create(time, statistics => result = statistics, analytics: events));
        var (faithful, quitter, killed) = (match.JoinAndWait("faithful"), match.JoinAndWait("quitter"), match.JoinAndWait("killed"));
        match.RunSeconds(20);
        quitter.Disconnect();
        match.RunFrame();
        match.Forget(quitter);

        // His program is gone, and says nothing more.
        match.Forget(killed);
        match.Run(() => result is not null, seconds: 2 * MatchS);

        Assert.Equal(NetworkModelState.Connected, faithful.NetworkState);
        Assert.Equal((GameLeaveReason.Normal, 0), Tell(Find("faithful")));
        Assert.Equal(GameLeaveReason.Leave, Find("quitter").LeaveReason);
        var (reason, botTime) = Tell(Find("killed"));
        Assert.Equal(GameLeaveReason.Disconnected, reason);
        Assert.InRange(botTime, result!.GameDurationInSeconds - 50, result.GameDurationInSeconds - 20);

        // Whoever never came did nothing, however well his bot fought.
        var missing = Find("missing");
        Assert.Equal(result.GameDurationInSeconds, missing.BotTime);
        Assert.Equal((0, 0, 0), (missing.KillsCount, missing.DamageToTharn, missing.CapturedTowersCount));
        Assert.DoesNotContain(missing.DropTeam!, creature => creature.Spawned);
        Assert.All(result.Players!.Where(player => !player.IsBot), player => Assert.Equal(0, player.AssistsCount));
        Assert.Contains(result.Players!, player => player.IsBot && player.DamageToTharn > 0);
        var told = events["server/global_battle_finish"];
        Assert.Equal((2, 1, 1), (told["bots_start"], told["team_1_bots_start"], told["team_2_bots_start"]));
        Assert.Empty(match.Errors);

        PlayerStatistics Find(string id) => result!.Players!.Single(player => player.PlayerId == id);
    }

    /// <summary>Otherwise accounts whose players never come could fill a server. Whoever may come back finds his match.</summary>
    [Theory]
    [InlineData(false, false, true)]
    [InlineData(true, true, true)]
    [InlineData(true, false, false)]
    public void AMatchEndsSoonOnceNobodyWillComeAnyMore(bool hasCome, bool saysGoodbye, bool ends)
    {
        using var server = new TestServer();
        server.Start();
        DirezIrorodedGameStatistics? result = null;
        var game = Create(server.Time, statistics => result = statistics);
        server.Runner.Add(game);
        server.Run(20);
        if (hasCome)
        {
            var player = new Guest(server.Time, "quitter", "device");
            game.ClientManager.Connect(player);
            server.Run(5);
            (player.HasSaidGoodbye, player.IsConnected) = (saysGoodbye, false);
        }

        server.Run(30);
        Assert.Single(server.Runner.Instances);
        server.Run(15);
        Assert.Equal(ends, server.Runner.Instances.Count == 0);
        Assert.Equal(ends, result is not null);
        if (hasCome) return;

        // Nobody has won what nobody has fought.
        Assert.Equal("", result!.WinnerTeam);
        Assert.Equal(result.GameDurationInSeconds, result.Players!.Single(one => one.PlayerId == "missing").BotTime);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoHasNoLifeLeftEndsAMatchOnHisOwnMachineAndNobodyElseDoes(bool isEliminated)
    {
        using var runtime = new Runtime();
        using var view = new TharnWorld(content.Templates, "View");
        var time = new SpeedUpTimeService();
        DirezIrorodedGameStatistics? result = null;
        var game = Create(time, statistics => result = statistics, MatchMode.Elimination);
        var player = new LocalClient(time, "faithful", game.Id, "device");
        game.ClientManager.Connect(player);
        var world = game.CurrentGameState.WorldState;
        Run(() => SingletonUtils.MatchInProgress(game.CurrentGameState) && world.Avatar[player.EntityId] is not null);
        using var core = new LocalGameplayCoreModel(new(), game, new PhysicsStateSetter(view), player);
        if (isEliminated) world.Eliminated.Insert(player.EntityId);
        core.Disconnect();
        Assert.Equal(isEliminated, result is not null);
        if (isEliminated) Assert.Equal((GameLeaveReason.Normal, 0), Tell(result!.Players!.Single(one => one.PlayerId == "faithful")));

        void Run(Func<bool> until)
        {
            for (var ticks = 0; !until(); ticks++)
            {
                Assert.InRange(ticks, 0, 5000);
                time.UpdateCurrentTime();
                game.Update(GameState.TickDurationSec);
            }
        }
    }

    /// <summary>Quests count by it. A line that is lost again and again must not multiply it.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    public void WhatACreatureDidForItsPlayerCountsOnceHoweverOftenHeLosesTheLine(int times)
    {
        const uint Victim = 777;
        using var seat = new EmptySeat(this, MatchMode.Conquest);
        var kills = seat.Game.CurrentGameState.AnalyticsMetrics.GetPlayerMetrics(seat.Id)!.KilledTharnCountById;
        seat.SetBot(false);
        kills[Victim] = 3;
        for (var i = 0; i < times; i++)
        {
            seat.SetBot(true);
            kills[Victim]++;
            seat.SetBot(false);
        }

        kills[Victim] += 4;
        seat.SetBot(true);
        var creatures = seat.PlayToTheEnd().DropTeam!;
        Assert.Equal(7, creatures.SelectMany(one => one.TharnKills!).Where(kill => kill.KilledTharnDbId == Victim).Sum(kill => kill.Count));
    }

    [Fact]
    public void WhatACreaturesShotsDoAfterItFellIsItsOwn()
    {
        const uint Victim = 777;
        using var seat = new EmptySeat(this, MatchMode.Elimination);
        var gs = seat.Game.CurrentGameState;
        seat.SetBot(false);
        var fallen = gs.RuleBook.DropTeamMember[gs.WorldState.Avatar[seat.Id]!.SelectedDropTeamMemberId]!;
        gs.WorldState.LifeSpawnDataList[seat.Id]!.CmpAt(fallen.DropTeamSlotIndex).LifeCount = 0;
        var kills = gs.AnalyticsMetrics.GetPlayerMetrics(seat.Id)!.KilledTharnCountById;
        kills[Victim] = 1;
        seat.Game.CheatHandler.Kill(seat.Id, CheatKillCommandType.Self);
        seat.SetBot(false);
        kills[Victim] = 1;
        gs.WorldState.AvatarStatisticVolatile[seat.Id]!.DamageToPlayersExact += 1_000_000;
        var creatures = seat.PlayToTheEnd().DropTeam!;
        Assert.True(creatures.Count(creature => creature.Spawned) > 1);
        var killer = Assert.Single(
            creatures, creature => creature.TharnKills!.Any(kill => kill is { KilledTharnDbId: (int)Victim, Count: 2 }));
        Assert.Equal((fallen.TharnDbId, true), (killer.TharnDbId, killer.DamageCounter >= 1_000_000));
    }

    /// <summary>There is a medal for the longest.</summary>
    [Fact]
    public void AKillStreakGoesOnWithoutWhatABotAddedToItUntilTheMatchEnds()
    {
        using var seat = new EmptySeat(this, MatchMode.Conquest);
        var gs = seat.Game.CurrentGameState;
        seat.SetBot(false);
        foreach (var (kills, isBotNext) in ((uint, bool)[])[(2, true), (5, false), (1, false)])
        {
            Kill(kills);
            seat.SetBot(isBotNext);
        }

        Kill(1);
        seat.SetBot(false);

        // He falls, and begins anew.
        gs.WorldState.AvatarStatistic[seat.Id]!.CurrentKillStreak = 0;
        seat.SetBot(false);
        Kill(3);
        gs.WorldState.Match[SingletonUtils.EntityId]!.StateTimeout = gs.Time;
        Assert.Equal(4, seat.PlayToTheEnd().LongestKillStreak);

        void Kill(uint times)
        {
            var deeds = gs.WorldState.AvatarStatistic[seat.Id]!;
            deeds.Kills += times;
            deeds.CurrentKillStreak += times;
            deeds.KillStreakTimeOutTick = short.MaxValue;
        }
    }

    /// <summary>Whoever is out of the match misses nothing of it any more, whether he stays or not.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoeverLosesTheLastLifeHasFoughtToTheEnd(bool isBot)
    {
        using var seat = new EmptySeat(this, MatchMode.Elimination);
        var gs = seat.Game.CurrentGameState;
        seat.SetBot(isBot);
        var missedS = (int)(gs.Time * GameState.TickDurationSec);
        foreach (var life in gs.WorldState.LifeSpawnDataList[seat.Id]!) life.LifeCount = 0;
        seat.Game.CheatHandler.Kill(seat.Id, CheatKillCommandType.Self);
        seat.SetBot(isBot);
        seat.SetBot(true);
        var player = seat.PlayToTheEnd();
        Assert.NotNull(gs.WorldState.Eliminated[seat.Id]);
        Assert.Equal(!isBot, player.DropTeam!.Any(creature => creature.Spawned));
        var durationS = ((DirezIrorodedGameStatistics)seat.Game.GameStatistics!).GameDurationInSeconds;
        Assert.InRange(player.BotTime, isBot ? durationS : 1, isBot ? durationS : missedS);
    }

    private static (GameLeaveReason Reason, int BotTime) Tell(PlayerStatistics player) => (player.LeaveReason, player.BotTime);

    private GameInstance Create(
        ITime time, Action<DirezIrorodedGameStatistics> report, MatchMode mode = MatchMode.Conquest, IServerAnalytics? analytics = null)
    {
        var catalog = content.Catalog;
        var kind = BotGeneratorConfig.Create(catalog).Strip("Bots").StarterAllyBotDefinitions[0];
        var settings = new DetachedMutableBundle
        {
            ["match_MaxCombatDurationS"] = MatchS, ["match_ReplaceNotYetConnectedPlayerByBotAfterS"] = 5,
        };
        var hosting = new MatchHosting("", IsLocal: false, analytics ?? new SilentAnalytics(), (_, _, statistics) => report(statistics))
        {
            Changes = settings.ToReadonly(),
        };
        var game = new BackendMatchFactory(content.Content, content.Templates, time, mode, hosting).CreateSequential(
            new LocalGame("arena", "basin", "")
            {
                Teams =
                [
                    new(new("A"), [Player("faithful"), Player("quitter"), Bot(1)]),
                    new(new("B"), [Player("killed"), Player("missing"), Bot(2)]),
                ],
            },
            new()).Complete();

        // Other threads read who plays, and a busy machine has none to spare for a while. The match would be over by then.
        Waiting.Until(() => game.Teams.Profiles.All(profile => game.Teams.IsProfileReady(profile.PlayerId)));
        return game;

        GameMemberPlayer Player(string id) => new(new(id), default, BotFactory.Create(catalog, kind, id), ReadonlyBundle.Empty);

        GameMemberBot Bot(int number) => new(new($"bot:{number}"), BotFactory.Create(catalog, kind, "Bot"), ReadonlyBundle.Empty);
    }

    /// <summary>The last event of each name.</summary>
    private sealed class RecordedAnalytics : Dictionary<string, IReadOnlyDictionary<string, object?>>, IServerAnalytics
    {
        public void SendEvent(string eventName, IReadOnlyDictionary<string, object?> parameters, string? userId = "") =>
            this[eventName] = parameters;
    }

    /// <summary>A match in which a bot has entered the fight for a player who never came.</summary>
    private sealed class EmptySeat : IDisposable
    {
        private readonly Runtime _runtime = new();
        private readonly SpeedUpTimeService _time = new();
        private DirezIrorodedGameStatistics? _result;

        public EmptySeat(LeavingTests tests, MatchMode mode)
        {
            Game = tests.Create(_time, statistics => _result = statistics, mode);
            Run(() => SingletonUtils.MatchInProgress(Game.CurrentGameState)
                && (Id = Game.CurrentGameState.WorldState.Client.FindByAccount("missing").Id) != 0
                && Game.CurrentGameState.AnalyticsMetrics.GetPlayerMetrics(Id) is { TharnType: >= 0 });
        }

        public GameInstance Game { get; }

        public uint Id { get; private set; }

        public void SetBot(bool isBot)
        {
            Game.CurrentGameState.WorldState.Client[Id]!.IsBotControl = isBot;
            Tick();
        }

        public PlayerStatistics PlayToTheEnd()
        {
            Run(() => _result is not null);
            return _result!.Players!.Single(one => one.PlayerId == "missing");
        }

        public void Dispose() => _runtime.Dispose();

        private void Run(Func<bool> until)
        {
            for (var ticks = 0; !until(); ticks++)
            {
                Assert.InRange(ticks, 0, 8000);
                Tick();
            }
        }

        private void Tick()
        {
            _time.UpdateCurrentTime();
            Game.Update(GameState.TickDurationSec);
        }
    }
}
