using System.Text;
using Engine;
using Tharn.Common;
using Tharn.Content;
using Tharn.Net;
using Tharn.Net.Metrics;
using Tharn.Sim.Systems;

namespace Match.Tests.Matches;

public sealed class WholeMatchTests
{
    /// <summary>The same seed repeats the match to the last shot, also while others run beside it; another seed gives another match.</summary>
    [Theory]
    [InlineData(MatchMode.Elimination)]
    [InlineData(MatchMode.Conquest)]
    public void Two_teams_of_bots_fight_to_the_end_the_same_way_for_the_same_seed(MatchMode mode)
    {
        var stories = new string[3];
        Parallel.For(0, 3, i => stories[i] = Play(mode, seed: i < 2 ? 7 : 8));
        Assert.Equal(stories[0], stories[1]);
        Assert.NotEqual(stories[0], stories[2]);
    }

    [Fact]
    public void Every_life_is_reported_once_and_fits_the_match_table()
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        var reports = new Reports();
        using var game = ArenaGame.Create(MatchMode.Elimination, 7, players: 6, reporting: new GameReporting(reports, new ScriptableTharnDb(new GameDb(), null!), IsLocalBattle: false));
        while (game.MatchState != MatchState.PostCombat) game.Tick();

        var rows = game.CurrentGameState.WorldState;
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
        Assert.Equal(lives.Sum(life => (int)life["damage_dealt_hp"]!), lives.Sum(life => (int)life["damage_received_hp"]!));

        var killer = lives.First(life => (int)life["kills"]! > 0);
        Assert.Matches(@"^\|(\d+\|)+$", (string)killer["kills_detailed"]!);
        Assert.Matches(@"^\|(\d+_\d+\|)+$", (string)killer["damage_dealt_detailed_hp"]!);
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void Operators_can_read_what_goes_on()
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
        Assert.Contains(damages, damage => (float)damage!["Amount"]! > 0 && ((string)damage["From"]!).StartsWith("Bot ", StringComparison.Ordinal));

        var lines = new StringBuilder();
        game.Publish(lines);
        Assert.Equal(4, lines.ToString().Count(character => character == '\n'));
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
