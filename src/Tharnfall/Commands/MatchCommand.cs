using System.Diagnostics;
using Engine;
using Tharn.Common;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Sim.Systems;

namespace Tharnfall.Commands;

/// <summary>Lets bots fight whole matches, without a window and as fast as the machine can.</summary>
public static class MatchCommand
{
    public static readonly Command Command = new("match", "let bots fight a match without a window: match --seed 7 --mode conquest --map Map01", Run);

    private sealed record Options(int Seed, MatchMode Mode, string Map, int Players, string? Creature, string? Weapon, string? Trace);

    private static int Run(Arguments arguments)
    {
        var options = new Options(
            arguments.Number("seed", 1, int.MinValue), arguments.Mode() ?? MatchMode.Conquest, arguments.Text("map") ?? "Map01",
            arguments.Number("players", 10, 2, 12), arguments.Text("creature"), arguments.Text("weapon"), arguments.Text("trace"));
        var report = arguments.Text("report");
        var soak = arguments.Number("soak", 0);
        var isLoud = arguments.Flag("log");
        arguments.End();
        return soak > 0 ? Soak(options, soak) : Single(options, report, isLoud);
    }

    private static int Single(Options options, string? report, bool isLoud)
    {
        using var runtime = new Runtime();
        using var content = new HostContent();
        Check(content, options);
        var outcome = Play(content, options, isLoud ? Console.Out : TextWriter.Null);
        Console.WriteLine(
            $"{(outcome.Winner == 0 ? "Nobody wins" : $"Team {outcome.Winner} wins")} by {outcome.Reason.ToLowerInvariant()}, " +
            $"{outcome.Score[0]:0} to {outcome.Score[1]:0}, with {outcome.Kills} kills and {outcome.Captures} captures.");
        Console.WriteLine(
            $"{outcome.Ticks} ticks in {outcome.Seconds:0.00} s: {outcome.TickMeanMs:0.000} ms a tick, {outcome.TickMaxMs:0.0} ms the longest.");
        if (outcome.Errors > 0) Console.WriteLine($"{outcome.Errors} errors were logged: --log shows them.");
        if (report is not null) outcome.Write(report);
        return outcome.Errors == 0 ? 0 : 1;
    }

    private static int Soak(Options options, int count)
    {
        using var mainRuntime = new Runtime();
        using var content = new HostContent();
        Check(content, options);
        var clock = Stopwatch.StartNew();
        var outcomes = new MatchOutcome[count];
        var lives = new LifeTally();
        var failures = 0;
        var next = -1;
        var workers = new Thread[Math.Min(Environment.ProcessorCount, count)];
        for (var i = 0; i < workers.Length; i++)
        {
            workers[i] = new Thread(() =>
            {
                using var runtime = new Runtime();
                for (var match = Interlocked.Increment(ref next); match < count; match = Interlocked.Increment(ref next))
                {
                    var own = options with { Seed = options.Seed + match, Mode = match % 2 == 0 ? options.Mode : 1 - options.Mode };
                    try
                    {
                        var tally = new LifeTally();
                        outcomes[match] = Play(content, own, TextWriter.Null, tally);
                        lock (lives) lives.Add(tally);
                        if (outcomes[match].Errors == 0) continue;
                        Console.WriteLine($"seed {own.Seed}, {own.Mode}: {outcomes[match].Errors} errors");
                    }
                    catch (Exception failure)
                    {
                        Console.WriteLine($"seed {own.Seed}, {own.Mode}: {failure}");
                    }

                    Interlocked.Increment(ref failures);
                }
            });
            workers[i].Start();
        }

        foreach (var worker in workers) worker.Join();
        var ended = outcomes.Where(outcome => outcome is not null).ToList();
        Console.WriteLine(
            $"{ended.Count} of {count} matches ended in {clock.Elapsed.TotalSeconds:0.0} s, {failures} of them with errors; team 1 won " +
            $"{ended.Count(outcome => outcome.Winner == 1)}, team 2 {ended.Count(outcome => outcome.Winner == 2)}.");
        foreach (var reason in ended.GroupBy(outcome => outcome.Reason))
            Console.WriteLine($"  {reason.Key}: {reason.Count()}, team 1 won {reason.Count(outcome => outcome.Winner == 1)}");
        lives.Write(Console.Out);
        return failures == 0 && ended.Count == count ? 0 : 1;
    }

    private static void Check(HostContent content, Options options)
    {
        if (content.Game.MapDb.GetSettings(options.Map) is null) throw new UsageException($"There is no map \"{options.Map}\".");
        if (!content.Game.Catalog.Tharns.Any(tharn => tharn.IsAvailableInShop(_ => default) && IsWanted(content, options, tharn)))
            throw new UsageException("No creature has both that name and that weapon.");
    }

    private static bool IsWanted(HostContent content, Options options, TharnBlueprint tharn) =>
        (options.Creature is null || tharn.BalancePrefix.ToString() == options.Creature)
        && (options.Weapon is null
            || string.Equals(GetWeaponType(content, tharn), options.Weapon, StringComparison.OrdinalIgnoreCase));

    private static string? GetWeaponType(HostContent content, TharnBlueprint tharn) =>
        content.Game.TharnDb.GetWeaponSettings(tharn.TharnDbId)?.LogicSettings?.WeaponSettings.WeaponType.DefaultValue.ToString();

    private static MatchOutcome Play(HostContent content, Options options, TextWriter log, LifeTally? lives = null)
    {
        using var lines = EngineLog.Record();
        var time = new SpeedUpTimeService();
        var matches = new DebugMatchFactory(content.Game, content.Physics, time);
        using var game = matches.Create(new DebugMatch(options.Map, options.Mode, options.Seed)
        {
            Id = $"seed{options.Seed}",
            Creatures = tharn => IsWanted(content, options, tharn),
        }).Complete();
        for (var i = 0; i < options.Players; i++) game.ClientManager.ConnectBot($"bot:{i}", $"Bot {i + 1}");

        using var trace = options.Trace is null ? null : new MatchTrace(game, options.Trace);
        var clock = Stopwatch.StartNew();
        var longest = TimeSpan.Zero;
        while (game.MatchState < MatchState.PostCombat)
        {
            time.UpdateCurrentTime();
            var start = clock.Elapsed;
            game.Tick();
            var taken = clock.Elapsed - start;
            if (taken > longest) longest = taken;
            trace?.Sample();
            lives?.Sample(game.CurrentGameState);
        }

        var outcome = MatchOutcome.Read(game.CurrentGameState);
        foreach (var (level, text) in lines.Lines) log.WriteLine($"{level}: {text}");
        return outcome with
        {
            Seconds = clock.Elapsed.TotalSeconds,
            TickMeanMs = clock.Elapsed.TotalMilliseconds / outcome.Ticks,
            TickMaxMs = longest.TotalMilliseconds,
            Errors = lines.Errors.Count(),
        };
    }
}
