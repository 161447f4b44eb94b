using Engine;
using Tharn.Common;

namespace Tharnfall.Commands;

/// <summary>Lets bots fight many matches on each map, in both modes, and tells whether the authored numbers are fair.</summary>
public static class BalanceCommand
{
    public static readonly Command Command = new(
        "balance", "see whether maps, creatures and towers are fair: balance --matches 400 --map Basin", Run);

    private static int Run(Arguments arguments)
    {
        var areNewcomers = arguments.Flag("newcomers", "how often they win in their first league");
        var count = arguments.Number("matches", areNewcomers ? 100 : 400, 1, about: "on each map, or of each kind of newcomer");
        var seed = arguments.Number("seed", 1, int.MinValue, about: "of the first match");
        var workers = arguments.Number("workers", Environment.ProcessorCount, 1, about: "matches at once; by default one for each core");
        var mode = arguments.Mode();
        var creatures = arguments.Flag("creatures", "also what each does in a life");
        var map = arguments.Text("map", "MAP");
        arguments.End();

        using var runtime = new Runtime();
        using var content = new HostContent();
        if (areNewcomers)
        {
            FirstLeagueReport.Write(Console.Out, content, mode, count, workers);
            return 0;
        }

        var maps = content.Game.MapDb.ShownMaps;
        if (map is not null)
            maps = [(content.Game.MapDb.GetSettings(map) ?? throw UsageException.Unknown("map", map, maps)).MetaId];

        var failures = 0;
        MapTally.WriteHeader(Console.Out);
        foreach (var name in maps)
        {
            var tally = new MapTally();
            failures += Play(content, tally, workers, Enumerable.Range(0, count).Select(match =>
                new BotMatch(name, mode ?? (match % 2 == 0 ? MatchMode.Conquest : MatchMode.Elimination), seed + match)));
            tally.Write(Console.Out, name);
            if (creatures) tally.Lives.Write(Console.Out);
            if (tally.Stands.Count > 0) tally.Stands.Write(Console.Out);
        }

        return failures == 0 ? 0 : 1;
    }

    /// <summary>Answers how many went wrong.</summary>
    private static int Play(HostContent content, MapTally tally, int workers, IEnumerable<BotMatch> matches)
    {
        var failures = 0;
        var waiting = new Queue<BotMatch>(matches);
        SideBySide.Run(workers, _ => Work());
        return failures;

        void Work()
        {
            while (true)
            {
                BotMatch? match;
                lock (waiting)
                {
                    if (!waiting.TryDequeue(out match)) return;
                }

                var name = $"seed {match.Seed}, {match.Map}, {match.Mode}";
                string problem;
                try
                {
                    var watcher = new MapTally.Watcher(name);
                    var outcome = (match with { Watch = watcher.Sample }).Play(content, TextWriter.Null);
                    lock (tally) tally.Add(watcher, outcome);
                    if (outcome.Errors == 0) continue;
                    problem = $"{outcome.Errors} errors";
                }
                catch (Exception failure)
                {
                    problem = failure.ToString();
                }

                Interlocked.Increment(ref failures);
                Console.WriteLine($"{name}: {problem}");
            }
        }
    }
}
