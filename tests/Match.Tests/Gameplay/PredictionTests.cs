using System.Numerics;
using Match.Testing;
using Match.Tests.Net;
using Tharn.Common;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Net.Prediction;
using Tharn.Sim;
using Tharn.Sim.Systems;
using Velockets.Testing;

namespace Match.Tests.Gameplay;

public sealed class PredictionTests(ITestOutputHelper output, ContentFixture content) : IClassFixture<ContentFixture>
{
    private static readonly LineConditions BadLine = new() { Delay = 60, Jitter = 40, Loss = 0.2, Doubling = 0.1 };

    /// <summary>What the player would notice: 0.316 units, beyond which a prediction is taken back.</summary>
    private const float Tolerance = 0.316f;

    [Fact]
    public void OnABadLineThePlayerIsSoonShownWhereHeReallyIs()
    {
        using var match = CreateMatch(BadLine, seed: 1);
        using var player = new OnlinePlayer(match, content.Templates);
        player.ConnectAndWait();
        var errors = Play(match, player, seconds: 90, secondsBetweenJolts: 10, out var jolts);

        var (longest, since) = (0d, double.NaN);
        foreach (var (second, error) in errors)
        {
            if (error <= Tolerance) since = double.NaN;
            else if (double.IsNaN(since)) since = second;
            else longest = Math.Max(longest, second - since);
        }

        var corrections = CountCorrections(match);
        var share = (double)errors.Count(error => error.Distance > Tolerance) / errors.Count;
        output.WriteLine($"{jolts} jolts, {corrections} corrections, {share:P1} of the frames off, for {longest:0.00} s at most");
        Assert.InRange(jolts, 3, 10);
        Assert.InRange(corrections, 3, 2 * jolts + 5);
        Assert.InRange(longest, 0.1, 1);
        Assert.InRange(share, 0, 0.1);
        Assert.Equal(GameplayModelState.Game, player.Model.State);
        Assert.Empty(match.Errors);
    }

    /// <summary>
    /// Whatever both sides work out differently shows as corrections that never end: with a player who moves by a hundredth too fast there
    /// are more than fifty. Which creatures there are decides who plays what, and so how many are right.
    /// </summary>
    [Fact]
    public void OnAGoodLineOneCorrectionIsEnough()
    {
        var corrections = 0;
        Parallel.ForEach([1, 2, 9], seed => Interlocked.Add(ref corrections, PlayOnAGoodLine(seed)));
        Assert.InRange(corrections, 1, 36);
    }

    /// <summary>As a creature's roar does, whose waves follow one another.</summary>
    [Fact]
    public void WhoIsSlowedAgainAndAgainIsCorrectedOnce()
    {
        using var match = CreateMatch(new LineConditions { Delay = 30 }, seed: 1, bots: 1, creature: "fenwalker");
        using var player = new OnlinePlayer(match, content.Templates);
        player.ConnectAndWait();
        var state = match.Game.CurrentGameState;
        match.Run(() => SingletonUtils.MatchInProgress(state) && state.WorldState.CTransform[player.Model.ClientEntityId] is not null);
        match.RunSeconds(5);
        var (id, before) = (player.Model.ClientEntityId, CountCorrections(match));
        var slow = state.RuleBook.EffectRules.First(rules => rules.Row.Type == EffectType.Slow && rules.Row.AvatarId != id).Id;
        for (var second = 0; second < 10; second++)
        {
            new EffectFactory(isServer: true).CreateEffect(state, id, slow, 0, 0);
            match.RunSeconds(1);
        }

        Assert.Equal(1, CountCorrections(match) - before);
    }

    /// <summary>Every answer of the server changes what the client thinks the time is.</summary>
    [Fact]
    public void ABadLineDoesNotMakeTheMatchJerk()
    {
        using var match = new OnlineMatch(BadLine, bots: 1);
        var network = match.JoinAndWait("player");
        var time = new LineTime(match.Network);
        var calculator = new SimulationTimeCalculator(time, network);
        var (shown, worst) = (0d, 0d);
        match.ClientFrame += () =>
        {
            time.UpdateCurrentTime();
            calculator.UpdateSimTime();
            var before = shown;
            var now = calculator.CurrentTime;
            shown = (now.RenderClientTick + (double)now.RenderInterpolant) * GameState.TickDurationSec;
            worst = Math.Max(worst, Math.Abs(shown - before - time.UnscaledDeltaTime));
        };
        match.RunSeconds(3);
        worst = 0;
        match.RunSeconds(60);
        Assert.InRange(worst, 0.0001, 0.003);
    }

    [Fact]
    public void AfterAWhileAFrameTakesNoMemory()
    {
        using var match = new OnlineMatch(bots: 5);
        using var player = new OnlinePlayer(match);
        player.ConnectAndWait();
        match.RunSeconds(60);
        var (frames, hungry) = (0, 0);
        player.Shown += () =>
        {
            frames++;
            if (player.Allocated > 0) hungry++;
        };
        match.RunSeconds(30);

        // Somebody spawns or dies, or the match remembers more than ever before.
        Assert.InRange(hungry, 0, frames / 20);
    }

    private int PlayOnAGoodLine(int seed)
    {
        using var match = CreateMatch(new LineConditions { Delay = 30 }, seed);
        using var player = new OnlinePlayer(match, content.Templates);
        player.ConnectAndWait();
        Play(match, player, seconds: 180, secondsBetweenJolts: 60, out var jolts);
        var corrections = CountCorrections(match);
        output.WriteLine($"Seed {seed}: {jolts} jolts, {corrections} corrections");
        return corrections;
    }

    private static int CountCorrections(OnlineMatch match) => match.Log.Count(line => line.Text.Contains("MISPREDICT"));

    private OnlineMatch CreateMatch(LineConditions line, int seed, int bots = 9, string? creature = null) => new(line, createGame: time =>
        new DebugMatchFactory(content.Content, content.Templates, time).Create(new DebugMatch("Map01", MatchMode.Conquest, seed)
        {
            Id = "arena", Bots = bots, Creatures = tharn => creature is null || tharn.Name == creature,
        }).Complete());

    /// <summary>
    /// Plays on, and now and then the server throws the player somewhere else, which no client can foresee. Returns how far each shown
    /// place was from the way that the server then had the player go in that tick.
    /// </summary>
    private static List<(double Second, float Distance)> Play(
        OnlineMatch match, OnlinePlayer player, int seconds, int secondsBetweenJolts, out int jolts)
    {
        var shown = new Queue<(double Second, int Tick, Vector3 Position)>();
        player.Shown += () =>
        {
            var state = player.Model.CurrentState;
            if (state.WorldState.CTransform[player.Model.ClientEntityId] is { } place)
                shown.Enqueue((match.Network.Now / 1000d, state.Time, place.Position));
        };

        var errors = new List<(double, float)>();
        var truth = new Dictionary<int, Vector3>();
        var server = match.Game.CurrentGameState;
        jolts = 0;
        for (var frame = 1; frame <= seconds * 20; frame++)
        {
            match.RunFrame();
            if (server.WorldState.CTransform[player.Model.ClientEntityId] is { } place)
            {
                truth[server.Time] = place.Position;
                if (frame % (secondsBetweenJolts * 20) == 0)
                    match.Game.CheatHandler.ApplySpawnTeleport(player.Model.ClientEntityId, jolts++);
            }

            while (shown.TryPeek(out var picture) && picture.Tick < server.Time)
            {
                shown.Dequeue();
                if (truth.TryGetValue(picture.Tick, out var from) && truth.TryGetValue(picture.Tick + 1, out var to))
                    errors.Add((picture.Second, DistanceToWay(picture.Position, from, to)));
            }
        }

        return errors;
    }

    private static float DistanceToWay(Vector3 point, Vector3 from, Vector3 to)
    {
        var way = to - from;
        var share = way.LengthSquared() < 1e-6f ? 0 : Math.Clamp(Vector3.Dot(point - from, way) / way.LengthSquared(), 0, 1);
        return Vector3.Distance(point, from + way * share);
    }
}
