using System.Numerics;
using Match.Tests.Net;
using Tharn.Common;
using Tharn.Net;
using Tharn.Net.Bots;
using Tharn.Sim.Physics;
using Tharn.Tests.RuleBooks;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Velockets.Simulation;
using Xunit.Abstractions;

namespace Match.Tests.Gameplay;

public sealed class PredictionTests(ITestOutputHelper output, ContentFixture content) : IClassFixture<ContentFixture>
{
    private static readonly LineConditions BadLine = new() { Delay = 60, Jitter = 40, Loss = 0.2, Doubling = 0.1 };

    [Theory]
    [InlineData(MatchMode.Conquest, 1, false)]
    [InlineData(MatchMode.Elimination, 2, false)]
    [InlineData(MatchMode.Conquest, 3, false)]
    [InlineData(MatchMode.Elimination, 4, false)]
    [InlineData(MatchMode.Conquest, 5, false)]
    [InlineData(MatchMode.Elimination, 6, false)]
    [InlineData(MatchMode.Conquest, 7, false)]
    [InlineData(MatchMode.Elimination, 8, false)]
    [InlineData(MatchMode.Conquest, 9, false)]
    [InlineData(MatchMode.Elimination, 10, false)]
    [InlineData(MatchMode.Conquest, 11, false)]
    [InlineData(MatchMode.Elimination, 12, false)]
    [InlineData(MatchMode.Conquest, 13, false)]
    [InlineData(MatchMode.Elimination, 14, false)]
    [InlineData(MatchMode.Conquest, 15, false)]
    [InlineData(MatchMode.Elimination, 16, false)]
    [InlineData(MatchMode.Conquest, 1, true)]
    public void Explore(MatchMode mode, int seed, bool bad)
    {
        using var match = new OnlineMatch(bad ? BadLine : new LineConditions { Delay = 30 }, createGame: time =>
        {
            var game = new DebugMatchFactory(content.Content, content.Templates, time).Create(new DebugMatch("Map01", mode, seed) { Id = "arena" }).Complete();
            for (var i = 0; i < 9; i++) game.ClientManager.ConnectBot("bot:" + i, "Bot " + i);
            return game;
        });
        match.RunSeconds(1);
        using var player = new OnlinePlayer(match, content.Templates, world => new BotContext(
            new TargetRegistry(world), new PatrolPointProvider(world), new NoCatalogSettingProvider(new Engine.SeededRandom(1)), new BotNavigation(MapNavigation.GetWorld(content.Templates.GetMapPrefab(1))), 1));
        player.Connect();
        var shown = new List<(int Tick, Vector3 Position, double At)>();
        player.Shown += () =>
        {
            var state = player.Model.CurrentState;
            if (state.WorldState.CTransform[player.Model.ClientEntityId] is { } place) shown.Add((state.Time, place.Position, match.Network.Now / 1000d));
        };
        var errors = new List<double>();
        var checkedCount = 0;
        var truth = new Dictionary<int, Vector3>();
        for (var i = 0; i < 20 * 240; i++)
        {
            match.RunFrame();
            var gs = match.Game.CurrentGameState;
            if (gs.WorldState.CTransform[player.Model.ClientEntityId] is { } t) truth[gs.Time] = t.Position;
            while (checkedCount < shown.Count && shown[checkedCount].Tick + 1 <= gs.Time)
            {
                var (tick, position, at) = shown[checkedCount++];
                if (truth.TryGetValue(tick, out var a) && truth.TryGetValue(tick + 1, out var b)) errors.Add(Distance(position, a, b));
            }
        }

        output.WriteLine("loss avg " + player.Statistics.All.Average());
        output.WriteLine("alloc: " + string.Join(" ", player.Allocated.Select((v, i) => (v, i)).Where(x => x.v > 0).Select(x => x.i + ":" + x.v)));
        errors.Sort();
        output.WriteLine($"{player.Model.State} {shown.Count} {errors.Count} mis {player.Statistics.Mispredicts} loss {player.Statistics.PacketLoss} latency {player.Statistics.Latency}");
        if (errors.Count > 0) output.WriteLine($"median {errors[errors.Count / 2]} 90% {errors[errors.Count * 9 / 10]} 99% {errors[errors.Count * 99 / 100]} max {errors[^1]}");
        foreach (var line in match.Log.GroupBy(l => l.Level + " " + (l.Text.Contains("MISPREDICT") ? l.Text.Split('.')[0] : l.Text)).OrderByDescending(g => g.Count()).Take(40)) if (!line.Key.StartsWith("Info")) output.WriteLine(line.Count() + " " + line.Key);
        foreach (var line in match.Log.Where(l => l.Text.Contains("MISPREDICT")).Take(25)) output.WriteLine(line.Text);
    }

    private static double Distance(Vector3 point, Vector3 a, Vector3 b)
    {
        var along = b - a;
        var share = along.LengthSquared() < 1e-6f ? 0 : Math.Clamp(Vector3.Dot(point - a, along) / along.LengthSquared(), 0, 1);
        return Vector3.Distance(point, a + along * share);
    }
}
