using System.Diagnostics;
using Engine;
using Tharn.Common;
using Tharn.Content;
using Tharn.Net;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Workshop;

namespace Match.Bench;

/// <summary>
/// What a server's tick costs in a match of ten bots with the game's own content: on average below 500 µs and in 99 of 100 ticks below
/// 2 ms. A match repeats with its seed, so it is played several times and each tick counts with its quickest run: that leaves out what
/// other programs took from the core. After the first quarter only ticks in which somebody comes, dies or writes to the log may
/// allocate, and those in which a store outgrows its largest size so far.
/// </summary>
internal static class MatchTicks
{
    private const int Runs = 5;
    private const int WarmUpTicks = 1200;

    public static void Measure(string map, int seed)
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        var library = ContentBuilder.FindAbove(MapNavigation.Agents)
            .Open(new TypeCatalog(typeof(GameContent).Assembly), ContentHalf.Physics);
        var content = new GameContent(library);
        using var templates = new PrefabsProvider(new DirectResourceProvider(library, runtime));
        var physics = new PhysicsPrefabProvider(content.TharnDb, content.MapDb, templates);
        physics.InitResources();
        var matches = new DebugMatchFactory(content, physics, new SpeedUpTimeService());
        var pools = new GameState.GameStatePools();
        var ticks = new List<Tick>();
        for (var run = 0; run < Runs; run++)
        {
            using var game = matches.Create(new DebugMatch(map, MatchMode.Conquest, seed) { Id = "bench", Pools = pools }).Complete();
            for (var i = 0; i < 10; i++) game.ClientManager.ConnectBot($"bot:{i}", $"Bot {i + 1}");
            Play(game, log, ticks);
        }

        Report(ticks[WarmUpTicks..]);
    }

    private static void Play(GameInstance game, LogRecorder log, List<Tick> ticks)
    {
        var wasEventful = true;
        for (var i = 0; game.MatchState < MatchState.PostCombat; i++)
        {
            var (creatures, lines) = (CountCreatures(game), log.Lines.Count);
            var (start, allocated) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
            game.Tick();
            var micros = Stopwatch.GetElapsedTime(start).TotalMicroseconds;
            allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
            // Bodies and states follow in the next tick.
            var isEventful = creatures != CountCreatures(game) || lines != log.Lines.Count;
            if (i == ticks.Count) ticks.Add(new Tick(micros, allocated, isEventful || wasEventful));
            else ticks[i] = new Tick(Math.Min(micros, ticks[i].Micros), allocated, isEventful || wasEventful);
            wasEventful = isEventful;
        }
    }

    private static (int Fighting, int Coming) CountCreatures(GameInstance game) =>
        (game.CurrentGameState.WorldState.CTransform.Count, game.CurrentGameState.WorldState.BlockedTransform.Count);

    private static void Report(List<Tick> ticks)
    {
        var micros = ticks.Select(tick => tick.Micros).Order().ToArray();
        Console.WriteLine(
            $"{ticks.Count} ticks: {micros.Average():0} µs on average, {micros[micros.Length / 2]:0} in the middle, "
            + $"{micros[micros.Length * 99 / 100]:0} for 99 of 100, {micros[^1]:0} the longest.");
        var quiet = ticks.Where(tick => !tick.IsEventful).ToArray();
        var allocating = quiet.Where(tick => tick.Allocated > 0).ToArray();
        Console.WriteLine($"{allocating.Length} of {quiet.Length} quiet ticks allocate, {allocating.Sum(tick => tick.Allocated)} bytes in all.");
    }

    private readonly record struct Tick(double Micros, long Allocated, bool IsEventful);
}
