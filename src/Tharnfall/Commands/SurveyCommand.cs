using Engine;
using Engine.Desktop;
using Tharn.Common;
using Tharnfall.Play;
using VX.Logs.Engine;

namespace Tharnfall.Commands;

/// <summary>
/// Says how well players see their own creature: plays scripted fights on all maps with creatures of every size, and counts in a picture
/// each half second how much of the creature is to be seen.
/// </summary>
public static class SurveyCommand
{
    public static readonly Command Command = new(
        "survey", "count how well players see their own creature: survey --pictures 600 --into FOLDER", Run);

    private const int StepsBetween = 15;
    private const int WarmUp = 60;

    /// <summary>From the smallest to the tallest; every map gets every second one.</summary>
    private static readonly string[] Creatures = ["quillback", "sprinter", "clubtail", "lancehead", "bruiser", "fenwalker", "oldmountain",
        "longneck"];

    private static readonly string[] Maps = ["Basin", "Ravine", "Shallows"];

    private readonly record struct Moment(string Place, int Number, Sight Sight);

    /// <param name="arguments">
    /// With <c>--into</c>, moments that show less than half of the creature are saved as pictures. With <c>--leaps</c> or
    /// <c>--backsides</c> other faults of the picture are looked for instead.
    /// </param>
    public static int Run(Arguments arguments)
    {
        var count = arguments.Number("pictures", 600, 1);
        var (map, creature, into) = (arguments.Text("map", "MAP"), arguments.Text("creature", "CREATURE"),
            arguments.Text("into", "FOLDER", "for pictures of what is wrong"));
        var (script, seed) = (arguments.Text("script", about: "plays the fights; tour by default") ?? "tour",
            arguments.Number("seed", 5, about: "another one gives other fights"));
        var seeksBacksides = arguments.Flag("backsides", "looks for the inner side of the land instead");
        var (spacing, near) = (arguments.Number("spacing", 5, 1, about: "with --backsides: steps from one place to the next"),
            arguments.Place("near", "with --backsides: only there"));
        var seeksLeaps = arguments.Flag("leaps", "looks for leaps of the camera instead");
        arguments.End();
        var maps = map is null ? Maps : [map];
        if (seeksLeaps) return SeekLeaps(maps, seed);
        if (into is not null) Directory.CreateDirectory(into);
        if (seeksBacksides)
        {
            var report = new BacksideReport(creature is null ? null : [creature], spacing, near, into);
            return maps.Count(place => !report.Run(place)) == 0 ? 0 : 1;
        }

        var fights = maps.SelectMany((place, index) =>
            (creature is null ? Creatures.Where((_, number) => number % 2 == index % 2) : [creature]).Select(name => (place, name)));
        return WatchFights([.. fights], count, ScriptFile.Load(script), seed, into);
    }

    private static int WatchFights((string Map, string Creature)[] fights, int count, ScriptFile script, int seed, string? into)
    {
        LogManagerRuntimeInitializer.Initialize(name => ContentFiles.OpenAuthored().LoadResource<TextAsset>(name)?.Text);
        using var errors = new ErrorCount();
        List<Moment> moments = [];
        for (var fight = 0; fight < fights.Length; fight++)
        {
            var options = new PlayOptions
            {
                Map = fights[fight].Map, Creature = fights[fight].Creature, Seed = seed + fight, Players = PlayOptions.UsualPlayers,
                Mode = MatchMode.Conquest, Script = script,
            };
            var (place, wanted) = ($"{options.Map} {options.Creature}", count * (fight + 1) / fights.Length);
            if (PlayCommand.Play(options, 1280, 720, errors,
                (runtime, window, game) => Watch(runtime, window, game, place, wanted, moments, into)) is { } fault)
            {
                Console.Error.WriteLine(fault);
                return 1;
            }

            Report(place, moments.Where(moment => moment.Place == place));
        }

        Report("all", moments);
        return 0;
    }

    private static int SeekLeaps(string[] maps, int seed)
    {
        using var runtime = new Runtime();
        var library = HostContent.OpenLibrary();
        using var content = new HostContent(library);
        if (Array.Find(maps, map => content.Game.MapDb.GetSettings(map) is null) is { } unknown)
            throw UsageException.Unknown("map", unknown, content.Game.MapDb.ShownMaps);
        var (camera, failures) = (library.Load<SceneObject>("battle_camera.prefab"), 0);
        SideBySide.Run(maps.Length, number =>
        {
            if (!new LeapReport(camera, content, maps[number], seed).Run()) Interlocked.Increment(ref failures);
        });
        return failures == 0 ? 0 : 1;
    }

    private static void Watch(
        Runtime runtime, GameWindow window, PlayedGame game, string place, int until, List<Moment> moments, string? into)
    {
        (window.KeepsFullSize, runtime.Graphics.DrawInterval) = (true, StepsBetween);
        var meter = new SightMeter(runtime);
        for (var fought = 0; moments.Count < until && !runtime.IsQuitting;)
        {
            runtime.Step(game.WaitsForNobody ? FrameMeasure.Step : null);
            // What comes with a new life has faded in.
            fought = game.IsFighting ? fought + 1 : 0;
            if (fought < WarmUp || fought % StepsBetween != 0 || game.BattleCamera is not { } camera
                || meter.Measure(camera) is not { } sight)
            {
                continue;
            }
            moments.Add(new Moment(place, moments.Count, sight));
            if (into is null || sight.Seen >= 0.5f) continue;
            window.TakePicture(Path.Combine(into, $"{moments.Count - 1:000}-{place.Replace(' ', '-')}-{sight.Seen * 100:00}.png"));
        }
    }

    private static void Report(string name, IEnumerable<Moment> all)
    {
        var sights = all.Select(moment => moment.Sight).ToArray();
        if (sights.Length == 0) return;
        var open = sights.Where(sight => sight.IsOpen).ToArray();
        double Share(Sight[] from, Func<Sight, bool> condition) => from.Length == 0 ? 0 : (double)from.Count(condition) / from.Length;
        Console.WriteLine(
            $"{name,-20} {sights.Length,4} pictures: seen in {Share(sights, sight => sight.Seen >= 0.05f):P1}, half of it in "
            + $"{Share(sights, sight => sight.Seen >= 0.5f):P1}; {open.Length} in the open: {Share(open, sight => sight.Height is >= 0.4f and <= 0.6f):P0} "
            + $"with 40 to 60 % of the height, middle {open.Select(sight => sight.Height).Order().ElementAtOrDefault(open.Length / 2):P0}");
    }
}
