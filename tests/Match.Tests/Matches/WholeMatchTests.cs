using System.Text;
using Engine;
using Match.Testing;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common;
using Tharn.Content;
using Tharn.Net;
using Tharn.Net.Metrics;
using Tharn.Sim.Systems;
using Tharn.Tests.RuleBooks;

namespace Match.Tests.Matches;

public sealed class WholeMatchTests
{
    /// <summary>
    /// The same seed repeats the match to the last shot, also while others run beside it; another seed gives another match.
    /// </summary>
    [Theory]
    [InlineData(MatchMode.Elimination)]
    [InlineData(MatchMode.Conquest)]
    public void TwoTeamsOfBotsFightToTheEndTheSameWayForTheSameSeed(MatchMode mode)
    {
        var stories = new string[3];
        Parallel.For(0, 3, i => stories[i] = Play(mode, seed: i < 2 ? 7 : 8));
        Assert.Equal(stories[0], stories[1]);
        Assert.NotEqual(stories[0], stories[2]);
    }

    [Fact]
    public void EveryLifeIsReportedOnceAndFitsTheMatchTable()
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        var reports = new Reports();
        using var game = ArenaGame.Create(
            MatchMode.Elimination, 7, players: 6,
            reporting: new GameReporting(reports, new ScriptableTharnDb(new GameDb(), null!), IsLocalBattle: false));
        var (rows, late) = (game.CurrentGameState.WorldState, 0);
        while (game.MatchState != MatchState.PostCombat)
        {
            var dead = rows.Dead.Ids.ToArray();
            game.Tick();
            // A life is reported at its end: a shot that lands later is in no report of its shooter's.
            foreach (var id in dead)
            {
                if (rows.OutgoingDamage[id] is not { } hits) continue;
                foreach (var hit in hits) late += (int)hit.Amount;
            }
        }

        var lives = reports.Events.ConvertAll(report => report.Parameters);
        Assert.All(reports.Events, report => Assert.Equal("bot_spawn", report.Name));
        Assert.Equal(Enumerable.Range(0, lives.Count), lives.Select(life => (int)life["spawn_id"]!).Order());
        Assert.Equal(Sum(rows, statistic => statistic.Kills), lives.Sum(life => (int)life["kills"]!));
        Assert.Equal(Sum(rows, statistic => statistic.Deaths), lives.Count(life => (string?)life["reason"] == "death"));
        Assert.All(lives, life =>
        {
            Assert.Equal((string?)life["reason"] == "finish", !life.ContainsKey("death_time"));
            Assert.Equal((string?)life["reason"] == "death", life.ContainsKey("killer_coords_x"));
            Assert.Equal("|test_0|", life["dropteam"]);
        });
        Assert.Equal(lives.Sum(life => (int)life["damage_dealt_hp"]!) + late, lives.Sum(life => (int)life["damage_received_hp"]!));

        var killer = lives.First(life => (int)life["kills"]! > 0);
        Assert.Matches(@"^\|(\d+\|)+$", (string)killer["kills_detailed"]!);
        Assert.Matches(@"^\|(\d+_\d+\|)+$", (string)killer["damage_dealt_detailed_hp"]!);
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void OperatorsCanReadWhatGoesOn()
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        using var game = ArenaGame.Create(MatchMode.Conquest, 7, players: 4);
        var gs = game.CurrentGameState;
        while (gs.WorldState.Kill.Count == 0 && Sum(gs.WorldState, statistic => statistic.Deaths) == 0) game.Tick();

        var description = game.FullDesc();
        Assert.Equal(gs.Time, (int)description["Match"]!["Time"]!);
        Assert.Equal("Combat", (string?)description["Match"]!["State"]!["StateId"]);
        Assert.Equal(TimeSpan.FromSeconds(gs.Time / 20.0).ToString(), (string?)description["Attributes"]!["age"]);
        var clients = description["Clients"]!.AsArray();
        Assert.Equal(["bot:0", "bot:1", "bot:2", "bot:3"], clients.Select(client => (string?)client!["Id"]));
        Assert.Contains(clients, client => (string?)client!["CurrentTharn"] == "test_0");
        var damages = game.GetDamageLog();
        Assert.Contains(damages,
            damage => (float)damage!["Amount"]! > 0 && ((string)damage["From"]!).StartsWith("Bot ", StringComparison.Ordinal));

        var lines = new StringBuilder();
        game.Publish(lines);
        Assert.Equal(4, lines.ToString().Count(character => character == '\n'));
    }

    /// <summary>A frame brings one tick at most; a debt of more than a second is let go.</summary>
    [Fact]
    public void FramesOfAnyLengthBecomeTicks()
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        using var game = ArenaGame.Create(MatchMode.Conquest, 7, players: 2);
        var start = game.CurrentGameState.Time;
        (float, int, float)[] frames = [(0.03f, 0, 0.03f), (0.03f, 1, 0.01f), (0.5f, 2, 0.46f), (0, 3, 0.41f), (2, 4, 0)];
        foreach (var (frame, ticks, left) in frames)
        {
            game.Update(frame);
            Assert.Equal(start + ticks, game.CurrentGameState.Time);
            Assert.Equal(left, game.TimeCapacitor, 0.001f);
        }

        Assert.Contains(log.Lines, line => line.Text.StartsWith("Tick dept is too high, skipping 2.36", StringComparison.Ordinal));
    }

    [Fact]
    public async Task ARunningMatchTakesInMorePlayers()
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        var time = new SpeedUpTimeService();
        using var game = ArenaGame.Begin(
            MatchMode.Conquest, 7, time: time, isDebug: false,
            teams: state => new MetaTeams(
                "game", new MetaTeamsTests.NameReader(), time, [MetaTeamsTests.Side("red", "a"), MetaTeamsTests.Side("blue", "b")],
                state)).Complete();
        var backend = new Backend();

        var first = game.Extend(backend, 5);
        await game.Extend(backend, 6);
        Assert.Equal((true, 5f), (game.IsExtending, game.LastExtensionTryTime));
        backend.Answer.SetResult([MetaTeamsTests.Side("red", "bot1"), MetaTeamsTests.Side("blue", "c")]);
        await first;
        Assert.Equal("bot1", Assert.Single(game.ClientManager.NewClients).Id);
        Assert.Equal(["a", "b", "c"], game.Teams.NotConnectedPlayers.Select(player => player.PlayerId));

        backend.Answer = new TaskCompletionSource<IReadOnlyList<Team>?>();
        backend.Answer.SetException(new IOException("The backend is gone."));
        await game.Extend(backend, 9);
        Assert.False(game.IsExtending);
        Assert.Equal(
            ["Instance is already extending! Wait for it!", "The backend is gone."],
            log.Errors.Select(error => error.Split('\n')[0].Split(": ")[^1]));
    }

    private sealed class Backend : IGameExtender
    {
        public TaskCompletionSource<IReadOnlyList<Team>?> Answer { get; set; } = new();

        public Task<IReadOnlyList<Team>?> ExtendGame(IMetaTeams teams, IReadonlyBundle mmAttributes, string gameId) => Answer.Task;
    }

    private static string Play(MatchMode mode, int seed)
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        using var game = ArenaGame.Create(mode, seed);
        var gs = game.CurrentGameState;
        var story = new StringBuilder();
        while (game.MatchState != MatchState.PostCombat && gs.Time < 13_000)
        {
            game.Tick();
            if (gs.Time % 100 != 0) continue;
            foreach (var (id, place) in gs.WorldState.CTransform) story.Append(id).Append(place.Position);
            foreach (var health in gs.WorldState.Health.Values) story.Append(health.CurrentHealth).Append(' ');
        }

        Assert.Equal(MatchState.PostCombat, gs.WorldState.Match[SingletonUtils.EntityId]!.StateId);
        Assert.NotEqual(0, Sum(gs.WorldState, statistic => statistic.Kills));
        return story.ToString();
    }

    private static int Sum(Tharn.Common.WorldState.TableSet rows, Func<Tharn.Common.WorldState.AvatarStatistic, uint> field) =>
        (int)rows.AvatarStatistic.Values.ToArray().Sum(statistic => field(statistic));

    private sealed class Reports : IServerAnalytics
    {
        public List<(string Name, IReadOnlyDictionary<string, object?> Parameters)> Events { get; } = [];

        public void SendEvent(string eventName, IReadOnlyDictionary<string, object?> parameters, string? userId = "") =>
            Events.Add((eventName, parameters));
    }
}
