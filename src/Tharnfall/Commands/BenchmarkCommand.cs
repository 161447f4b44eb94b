using Client.Creatures;
using Client.Tools;
using Engine;
using Engine.Desktop;
using Tharnfall.Play;

namespace Tharnfall.Commands;

/// <summary>Measures how fast creatures, effects and scenes are shown, so that two builds can be compared line by line.</summary>
public static class BenchmarkCommand
{
    public static readonly Command Command = new(
        "benchmark",
        "measure how fast the content is shown, as a table: benchmark [SceneBenchmark ...] --into results.csv --seconds 3 --items 2",
        Run);

    private static int Run(Arguments arguments)
    {
        var file = arguments.Text("into", "FILE", "for the table");
        var (seconds, items) = (arguments.Number("seconds", 0, about: "for each thing shown"),
            arguments.Number("items", int.MaxValue, 1, about: "of each kind; by default all"));
        var (width, height) = arguments.WindowSize();
        var names = new HashSet<string>();
        while (arguments.Word() is { } name) names.Add(name);
        arguments.End();

        using var runtime = new Runtime();
        using var window = new GameWindow(runtime, "Tharnfall benchmarks", width, height);
        using var content = PlayedContent.Open(runtime);
        WeaponInstallers.Register();
        var referrer = new SceneObject("Benchmarks");
        BenchmarkService.Initialize(
            content.Resources.GetPrefabSync("benchmarks.prefab", referrer)!, content.Resources, content.Game.Catalog);
        ResourceLoadingBenchmark.CreateProvider = _ => new DirectResourceProvider(PlayedContent.OpenLibrary(), runtime);
        var unknown = names.Except(BenchmarkService.Benchmarks.Select(static benchmark => benchmark.Name)).FirstOrDefault();
        if (unknown is not null)
            throw new UsageException($"There is no \"{unknown}\". Known: {string.Join(", ", BenchmarkService.Benchmarks.Select(static benchmark => benchmark.Name))}.");
        var chosen = BenchmarkService.Benchmarks.Where(benchmark => names.Count == 0 || names.Contains(benchmark.Name)).ToList();
        foreach (var benchmark in chosen)
        {
            if (seconds > 0) benchmark.SetDuration(seconds);
            if (items < int.MaxValue) benchmark.SelectedContent = [.. benchmark.ContentOptions.Take(items)];
        }

        List<BenchmarkResult> results = [];
        BenchmarkService.RunBatch(chosen, measured =>
        {
            results = measured;
            runtime.Quit();
        });
        runtime.Run();
        var text = BenchmarkReport.Format(results);
        if (file is null) Console.Write(text);
        else File.WriteAllText(file, text);
        // A benchmark without any line has failed, and the log says why.
        return chosen.TrueForAll(benchmark => results.Exists(result => result.Benchmark == benchmark.Name)) ? 0 : 1;
    }
}
